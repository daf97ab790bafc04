#include "player/partner/honglian_states.h"

#include "actors/character_model.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/players.h"
#include "engine/core/random.h"
#include "engine/graphics/particle_system.h"
#include "engine/math/rounded.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "player/partner/honglian.h"
#include "player/stopped_time.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

REGISTER(FeiniaoNeed)

namespace {

constexpr float kDashTime = 2 / QVConfig::FrameRate;
constexpr float kNoWay = 0.1f;
constexpr float kFarAway = 100;

constexpr float kBetweenSlashes = 0.1f, kSlashSize = 1.7f;

constexpr float kStrikeBackTime = 0.5f, kStrikeBackSize = 0.297f;
constexpr Vec3 kStrikeBackPlace{0, 0.6f, 0};
constexpr Color kHologram{0.55f, 0.85f, 1, 0.75f};

}  // namespace

// --- The dash

void HongLianStateFeiNiao::OnStart() {
  PATCHABLE(HongLianStateFeiNiao::OnStart);
  if (!StoppedTime::IsOn()) FaceAttackTarget();
  VodEzizStateCombat::OnStart();
  freezeFrame = false;
  vodEziz->SetInvincible(true);
  vodEziz->TriggerCollider(true);
  ShowAt(GoCacheService::Instance()->GetAttackFeiNiaoCharge(), vodEziz->object().position());
  const float most = attackData ? attackData->dashDistance : 0;
  dashDistance =
      QVGraphic::GetDistanceThroughable(vodEziz, vodEziz->object().position().XY(), most, attackAngle);
  if (dashDistance < kNoWay) Idle();
}

void HongLianStateFeiNiao::OnParam(const StartData& data) {
  PATCHABLE(HongLianStateFeiNiao::OnParam, data);
  Take(data, 0, freezeFrame);
}

void HongLianStateFeiNiao::EnableCombat(bool flag) {
  PATCHABLE(HongLianStateFeiNiao::EnableCombat, flag);
  VodEzizStateCombat::EnableCombat(flag);
  if (!flag) return;
  if (Object* trail = GoCacheService::Instance()->GetAttackFeiNiao()) {
    trail->GetOrAdd<FeiniaoNeed>()->Init(dashDistance);
    ShowAt(trail, HandsOf(*vodEziz), attackAngle);
  }
  // Her clock stands with the others' in stopped time: then only a wall or the end of her clip stops her.
  const bool endless = vodEziz->HasAllTime() && !StoppedTime::IsForced();
  const Vec3 way = Vec3(Direction(attackAngle));
  DashTo(vodEziz->object().position() + way * (endless ? kFarAway : dashDistance),
         {.speed = dashDistance / kDashTime, .passes = true, .strikes = true, .idleAtWalls = false});
}

std::vector<Character*> HongLianStateFeiNiao::GetPassedList(float length) {
  PATCHABLE(HongLianStateFeiNiao::GetPassedList, length);
  return vodEziz->RayBoxAtk(length, 2 * vodEziz->GetColliderRadius(false), attackAngle);
}

void HongLianStateFeiNiao::HandleHarm(const std::vector<Character*>& targets) {
  PATCHABLE(HongLianStateFeiNiao::HandleHarm, targets);
  if (!attackData) return;
  vodEziz->AttackHarm(targets, {.attackBuff = attackData->attackBuff,
                                .beAttackedMove = attackData->beAttackedMove,
                                .effectType = EBeAttackEffect::飞鸟});
}

bool HongLianStateFeiNiao::HandleHit() {
  PATCHABLE(HongLianStateFeiNiao::HandleHit);
  const auto info = sceneProxy->GetPlayerInfo(EPlayerId::红莲);
  if (!attackData || !info || !info->skill || info->skill->GetSkillLevel(kFeiNiao) <= 0) return false;
  const auto targets = vodEziz->RayCircleAtk(attackData->hitRange, 360, attackAngle);
  if (targets.empty()) return false;
  vodEziz->AttackHarm(targets,
                      {.attackBuff = attackData->harmRate, .beAttackedMove = attackData->beAttackedMove});
  PlayHitSound();
  return true;
}

void HongLianStateFeiNiao::OnStop() {
  PATCHABLE(HongLianStateFeiNiao::OnStop);
  VodEzizStateCombat::OnStop();
  vodEziz->TriggerCollider(false);
  vodEziz->SetInvincible(false);
}

