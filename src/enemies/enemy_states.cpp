#include "enemies/enemy_states.h"

#include "actors/role_character.h"

namespace QV {

void EnemyStateSkill::OnStart() {
  PATCHABLE(EnemyStateSkill::OnStart);
  StateCombat::OnStart();
  FaceAttackTarget();
}

void EnemyStateDead::OnStart() {
  PATCHABLE(EnemyStateDead::OnStart);
  StateDead::OnStart();
  roleCharacter->isDead = true;
  roleCharacter->EnableCollider(false);
  roleCharacter->DisplayBottom(false);
}

}  // namespace QV
