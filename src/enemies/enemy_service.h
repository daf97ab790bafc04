// The enemies in the room.
#pragma once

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

  bool allowLockEnemy = false;                 // the partner may choose whom she attacks
  std::vector<Ref<Enemy>> enemyList;           // alive and to be beaten, in the order they came
  std::vector<Ref<Enemy>> goldenSnitchList;    // alive, and nobody has to beat them
  int totalEnemyCout = 0, deadEnemyCount = 0;  // since the room began
  std::vector<Ref<RoleCharacter>>
      attackTargets;  // of the player's side, in the battle area: enemies leave others alone
  Ref<Enemy> governorNormal, mantaHuman;  // two who fight together

  // --- The room's enemies, by their places in its list. A room begins with its first batch; when that is dead, the
  // second one comes. Whoever was killed stays away until ClearEnemyCache.
  void InitEnemy(const MapEnemyConfig& config);
  void Resetting();        // a room is left
  void ClearEnemyCache();  // the wilds are left
  void LoadBatchEnemy();   // all of them, again
  // Null when nobody can be made. The place in the room's list may be left out.
  Enemy* CreateEnemy(int enemyId, Vec3 place, int movePoint = -1);
  const MapEnemyPoint* GetMovePoint(const Enemy& enemy) const;  // null for others

  void AddEnemy(Enemy& enemy);
  void RemoveEnemy(Enemy& enemy);  // it is dead: missions hear of it, and the way out may open
  void RemoveGolderSnitch(Enemy& enemy);
  void DeadAll();  // kills them, for developers
  bool CheckEnemyAllDead();
  bool FightGoesOn();          // in the wilds, with somebody left to beat
  void TimeStop(bool isStop);  // those too whom nobody counts

  // --- Questions. They leave out who is still to come. Null without any.
  Enemy* GetNearestEnemy(const Object* node);  // the enemy on that very object does not count
  Enemy* GetNearestEnemy(Vec3 pos);
  std::vector<DistanceEnemy> GetSortedDistanceEnemyList(Vec3 center);  // the nearest first
  Enemy* GetRandomEnemy(const Object* except);
  Enemy* GetLowestHPEnemy();
  int GetEnemyIndex(const Enemy* enemy) const;               // -1 when it is not in the list
  bool CheckEnemyEffective(const Character* enemy) const;    // it is
  bool CheckTargetEffective(const Character* target) const;  // enemies may attack it
  std::vector<Enemy*> GetGoldenThiefes() const;

  // --- Targets. The partner and the hero each have a place in the list, and go on from there.
  int diruAtkTargetIndex = 0, vadAtkTargetIndex = 0;
  Enemy *GetNextDiruATK(), *GetLastDiruATK(), *GetNextVadATK(), *GetLastVadATK();
  void BeLocked(Enemy* enemy);  // hers; it alone is marked
  void ClearLocked();
  void BeAimed(Enemy* enemy);  // his

  void OnUpdate() override;

 private:
  bool FirstBatchEnemy(bool revisit);  // true: there is a second one
  void LoadSingleEnemy(int movePoint, bool loadDelay);
  Routine SecondBatchEnemy(bool revisit);
  Routine CycleBatchEnemy();
  Routine LoadEnemyDelay(Ref<Enemy> enemy);
  Routine IEMonitor();
  void FindAttackTargets();
  RoutineSlot secondBatch, cycleBatch, monitor;

  MapEnemyConfig config;
  Dictionary<EGameMap, std::vector<int>> enemyDic;  // whose enemies came and live, in every room
  bool Remembers(int movePoint) const;
  void Remember(int movePoint);

  Enemy* Nearest(Vec3 place, const Object* except) const;
  std::vector<Enemy*> Enemies() const;  // that have begun
  Enemy* Step(int& index, int by) const;
  void Point(Enemy* enemy);  // the mouse is on it, or on none
  Ref<Enemy> pointed;
};

}  // namespace QV
