// Effects of hits on enemies, at once or after time stop, and their death.
#include "actors/character_model.h"
#include "actors/states/shared_states.h"
#include "actors/stopped_hit.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/head_words.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "data/record_vectors.h"
#include "data/tables/table_service.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "player/bag/bag_mgr.h"
#include "player/bag/ornaments.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/hp_shield_slider.h"

namespace QV {

namespace {

constexpr float kSwitchInterval = 5;  // seconds until the next hit may change the target
constexpr float kShakeHeight = 0.1f;
constexpr int kShakeCount = 4;
constexpr Vec3 kWordOffset{0.3f, 0, 0}, kChestOffset{0, 0.7f, 0};

constexpr std::uint32_t kShieldSound = 111, kPartnerCritSound = 116, kKeBreakSound = 125, kHeroHitSound = 163;

// The numbers of harm over its head
constexpr float kNumberRise = 0.5f;       // the largest random offset
constexpr float kNarrowSpacing = 0.875f;  // spacing after the digit 1
constexpr int kCritStar = 10, kCritMark = 11;

// The pad vibrates during the lifetime of this object.
struct PadVibration {
  PadVibration() { InputService::Instance()->ViberateStart(); }
  ~PadVibration() { HandleInput::Viberate(0, 0); }
};

// The attack value of the hit, before the enemy's defence.
int StrengthOf(const BeAttackParam& hit, const Enemy& enemy) {
  int attack = hit.attackValue;
  if (hit.hitCrit) {
    attack = Rounded(hit.critDamageRate * attack);
    enemy.Log(FormatText("暴击伤害{0}={1}*{2}", {attack, hit.attackValue, hit.critDamageRate}));
  }
  return Ornaments::Strengthen(attack, hit, enemy);
}

}  // namespace

// --- A hit

void Enemy::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  // The remaining hits of a flurry still show their effects.
  const bool dead = sequentState == ERoleState::死亡;
  if (!dead && !CanBeReached()) return;
  const int attackerId = hit->GetAttackerId();
  const bool byPlayer = QVHelper::IsPlayer(attackerId);
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (byPlayer && !dead) SwitchTarget(hit->attacker.get());
  Ornaments::LeaveShadow(*hit, *this);
  const BeAttackedDirection side = HandleDefend(hit->attacker.get());
  if (side == BeAttackedDirection::None) {
    if (words) words->ShowSpecialWords(this, ESpecialCharacter::招架, 0);
    return;
  }

  Object* effect =
      GoCacheService::Instance()->GetBeAttackEffect(hit->effectType, modelParent.get(), beAttackEffectOffset);
  if (effect) effect->SetActive(true);
  if (hasShield) {
    PlayEffect(kShieldSound);
    HeadWord(EHeadWord::叮, GetTipPos() + kWordOffset, 0.2f);
  }
  if (dead || !info || CheckInvicible() || info->attr.HP < 1) return;
  if (!hasShield && QVHelper::IsHero(attackerId)) PlayEffect(kHeroHitSound);

  Log(nameOf(side) + "被" + hit->GetAttackerGoName() + "攻击");
  Run(BeATKShake());
  int harm = std::max(Rounded((1 - CalculateDef()) * StrengthOf(*hit, *this)), 0);
  const int shielded = StoppedTime::IsOn() ? 0 : ReduceKe(attackerId, harm);
  harm -= shielded;
  harm = Ornaments::Spare(harm, *hit, *this);
  harm = Rounded((1 - hit->hpDebuff) * harm);

  const bool wasWell = info->attr.HP * 2 >= GetMaxHp();
  ReduceHP(harm);
  ExpressMgr* faces = GameFacade::GetExpressMgr();
  if (faces && wasWell && info->attr.HP * 2 < GetMaxHp())
    faces->HitMurmurExpress(EMurmurExpressOpenType::怪物血量低于百分之五十, {CharacterId(), &object()});

