#include "enemies/enemy_states.h"

#include "actors/role_character.h"

namespace QV {

void EnemyStateSkill::OnStart() {
  PATCHABLE(EnemyStateSkill::OnStart);
  StateCombat::OnStart();
  FaceAttackTarget();
}

void EnemyStateBeAttack::MyUpdate() {
  PATCHABLE(EnemyStateBeAttack::MyUpdate);
  const auto hit = beAttackParam;
  const std::uint32_t change = roleCharacter->stateChanges();
  StateBeAttack::MyUpdate();
  if (roleCharacter->stateChanges() != change && hit && hit->checkDead)
    roleCharacter->CheckDie(hit->attacker.get());
}

void EnemyStateBeAttack::OnStop() {
  PATCHABLE(EnemyStateBeAttack::OnStop);
  StateBeAttack::OnStop();
  beAttackParam = nullptr;
}

void EnemyStateDead::OnStart() {
  PATCHABLE(EnemyStateDead::OnStart);
  StateDead::OnStart();
  roleCharacter->isDead = true;
  roleCharacter->EnableCollider(false);
  roleCharacter->DisplayBottom(false);
}

}  // namespace QV
