// What scripts reach of enemies.
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "engine/core/reachable.h"

namespace QV {

REACHABLE(Enemy, movePoint, level, hpKeRate, info)
REACHABLE(EnemyService, allowLockEnemy, enemyList, totalEnemyCout)
REACHABLE(EnemyAttackAIPolicy, enemy, attackInterval, allowNear, isFindTarget)

}  // namespace QV
