// The enemies in the room.
#pragma once

#include <vector>

#include "data/world/map_data.h"
#include "enemies/enemy.h"
#include "framework/singleton.h"

namespace QV {

class EnemyService : public SingletonComponent<EnemyService> {
 public:
  RECORD(EnemyService)

  bool allowLockEnemy = false;
  std::vector<Ref<Enemy>> enemyList;  // alive, in the order they came

  int totalEnemyCout = 0;  // that came since the room began

  void InitEnemy(const MapEnemyConfig& config);  // a room begins
  void Resetting();                              // a room is left
  void ClearEnemyCache();                        // the wilds are left
  void AddEnemy(Enemy& enemy);
  void RemoveEnemy(Enemy& enemy);
  bool CheckEnemyAllDead();
  // Null without any. The enemy on that very object does not count.
  Enemy* GetNearestEnemy(const Object* node);
  Enemy* GetNearestEnemy(Vec3 pos);

 private:
  Enemy* Nearest(Vec3 place, const Object* except) const;
};

}  // namespace QV
