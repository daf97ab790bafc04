// What scripts can create for roles, their states and their behaviours.
#include "actors/ai/behaviours.h"
#include "actors/be_attack_param.h"
#include "actors/states/state_combat.h"
#include "engine/core/makeable.h"

namespace QV {

MAKEABLE(AttackParam)
MAKEABLE(Dash)
MAKEABLE(Motion)
MAKEABLE_AS(AIBehaviour, ProtectAINear)  // role:AddAI(QV.EAIBehaviour["靠近"], QV.ProtectAINear())

}  // namespace QV
