// AI policies that scripts can create.
#include "enemies/enemy_ai.h"
#include "engine/core/makeable.h"

namespace QV {

MAKEABLE_AS(AIPolicy, EnemyAttackAIPolicy)
MAKEABLE_AS(AIPolicy, EnemyPacedAIPolicy, EAIBehaviour)
MAKEABLE_AS(AIPolicy, EnemyTurretAIPolicy)
MAKEABLE_AS(AIPolicy, EnemySupportAIPolicy)

}  // namespace QV