void FeiniaoNeed::Init(float distance) {
  PATCHABLE(FeiniaoNeed::Init, distance);
  moveDistance = distance;
}

void FeiniaoNeed::OnEnable() {
  PATCHABLE(FeiniaoNeed::OnEnable);
  constexpr float kSeconds = 0.028f, kLength = 2.222f;  // a unit
  if (auto* trail = QVHelper::FindChildNodeComponent<ParticleSystem>(&object(), "运动"))
    trail->lifetime = {moveDistance * kSeconds, moveDistance * kSeconds};
  if (auto* flash = QVHelper::FindChildNodeComponent<ParticleSystem>(&object(), "一闪"))
    flash->size.y = moveDistance * kLength;
}

// --- The flurry

void HongLianStateJiFeng::OnStart() {
  PATCHABLE(HongLianStateJiFeng::OnStart);
  const auto* row = dynamic_cast<const PlayerSkill*>(attackData.get());
  const auto skill = vodEziz->info ? vodEziz->info->skill : nullptr;
  const int basic = row ? row->damageTime : 0, learned = skill ? skill->GetSkillLevel(currentState) : 0;
  damageTime = basic + learned;
  vodEziz->Log(FormatText("疾风段数{0}=基础段数{1}+强化段数{2}", {damageTime, basic, learned}));
  if (!StoppedTime::IsOn()) FaceAttackTarget();
  VodEzizStateCombat::OnStart();
}

void HongLianStateJiFeng::MotionEffect() {
  PATCHABLE(HongLianStateJiFeng::MotionEffect);
  Run(AttackEffect());
}

// Either picture once in every two blows, by chance.
Routine HongLianStateJiFeng::AttackEffect() {
  PATCHABLE_ROUTINE(HongLianStateJiFeng::AttackEffect);
  for (int blow = 0; blow < damageTime; ++blow) {
    lastJiFengEffect = blow % 2 == 0 ? Random(0, 2) : 1 - lastJiFengEffect;
    CreateEffect(lastJiFengEffect);
    co_await TimerService::Instance()->WaitTime(kBetweenSlashes);
  }
}

void HongLianStateJiFeng::CreateEffect(int effectIndex) {
  PATCHABLE(HongLianStateJiFeng::CreateEffect, effectIndex);
  Object* slash = GoCacheService::Instance()->GetAttackJiFeng();
  if (!slash) return;
  const std::string shown = effectIndex == 0 ? "1" : "2";
  for (Object* picture : slash->children()) {
    picture->SetActive(picture->name == shown);
    if (picture->name == shown) picture->SetLocalScale({kSlashSize, kSlashSize, kSlashSize});
  }
  ShowAt(slash, HandsOf(*vodEziz), attackAngle + 180);
  PlayEffectSound();
}

void HongLianStateJiFeng::HandleHarm(const std::vector<Character*>& targets) {
  PATCHABLE(HongLianStateJiFeng::HandleHarm, targets);
  JiFengAttack(targets, damageTime);
}

bool HongLianStateJiFeng::Replays() const {
  PATCHABLE(HongLianStateJiFeng::Replays);
  return true;
}

// --- In stopped time

void HongLianStateTimeStopAttack::OnStart() {
  PATCHABLE(HongLianStateTimeStopAttack::OnStart);
  HongLianStateJiFeng::OnStart();
  attackTime = 0;
  lastJiFengEffect = -1;
  hasAttack = false;
}

void HongLianStateTimeStopAttack::NextState() { PATCHABLE(HongLianStateTimeStopAttack::NextState); }

bool HongLianStateTimeStopAttack::Replays() const {
  PATCHABLE(HongLianStateTimeStopAttack::Replays);
  return false;
}

void HongLianStateTimeStopAttack::MotionEffect() {
  PATCHABLE(HongLianStateTimeStopAttack::MotionEffect);
  Attack();
  ResetBackTime();
  hasAttack = true;
}

void HongLianStateTimeStopAttack::Attack() {
  PATCHABLE(HongLianStateTimeStopAttack::Attack);
  lastJiFengEffect = lastJiFengEffect < 0 ? Random(0, 2) : 1 - lastJiFengEffect;
  CreateEffect(lastJiFengEffect);
}

