// The enemies in the room.
#pragma once

#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "data/world/map_data.h"
#include "enemies/enemy.h"
#include "framework/singleton.h"

namespace QV {

struct DistanceEnemy {
  float distance = 0;
  Enemy* enemy = nullptr;
};

class EnemyService : public SingletonComponent<EnemyService> {
 public:
  RECORD(EnemyService)

  bool allowLockEnemy = false;        // the partner may choose whom she attacks
  std::vector<Ref<Enemy>> enemyList;  // alive, in the order they came

  int totalEnemyCout = 0;  // that came since the room began

  // A room begins: its first enemies are there, and the others come when those are dead. Whoever was killed on an
  // earlier visit stays away.
  void InitEnemy(const MapEnemyConfig& config);
  void Resetting();        // a room is left
  void ClearEnemyCache();  // the wilds are left
  void AddEnemy(Enemy& enemy);
  void RemoveEnemy(Enemy& enemy);
  void DeadAll();  // kills them, for developers
  bool CheckEnemyAllDead();
  // Null without any. The enemy on that very object does not count.
  Enemy* GetNearestEnemy(const Object* node);
  Enemy* GetNearestEnemy(Vec3 pos);
  std::vector<DistanceEnemy> GetSortedDistanceEnemyList(Vec3 center);  // the nearest first
  Enemy* GetRandomEnemy(const Object* except);                         // null without any
  Enemy* GetLowestHPEnemy();
  int GetEnemyIndex(const Enemy* enemy) const;             // -1 when it is not in the list
  bool CheckEnemyEffective(const Character* enemy) const;  // it is
  void TimeStop(bool isStop);

  // --- Targets. The partner and the hero each have a place in the list, and go on from there.
  int diruAtkTargetIndex = 0, vadAtkTargetIndex = 0;
  Enemy *GetNextDiruATK(), *GetLastDiruATK(), *GetNextVadATK(), *GetLastVadATK();
  void BeLocked(Enemy* enemy);  // hers; it alone is marked
  void ClearLocked();
  void BeAimed(Enemy* enemy);  // his

 private:
  RoutineSlot secondBatch;
  using Points = std::vector<MapEnemyPoint>;
  bool LoadBatch(const Points& points, bool first);  // true: some belong to the other batch
  Routine SecondBatchEnemy(Points points);
  Routine LoadEnemyDelay(Ref<Enemy> enemy);
  Enemy* CreateEnemy(const MapEnemyPoint& point);

  std::unordered_map<EGameMap, std::unordered_set<int>> killed;  // by their points
  Enemy* Nearest(Vec3 place, const Object* except) const;
  std::vector<Enemy*> Enemies() const;  // that still exist
  Enemy* Step(int& index, int by) const;
};

}  // namespace QV
