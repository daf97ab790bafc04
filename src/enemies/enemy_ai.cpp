#include "enemies/enemy_ai.h"

#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "player/player.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kWeakShare = 0.2f;    // share of a player's life
constexpr double kWeakInterval = 15;  // seconds between two checks
}  // namespace

// --- EnemyAIPolicy

void EnemyAIPolicy::OnInit() {
  enemy = static_cast<Enemy*>(aiRole);
  SetAttackInterval(1, true);
  if (const auto item = QVConfig::GetEnemyConfigItem(enemy->CharacterId()))
    aiSetting = item->aiSetting;
  else
    LogOnce("没有敌人的配置：" + enemy->CharacterName());
  attackRange = aiSetting.attackDistance;
  allowNear = !aiSetting.forbiddeMoving;
}

void EnemyAIPolicy::SetAttackInterval(float interval, bool hasRandom) {
  attackInterval = interval == 0 ? aiSetting.attackInterval : interval;
  if (hasRandom) attackInterval += 0.1f * Random(-5, 5);
}

void EnemyAIPolicy::SetPatrol() {
  if (enemy->ATKTarget) enemy->ChangeATKTarget(nullptr, true, true);
  enemy->SetAI(allowWander && enemy->movePoint >= 0 ? EAIBehaviour::巡逻 : EAIBehaviour::静止);
}

void EnemyAIPolicy::AIDecision(Character* nowTarget) {
  PATCHABLE(EnemyAIPolicy::AIDecision, nowTarget);
  attackInterval -= timeBar;
  if (Distance(enemy->object().position(), nowTarget->object().position()) <= attackRange)
    return StrikeOr(aiSetting.allowConfront ? EAIBehaviour::对峙 : EAIBehaviour::跑位);
  if (!allowNear) return SetPatrol();
  if (enemy->aiState == EAIBehaviour::靠近) return;
  if (!std::exchange(isFindTarget, true)) enemy->ShowExpress(ECharacterExpress::感叹号红);
  enemy->SetAI(EAIBehaviour::靠近);
  if (auto* approach = dynamic_cast<AINear*>(enemy->aiBehaviour)) approach->aiType = aiType;
}

void EnemyAIPolicy::StrikeOr(EAIBehaviour meanwhile) {
  if (attackInterval > 0) return enemy->SetAI(meanwhile);
  enemy->SetAI(EAIBehaviour::战斗);
  SetAttackInterval(0, true);
}

// --- EnemyAttackAIPolicy

EnemyAttackAIPolicy::EnemyAttackAIPolicy() { aiType = EAIPolicyType::攻击; }

void EnemyAttackAIPolicy::ThinkFunction() {
  if (CheckStatic()) return;
  if (enemy->ATKTarget && enemy->ATKTarget->object().active()) {
    if (EnemyService::Instance()->CheckTargetEffective(enemy->ATKTarget.get()))
      LeaveWeakTarget();
    else
      SetAttackTarget(nullptr);
  } else if (changeTargetInterval <= 0) {
    RoleCharacter* found = enemy->GetATKTarget(false);
    SetChangeInterval(found && SetAttackTarget(found) ? 0 : 3);
  }
  if (!enemy->ATKTarget) return SetPatrol();
  if (enemy->IsAIFree()) AIDecision(enemy->ATKTarget.get());
}

// Leaves a target with little life for the first player with more.
void EnemyAttackAIPolicy::LeaveWeakTarget() {
  const double now = World::Get().GameTime();
  if (now - timeSwichLowHpPlayer <= kWeakInterval) return;
  timeSwichLowHpPlayer = now;
  const auto* target = dynamic_cast<const Player*>(enemy->ATKTarget.get());
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map || !target || target->GetHpRate() >= kWeakShare) return;
  for (Player* player : map->GetAllPlayer())
    if (player->GetHpRate() > kWeakShare) {
      SetAttackTarget(player);
      return;
    }
}

bool EnemyAttackAIPolicy::SetAttackTarget(Character* target) {
  return enemy->ChangeATKTarget(target, allowNear, false);
}

void EnemyRestlessAIPolicy::OnInit() {
  EnemyAttackAIPolicy::OnInit();
  aiSetting.allowConfront = false;
}

// --- EnemyPacedAIPolicy, EnemyTurretAIPolicy

