#include "player/player_states.h"

#include "actors/role_character.h"

namespace QV {

void PlayerStateAttack::OnStart() {
  PATCHABLE(PlayerStateAttack::OnStart);
  StateCombat::OnStart();
  FaceNearestEnemy(false, false);
  attackAngle = roleCharacter->GetTargetAngle();
  if (attackData)
    roleCharacter->PhysicMove(Vec3(Direction(attackAngle)), attackData->attackMove, true,
                              PhysicMoveType::击打后退);
}

void PlayerStateAttack::MyUpdate() {
  PATCHABLE(PlayerStateAttack::MyUpdate);
  StateCombat::MyUpdate();
  if (attackData && timeCount > attackData->attackDuration) NextState();
}

void PlayerStateDead::OnStart() {
  PATCHABLE(PlayerStateDead::OnStart);
  StateDead::OnStart();
  roleCharacter->isDead = true;
}

}  // namespace QV