  if (StoppedTime::IsOn()) {
    StoreHit(*hit, harm, effect);
  } else if (byPlayer) {
    ShowHarm(harm + shielded, attackerId, hit->hitCrit);
    if (Ornaments::CanExecute(*hit, *this)) Execute();
  }
  hit->beAttackedDirection = side;
  hit->beHarm = harm;
  HandleHardStraight(hit);
}

void Enemy::SwitchTarget(Character* attacker) {
  PATCHABLE(Enemy::SwitchTarget, attacker);
  if (StoppedTime::IsOn() || !std::exchange(isSwitchTarget, false)) return;
  ChangeATKTarget(attacker, false, true);
  After(kSwitchInterval, this, [this] { isSwitchTarget = true; });
}

BeAttackedDirection Enemy::HandleDefend(const Character* attacker) {
  return GetBeAttackedDirection(attacker);
}

void Enemy::Execute() {
  const int extra = Rounded(QVConfig::chuXingRate * GetMaxHp());
  ReduceHP(extra);
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->ShowSpecialWords(this, ESpecialCharacter::处决, 0);
  Log("..被处决.." + std::to_string(extra));
}

bool Enemy::IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) {
  if (sequentState == ERoleState::冰冻 && QVHelper::IsPlayer(hit->GetAttackerId())) {
    Log(nameOf(sequentState) + "状态不进硬直");
    SetSequentState(ERoleState::闲置);  // a hit breaks the ice
    return false;
  }
  if (!StandsStill()) return RoleCharacter::IntoHardStraight(hit);
  const ERoleState after = WhatFollows();
  const bool staggers = RoleCharacter::IntoHardStraight(hit);
  if (staggers && sequentState == ERoleState::被攻击) sequentStateHandler->nextState = after;
  return staggers;
}

// Shakes the enemy and its bar up and down; every hit starts its own shake.
Routine Enemy::BeATKShake() {
  for (int count = 0; count < kShakeCount; ++count) {
    const Vec3 offset{0, count % 2 == 0 ? kShakeHeight : -kShakeHeight, 0};
    const Vec3 place = object().position();
    if (hasBeAttackedShake && !QVGraphic::CheckMapRangeBlock(this, place, place + offset))
      object().SetPosition(place + offset);
    if (hpShieldSlider) hpShieldSlider->object().SetLocalPosition(offset);
    co_await NextFrame{};
  }
  if (hpShieldSlider) hpShieldSlider->object().SetLocalPosition({});
}

// --- Shield and life

int Enemy::ReduceKe(int attackerId, int harm) {
  int& shield = info->attr.Ke;
  if (shield < 1 || harm <= 0) return 0;
  const int taken = std::min(harm, shield);
  shield -= taken;
  const bool broken = shield == 0;
  UpdateKe(info->attr.GetKeRatio());
  Log(FormatText("扣刻{0}，刻破碎{1}", {taken, broken}));
  CollectKe(TableService::Instance()->GetKeHpRate() * taken);
  if (!broken) return taken;
  HeadWord(EHeadWord::滋啦);
  ShowAt(GoCacheService::Instance()->GetKeBroken(), Middle().position());
  PlayEffect(kKeBreakSound);
  return taken;
}

void Enemy::CollectKe(float amount) const {
  Notify(QVEventType::CV_KE_COLLECT, SVector3(object().position()), amount);
}

void Enemy::UpdateKe(float rate) {
  if (!hpShieldSlider) return;
  hpShieldSlider->UpdateShieldValue(rate);
  hpShieldSlider->ReduceShieldDelay(rate);
}

void Enemy::UpdateHP() {
  if (!hpShieldSlider) return;
  hpShieldSlider->UpdateHPValue(GetHpRate());
  if (!StoppedTime::IsOn()) hpShieldSlider->ReduceHpDelay(GetHpRate());
}

void Enemy::ReduceHP(int harm) {
  if (harm > 0) beHarmCount += harm;
  RoleCharacter::ReduceHP(harm);
}