EnemyPacedAIPolicy::EnemyPacedAIPolicy(EAIBehaviour meanwhile, bool wanders) : meanwhile(meanwhile) {
  autoStatic = allowWander = wanders;
}

void EnemyPacedAIPolicy::AIDecision(Character* nowTarget) {
  PATCHABLE(EnemyPacedAIPolicy::AIDecision, nowTarget);
  attackInterval -= timeBar;
  StrikeOr(meanwhile);
}

EnemyTurretAIPolicy::EnemyTurretAIPolicy() : EnemyPacedAIPolicy(EAIBehaviour::静止) {}

void EnemyTurretAIPolicy::ThinkFunction() {
  if (CheckStatic()) return;
  if (changeTargetInterval <= 0) {
    SetAttackTarget(enemy->GetATKTargetRandom());
    SetChangeInterval(0);
  }
  const Character* target = enemy->ATKTarget.get();
  if (!target || !target->object().active() || !EnemyService::Instance()->CheckTargetEffective(target))
    SetAttackTarget(enemy->GetATKTargetRandom());
  if (enemy->ATKTarget && enemy->IsAIFree()) AIDecision(enemy->ATKTarget.get());
}

// --- EnemySupportAIPolicy

EnemySupportAIPolicy::EnemySupportAIPolicy() { aiType = EAIPolicyType::支援; }

void EnemySupportAIPolicy::ThinkFunction() {
  if (CheckStatic()) return;
  Enemy* target = enemy->GetSupportTarget();
  enemy->ChangeSupportTarget(target);
  if (enemy->IsAIFree()) AIDecision(target);
}

// --- EnemyAICombat

void EnemyAICombat::OnStart() {
  AICombat::OnStart();
  const ERoleState skill = ChooseSkill();
  if (skill != ERoleState::None) aiRole->SetSequentState(skill);
}

ERoleState EnemyAICombat::ChooseSkill() {
  const int phase = static_cast<const Enemy*>(aiRole)->phase;
  const auto target = aiRole->GetTargetPos();
  const bool far = target && Distance(aiRole->object().position(), *target) > aiRole->Reach();
  const StateTable& states = aiRole->States();
  std::vector<std::pair<int, int>> shares;  // states, and how likely they are
  for (const StateTable* table = &states; table; table = table->base())
    for (const auto& row : table->rows()) {
      const int share = far ? row.rules.far : row.rules.near;
      if (share <= 0 || (row.rules.phase && row.rules.phase != phase) ||
          states.Find(row.state, row.rules.startedWith) != &row)
        continue;
      shares.emplace_back(row.state, share);
    }
  if (shares.empty()) return ERoleState::技能1;
  if (!target) return ERoleState::None;
  return static_cast<ERoleState>(RandomByWeight(shares, &std::pair<int, int>::second)->first);
}

// --- EnemyAIWander

void EnemyAIWander::OnInit() {
  randomInterval = timeCheckMove = 0.1f * Random(40, 60);
  const auto* enemy = dynamic_cast<const Enemy*>(aiRole);
  const MapEnemyPoint* point = enemy ? EnemyService::Instance()->GetMovePoint(*enemy) : nullptr;
  if (!point) return LogOnce("没有巡逻点：" + aiRole->CharacterName());
  center = {point->position.x, point->position.y, aiRole->object().position().z};
  circleRange = std::max(point->range - aiRole->GetColliderRadius(false), 0.0f);
}

void EnemyAIWander::MyUpdate() {
  if (timeCheckMove >= randomInterval) {
    CheckMove();
    timeCheckMove = 0;
  }
  if (aiRole->sequentState == ERoleState::闲置) timeCheckMove += kFixedStep;
}

void EnemyAIWander::CheckMove() {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map || circleRange < 0 || aiRole->sequentState != ERoleState::闲置) return;
  const Vec3 place = aiRole->object().position();
  const Vec3 goal = Distance(place, center) > circleRange ? center : GetNextRandomPos();
  if (goal == place) return;
  if (const auto path = map->GetPathLine(aiRole, goal, true)) aiRole->StartRunning(*path);
}

Vec3 EnemyAIWander::GetNextRandomPos() const {
  return center + Vec3(Direction(45.0f * Random(0, 8)) * circleRange);
}

}  // namespace QV
