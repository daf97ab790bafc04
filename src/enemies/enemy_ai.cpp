#include "enemies/enemy_ai.h"

#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "enemies/enemy.h"
#include "engine/core/random.h"

namespace QV {

BEHAVIOURS({EAIBehaviour::战斗, 1001, 2999, New<EnemyAICombat>})

void EnemyAICombat::OnStart() {
  PATCHABLE(EnemyAICombat::OnStart);
  AICombat::OnStart();
  aiRole->SetSequentState(ChooseSkill());
}

ERoleState EnemyAICombat::ChooseSkill() {
  PATCHABLE(EnemyAICombat::ChooseSkill);
  const auto target = aiRole->GetTargetPos();
  const float reach = aiRole->aiPolicy ? aiRole->aiPolicy->attackRange : 0;
  const bool far = target && Distance(aiRole->object().position(), *target) > reach;
  const StateTable& states = aiRole->States();
  std::vector<std::pair<int, int>> shares;
  int total = 0;
  for (const StateTable* table = &states; table; table = table->base())
    for (const auto& row : table->rows()) {
      const int share = far ? row.rules.far : row.rules.near;
      if (share <= 0 || states.Find(row.state, row.rules.startedWith) != &row) continue;
      shares.emplace_back(row.state, total += share);
    }
  const int roll = Random(0, total);
  for (const auto& [state, below] : shares)
    if (roll < below) return static_cast<ERoleState>(state);
  return ERoleState::技能1;
}

void EnemyAttackAIPolicy::OnInit() {
  PATCHABLE(EnemyAttackAIPolicy::OnInit);
  enemy = static_cast<Enemy*>(aiRole);
  SetAttackInterval(1);
  const auto item = QVConfig::GetEnemyConfigItem(enemy->CharacterId());
  if (!item) return;
  attackRange = item->aiSetting.attackDistance;
  allowNear = !item->aiSetting.forbiddeMoving;
}

void EnemyAttackAIPolicy::SetAttackInterval(float interval) {
  PATCHABLE(EnemyAttackAIPolicy::SetAttackInterval, interval);
  attackInterval = interval + 0.1f * Random(-5, 5);
}

void EnemyAttackAIPolicy::ThinkFunction() {
  PATCHABLE(EnemyAttackAIPolicy::ThinkFunction);
  if (CheckStatic()) return;
  const auto* target = dynamic_cast<RoleCharacter*>(enemy->ATKTarget.get());
  if (target && target->isDead) enemy->ChangeATKTarget(nullptr, true, true);
  if (!enemy->ATKTarget && changeTargetInterval <= 0) {
    RoleCharacter* found = enemy->GetATKTarget();
    SetChangeInterval(found && enemy->ChangeATKTarget(found, allowNear, false) ? 0 : 3);
  }
  if (!enemy->ATKTarget) return enemy->SetAI(EAIBehaviour::静止);
  if (enemy->IsAIFree()) AIDecision(*enemy->ATKTarget);
}

void EnemyAttackAIPolicy::AIDecision(const Character& target) {
  PATCHABLE(EnemyAttackAIPolicy::AIDecision, target);
  attackInterval -= timeBar;
  const auto item = QVConfig::GetEnemyConfigItem(enemy->CharacterId());
  if (Distance(enemy->object().position(), target.object().position()) <= attackRange) {
    if (attackInterval > 0)
      return enemy->SetAI(item && item->aiSetting.allowConfront ? EAIBehaviour::对峙 : EAIBehaviour::跑位);
    enemy->SetAI(EAIBehaviour::战斗);
    return SetAttackInterval(item ? item->aiSetting.attackInterval : 1);
  }
  if (!allowNear) return enemy->SetAI(EAIBehaviour::静止);
  if (!std::exchange(isFindTarget, true)) enemy->ShowExpress(ECharacterExpress::感叹号红);
  enemy->SetAI(EAIBehaviour::靠近);
}

}  // namespace QV