void Enemy::DirectHarm(int atkValue, int attackId) {
  if (!info || !CanBeReached()) return;
  ReduceHP(atkValue - ReduceKe(attackId, atkValue));
  ShowHarm(atkValue, attackId, false);
  CheckDie(nullptr);
}

// --- Numbers of harm

// Harm by players is shown in large digits, with marks for critical hits; other harm in small digits at the enemy's
// feet.
void Enemy::ShowHarm(int harm, int attackerId, bool isCrit) {
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (!words) return;
  if (!QVHelper::IsPlayer(attackerId)) {
    const Object& feet = modelBottom ? *modelBottom : object();
    return words->ShowNumbers(harm, feet.position(), EBloodColor::白色, 1, 0);
  }
  const bool byHero = QVHelper::IsHero(attackerId);
  const EBloodColor color = GetNumberColor(attackerId, isCrit);
  const float size = isCrit ? 0.6f : byHero ? 0.5f : 0.375f, space = isCrit ? 0.44f : byHero ? 0.4f : 0.3f;
  const float aside = byHero ? 0.15f : -0.55f;
  const auto show = [&](int glyph, Vec3 at, float scale) {
    if (Object* shown = words->ShowNumber(glyph, at, color)) shown->SetLocalScale({scale, scale, scale});
  };

  Vec3 at = GetTipPos() + Vec3{aside, Random(0.0f, kNumberRise), 0};
  const std::string digits = std::to_string(harm);
  char before = digits.front();
  for (const char digit : digits) {
    at.x += space * (before == '1' ? kNarrowSpacing : 1);
    show(digit - '0', at, size);
    before = digit;
  }
  if (!isCrit) return;
  if (attackerId == static_cast<int>(EPlayerId::红莲)) PlayEffect(kPartnerCritSound);
  show(kCritStar, GetTipPos() + Vec3{1.4f * space + aside, -0.2f, 0}, size * 0.8f);
  show(kCritMark, at + Vec3{space * (before == '1' ? 0.75f : 0.85f), 0, 0}, size);
}

EBloodColor Enemy::GetNumberColor(int attackerId, bool isCrit) const {
  const bool byHero = QVHelper::IsHero(attackerId);
  if (isCrit) return byHero ? EBloodColor::英雄暴击 : EBloodColor::时灵暴击;
  return byHero ? EBloodColor::浅蓝 : EBloodColor::浅红;
}

// Replaces the previous total by the new one.
void Enemy::ShowTimeHarm(int num, EBloodColor harmColor, HarmAccumulation& harmAL, bool isCrit) {
  for (const Ref<Object>& digit : std::exchange(harmAL.numGos, {}))
    if (digit) digit->SetActive(false);
  harmAL.harm += num;
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (!words) return;
  const float size = isCrit ? 0.6f : 0.5f, space = isCrit ? 0.6f : 0.4f;
  const auto show = [&](int glyph, Vec3 offset) {
    Object* shown = words->ShowNumber(glyph, GetTipPos() + offset, harmColor);
    if (!shown) return;
    shown->SetLocalScale({size, size, size});
    harmAL.numGos.push_back(shown);
  };
  const float rise = Random(0.0f, kNumberRise);
  float x = 0;
  for (const char digit : std::to_string(harmAL.harm)) {
    show(digit - '0', {x, rise - 0.7f, 0});
    x += space;
  }
  if (!isCrit) return;
  show(kCritStar, {space * -1.2f, 0.3f, 0});
  show(kCritMark, {x, -0.7f, 0});
}

// --- Time stop

void HarmStopTime::PlayEffect() {
  if (effectRemain) effectRemain->SetActive(false);
  if (auto* clip = effectGo ? effectGo->Get<Animator>() : nullptr) clip->speed = 1;
}

void Enemy::StoreHit(const BeAttackParam& hit, int harm, Object* effect) {
  HarmStopTime& stored = harmList.emplace_back();
  stored.harm = harm;
  stored.harmColor = GetNumberColor(hit.GetAttackerId(), hit.hitCrit);
  stored.hpRatio = GetHpRate();
  stored.beAttackedMove = hit.beAttackedMove;
  stored.isCRIT = hit.hitCrit;
  stored.effectGo = effect;
  stored.effectRemain = MarkStoppedHit(*this);
}

