#include "player/partner/honglian.h"

#include "app/host/game.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/states.h"
#include "data/tables/table_service.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

using enum RoleStateHongLian;
constexpr float kFlurryCost = 1;

}  // namespace

// --- Gas

void HongLian::UpdateMaxGas() {
  maxGas = info->MostGas();
  Notify(QVEventType::CV_VODEZIZ_GAS_REFRESH);
}

void HongLian::Settle() {
  VodEziz::Settle();
  if (info) UpdateMaxGas();
}

void HongLian::FullGas() {
  info->attr.Gas = static_cast<float>(maxGas);
  Notify(QVEventType::CV_VODEZIZ_GAS_REFRESH);
}

void HongLian::ChangeGas(float change) {
  float& gas = info->attr.Gas;
  const float most = static_cast<float>(maxGas);
  if (change == 0 || (change > 0 && gas >= most) || (change < 0 && gas <= 0)) return;
  gas = std::clamp(gas + change, 0.0f, most);
  Notify(QVEventType::CV_VODEZIZ_GAS_REFRESH);
}

bool HongLian::CheckGas() const { return info && info->attr.Gas > kFlurryCost; }

float HongLian::GetGasRate() const {
  return info && maxGas > 0 ? info->attr.Gas / static_cast<float>(maxGas) : 0;
}

void HongLian::FullAttribute() {
  VodEziz::FullAttribute();
  FullGas();
}

void HongLian::CheckBuff() {
  VodEziz::CheckBuff();
  if (QVHelper::IsSkill(sequentState)) return;
  TableService& tuning = *TableService::Instance();
  const auto burst = CheckPassiveKeBurst();
  const float rest = sequentState == kResting ? tuning.GetDiruAutoGasBuff() : 1;
  ChangeGas(rest * (burst ? burst->gasRate : 1) * tuning.GetDiruAutoGasRate() * buffTimeInterval);
}

bool HongLian::CheckAttackCondition(const BasicAttack& attack) {
  if (StoppedTime::IsWithoutCooldowns() || attack.roleState != ERoleState(疾风)) return true;
  if (!CheckGas()) return false;
  ChangeGas(-kFlurryCost);
  return true;
}

// --- Passive skills

std::shared_ptr<PlayerSkill> HongLian::CheckPassiveKeBurst() {
  const auto burst = std::dynamic_pointer_cast<PlayerSkill>(GetAttack(ERoleState(满刻爆发)));
  const int most = PlayerService::Instance()->keMax;
  if (!burst || most <= 0 || sceneProxy->saveData->playerData.keCount < static_cast<float>(most))
    return nullptr;
  ExecutePassive(burst);
  return burst;
}

RoleCharacter::Crit HongLian::GetCurrentCrit(bool showLog) {
  Crit crit = VodEziz::GetCurrentCrit(showLog);
  const auto burst = CheckPassiveKeBurst();
  if (!burst) return crit;
  crit.rate += burst->criteRate;
  if (showLog) Log(FormatText("满刻爆发增加暴击率{0}={1}", {burst->criteRate, crit.rate}));
  return crit;
}

float HongLian::GetMissRate(bool showLog) {
  const float rate = VodEziz::GetMissRate(showLog);
  const auto burst = CheckPassiveKeBurst();
  if (!burst) return rate;
  if (showLog) Log(FormatText("满刻爆发增加回避率{0}={1}", {burst->missRate, rate + burst->missRate}));
  return rate + burst->missRate;
}

std::shared_ptr<BeAttackParam> HongLian::CalculateHarm(const AttackParam& attackParam) {
  const auto hit = VodEziz::CalculateHarm(attackParam);
  if (hit->hitCrit) ReleasePassive(ERoleState(暴击回血));
  if (hit->attackValue > 0) ReleasePassive(ERoleState(刻收集));
  return hit;
}

void HongLian::AddBloodBuff(const Targets& hitTargetList) {
  const auto thirst = GetAttack(ERoleState(嗜血代码));
  bool finished = false;
  for (Character* target : hitTargetList) {
    auto* enemy = dynamic_cast<RoleCharacter*>(target);
    RoleInfo* book = enemy && QVHelper::IsEnemy(enemy->CharacterId()) ? enemy->GetInfo() : nullptr;
    if (!book || enemy->sequentState == ERoleState::死亡) continue;
    book->AddBuff(EBuff::出血, *enemy, !thirst);
    if (!thirst || thirst->number <= 0 || book->GetBuffCount(EBuff::出血) < thirst->number) continue;
    enemy->DirectHarm(enemy->GetMaxHp(), CharacterId());
    finished = true;
  }
  if (finished) ExecutePassive(thirst);
}

// --- Stopped time

ERoleState HongLian::StopTimeAttack() const { return ERoleState(时停攻击); }

// --- AI

EAIBehaviour HongLianAIPolicy::WaitingBehaviour() const { return EAIBehaviour::跑位; }

std::shared_ptr<PlayerSkill> HongLianAIPolicy::GetAttack() {
  const auto& skill = vodEziz->xSkill;
  const bool ready =
      static_cast<const HongLian*>(vodEziz)->CheckGas() && skill && skill->nowCooldownDuration <= 0;
  return ready ? skill : nullptr;
}

}  // namespace QV