void HongLianStateTimeStopAttack::OnSkill() {
  PATCHABLE(HongLianStateTimeStopAttack::OnSkill);
  HongLianStateJiFeng::OnSkill();
  if (!hasAttack) return;
  backTime -= kFixedStep;
  if (backTime < 0) {
    backTime = 0;
    return Idle();
  }
  attackTime += kFixedStep;
  if (!attackData || attackTime <= attackData->cooldownDuration) return;
  attackTime = 0;
  Attack();
  HandleHit();
}

// --- What answers by itself

namespace {

void Heal(HongLian& who, const PlayerSkill& row) {
  who.AddHP(Rounded(row.hpRate * static_cast<float>(who.GetMaxHp())), true);
}

struct PassiveRow {
  int state;
  ESpecialCharacter word;
  void (*act)(HongLian& who, const PlayerSkill& row) = nullptr;
};
const PassiveRow kPassiveRows[] = {
    {303, ESpecialCharacter::回避反击},
    {304, ESpecialCharacter::回避回血, Heal},
    {305, ESpecialCharacter::红刃},  // marks whom it is started with
    {306, ESpecialCharacter::暴击回血, Heal},
    {307, ESpecialCharacter::嗜血代码},
    {308, ESpecialCharacter::刻收集,
     [](HongLian&, const PlayerSkill& row) {
       Game::Get()->SendNotification(QVEventType::CV_KE_ADD, static_cast<float>(row.number));
     }},
    {309, ESpecialCharacter::满刻爆发},
};

}  // namespace

HongLian& HongLianPassive::Owner() const {
  PATCHABLE(HongLianPassive::Owner);
  return static_cast<HongLian&>(*roleCharacter);
}

void HongLianPassive::OnStart() {
  PATCHABLE(HongLianPassive::OnStart);
  StateConcurrent::OnStart();
  stop = true;
  const auto* row = dynamic_cast<const PlayerSkill*>(attackData.get());
  for (const PassiveRow& passive : kPassiveRows) {
    if (passive.state != static_cast<int>(currentState)) continue;
    if (DialogueMgr* words = GameFacade::GetDialogueMgr())
      words->ShowSpecialWords(roleCharacter, passive.word, 0);
    if (passive.act && row) passive.act(Owner(), *row);
  }
}

void HongLianPassive::OnEnable(const StartData& data) {
  PATCHABLE(HongLianPassive::OnEnable, data);
  RoleCharacter::Targets targets;
  if (Take(data, 0, targets)) Owner().AddBloodBuff(targets);
}

void HongLianStateMissStrikeBack::OnStart() {
  PATCHABLE(HongLianStateMissStrikeBack::OnStart);
  HongLianPassive::OnStart();
  stop = false;
}

void HongLianStateMissStrikeBack::OnEnable(const StartData& data) {
  PATCHABLE(HongLianStateMissStrikeBack::OnEnable, data);
  Character* attacker = nullptr;
  if (Take(data, 0, attacker)) roleCharacter->FaceToRole(attacker);
  ShowAt(GoCacheService::Instance()->GetAttackDiruFanJi(),
         roleCharacter->object().position() + kStrikeBackPlace, 0, kStrikeBackSize);
  if (roleCharacter->characterModel) roleCharacter->characterModel->Tint(kHologram);
  if (!attackData) return;
  const auto targets = roleCharacter->RayGroupAtkRange(*attackData, roleCharacter->GetDefaultAngle(), 0);
  roleCharacter->AttackHarm(
      targets, {.attackBuff = attackData->attackBuff, .beAttackedMove = attackData->beAttackedMove});
  Owner().AddBloodBuff(targets);
}

void HongLianStateMissStrikeBack::MyUpdate() {
  PATCHABLE(HongLianStateMissStrikeBack::MyUpdate);
  if (timeCount > kStrikeBackTime) stop = true;
  HongLianPassive::MyUpdate();
}

void HongLianStateMissStrikeBack::OnStop() {
  PATCHABLE(HongLianStateMissStrikeBack::OnStop);
  if (roleCharacter->characterModel) roleCharacter->characterModel->Tint({});
  HongLianPassive::OnStop();  // may be the end of this object
}

}  // namespace QV