void Enemy::ClearHarmList() {
  for (HarmStopTime& hit : std::exchange(harmList, {})) hit.PlayEffect();
}

void Enemy::TimeStop(bool isStop) {
  RoleCharacter::TimeStop(isStop);
  if (isStop) {
    replay_.Stop();
    ClearHarmList();
    changesBefore_ = stateChanges();
    if (characterModel) characterModel->StandStill(true);
  } else if (!harmList.empty()) {
    replay_.Run(this, StopTimeEndHarm());
  } else {
    if (characterModel) characterModel->StandStill(false);
    CheckDie(PlayerService::Instance()->VodEziz.get());
  }
}

// Replays one stored hit per physics step; stops when the list is emptied meanwhile.
Routine Enemy::StopTimeEndHarm() {
  const PadVibration vibration;
  HarmAccumulation sum;
  const ERoleState after = WhatFollows();
  while (!harmList.empty()) {
    co_await FixedStep{};
    if (harmList.empty()) co_return;
    HarmStopTime hit = harmList.front();
    ShowAt(GoCacheService::Instance()->GetBeAttackByJiFeng(), object().position() + kChestOffset);
    Notify(QVEventType::CV_TIMESTOP_HITCOUNT, false);
    hit.PlayEffect();
    if (hit.hpRatio >= 0) ShowStoredHit(hit, sum);
    // Not earlier: CheckDie() does nothing while there are stored hits.
    if (!harmList.empty()) harmList.erase(harmList.begin());
  }
  if (sequentState == ERoleState::被攻击) sequentStateHandler->nextState = after;
  if (characterModel) characterModel->StandStill(false);
  CheckDie(PlayerService::Instance()->VodEziz.get());
}

// A skill started during time stop, or the state set to follow the current hit reaction.
ERoleState Enemy::WhatFollows() const {
  if (sequentState == ERoleState::被攻击) return sequentStateHandler->nextState;
  const bool began = stateChanges() != changesBefore_ && QVHelper::IsSkill(sequentState);
  return began ? sequentState : ERoleState::闲置;
}

void Enemy::ShowStoredHit(const HarmStopTime& hit, HarmAccumulation& sum) {
  VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  const auto shown = BeAttackParam::Create(partner, 0, hit.beAttackedMove);
  shown->beAttackedDirection = GetBeAttackedDirection(partner);
  if (characterModel) characterModel->StandStill(false);  // lets the hit push it back
  SetSequentState(ERoleState::被攻击, {shown});
  ShowDelayedHP(hit.hpRatio);
  ShowTimeHarm(hit.harm, hit.harmColor, sum, hit.isCRIT);
}

void Enemy::ShowDelayedHP(float rate) {
  if (hpShieldSlider) hpShieldSlider->ReduceHpDelay(rate);
}

// --- Death

bool Enemy::CheckDie(Character* attacker) {
  return harmList.empty() && !StoppedTime::IsOn() && RoleCharacter::CheckDie(attacker);
}

void Enemy::Die(int attackerId) {
  if (sequentState == ERoleState::死亡) return;
  ClearHarmList();
  RoleCharacter::Die(0);
  BuffClear();
  BagMgr* bag = GameFacade::GetBagMgr();
  if (bag && info && info->table && info->table->exp > 0)
    bag->IncreaseItemInBag(0, static_cast<int>(info->table->exp), EItemType::经验);
  const VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  ExpressMgr* faces = GameFacade::GetExpressMgr();
  if (faces && partner && QVHelper::IsTimeSoul(attackerId))
    faces->HitMurmurExpress(EMurmurExpressOpenType::迪鲁击杀目标时触发, {&partner->object()});
  if (const int ke = Ornaments::KeOfKill(attackerId)) CollectKe(static_cast<float>(ke));
  EnemyService::Instance()->RemoveEnemy(*this);
}

}  // namespace QV
