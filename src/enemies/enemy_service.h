// Creates and keeps the enemies of the current room, and answers questions about them.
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

  bool allowLockEnemy = false;                    // the partner chooses her targets by herself
  std::vector<Ref<Enemy>> enemyList;              // living enemies that must be beaten, in order of creation
  std::vector<Ref<Enemy>> goldenSnitchList;       // living enemies that need not be beaten
  int totalEnemyCout = 0, deadEnemyCount = 0;     // since the room was entered
  std::vector<Ref<RoleCharacter>> attackTargets;  // players in the battle area; enemies ignore others
  Ref<Enemy> governorNormal, mantaHuman;          // two bosses that fight together

  // --- The room's enemies, by their index in the room's list. The first batch is there from the start, the second
  // one comes when the first is dead. Killed enemies stay away until ClearEnemyCache().
  void InitEnemy(const MapEnemyConfig& config);
  void Resetting();        // called when a room is left
  void ClearEnemyCache();  // called when the player returns to the town
  void LoadBatchEnemy();   // creates all enemies of the room again
  // Returns null when the enemy cannot be created. inList: its index in the room's list, if it has one.
  Enemy* CreateEnemy(int enemyId, Vec3 place, std::optional<int> inList = {});
  // Null when the enemy is not in the room's list.
  const MapEnemyPoint* GetMovePoint(const Enemy& enemy) const;

  void AddEnemy(Enemy& enemy);
  // Call when it has died: updates targets and missions, and may open the exits.
  void RemoveEnemy(Enemy& enemy);
  void RemoveGolderSnitch(Enemy& enemy);
  void DeadAll();  // kills all enemies
  bool CheckEnemyAllDead();
  bool FightGoesOn();          // true outside the town while enemies are alive
  bool FightIsWon();           // true when there were enemies, and all are dead: nothing may strike any more
  void TimeStop(bool isStop);  // also for enemies that are not in enemyList

  // --- Queries. They skip enemies that have not started yet, and return null when there is none.
  Enemy* GetNearestEnemy(const Object* node);  // skips the enemy on that object
  Enemy* GetNearestEnemy(Vec3 pos);
  std::vector<DistanceEnemy> GetSortedDistanceEnemyList(Vec3 center);  // nearest first
  Enemy* GetRandomEnemy(const Object* except);
  Enemy* GetLowestHPEnemy();
  int GetEnemyIndex(const Enemy* enemy) const;               // -1 when it is not in enemyList
  bool CheckEnemyEffective(const Character* enemy) const;    // true when it is in enemyList
  bool CheckTargetEffective(const Character* target) const;  // true when enemies may attack it
  std::vector<Enemy*> GetGoldenThiefes() const;

  // --- Targets. The partner and the hero each have an index in the list, from which Next and Last move on.
  int diruAtkTargetIndex = 0, vadAtkTargetIndex = 0;
  Enemy *GetNextDiruATK(), *GetLastDiruATK(), *GetNextVadATK(), *GetLastVadATK();
  void BeLocked(Enemy* enemy);  // marks only this enemy, as the partner's target
  void ClearLocked();
  void BeAimed(Enemy* enemy);  // remembers the hero's target

  void OnUpdate() override;
  void Touch(Vec2 pixel);  // the partner attacks the enemy there or beside it, if any

 private:
  bool FirstBatchEnemy(bool revisit);  // returns true when there is a second batch
  void LoadSingleEnemy(int movePoint, bool loadDelay);
  Routine SecondBatchEnemy(bool revisit);
  Routine CycleBatchEnemy();
  Routine LoadEnemyDelay(Ref<Enemy> enemy);
  Routine IEMonitor();
  void FindAttackTargets();
  RoutineSlot secondBatch, cycleBatch, monitor;

  MapEnemyConfig config;
  Dictionary<EGameMap, std::vector<int>> enemyDic;  // indices of the enemies still to be beaten, by room
  bool IsRemembered(int movePoint) const;
  void Remember(int movePoint);

  Enemy* Nearest(Vec3 place, const Object* except) const;
  std::vector<Enemy*> Enemies() const;  // without those that have not started yet
  Enemy* Step(int& index, int by) const;
  void Point(Enemy* enemy);  // the enemy under the mouse pointer changes; may be null
  Ref<Enemy> pointed;
};
extern template class SingletonComponent<EnemyService>;

}  // namespace QV
