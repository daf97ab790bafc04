// What scripts can create for roles and their states.
#include "actors/be_attack_param.h"
#include "actors/states/state_combat.h"
#include "engine/core/makeable.h"

namespace QV {

MAKEABLE(AttackParam)
MAKEABLE(Dash)
MAKEABLE(Motion)

}  // namespace QV
