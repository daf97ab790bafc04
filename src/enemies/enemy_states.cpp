#include "enemies/enemy_states.h"

#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"

namespace QV {

namespace {
constexpr float kLongest = 10;  // seconds
}

void EnemyStateSkill::OnStart() {
  PATCHABLE(EnemyStateSkill::OnStart);
  StateCombat::OnStart();
  FaceAttackTarget();
}

void EnemyStateSkill::MyUpdate() {
  PATCHABLE(EnemyStateSkill::MyUpdate);
  StateCombat::MyUpdate();
  if (timeCount < kLongest || QVConfig::stopTimeSign) return;
  LogOnce("没有结束的技能：" + roleCharacter->CharacterName() + StateName());
  NextState();
}

void EnemyStateDead::OnStart() {
  PATCHABLE(EnemyStateDead::OnStart);
  StateDead::OnStart();
  roleCharacter->isDead = true;
  roleCharacter->EnableCollider(false);
  roleCharacter->DisplayBottom(false);
}

}  // namespace QV
