// HongLian's states: a dash through enemies, a flurry, blows during time stop, and passive skills.
#include "actors/character_model.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/equipment.h"
#include "data/enums/head_words.h"
#include "data/enums/players.h"
#include "engine/core/random.h"
#include "engine/graphics/particle_system.h"
#include "engine/math/rounded.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "player/partner/honglian.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/stopped_time.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr float kDashSeconds = 2 / QVConfig::FrameRate;
constexpr float kMinDash = 0.1f;
constexpr float kEndlessDash = 100;

constexpr float kSecondStrikeSeconds = 0.2f, kSecondStrikeFactor = 0.5f;
constexpr float kSlashSeconds = 0.1f, kSlashSize = 1.7f;

constexpr float kStrikeBackSeconds = 0.5f, kStrikeBackSize = 0.297f;
constexpr Vec3 kStrikeBackOffset{0, 0.6f, 0};
constexpr Color kHologramColor{0.55f, 0.85f, 1, 0.75f};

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
    {305, ESpecialCharacter::红刃},  // its start data are the targets to mark
    {306, ESpecialCharacter::暴击回血, Heal},
    {307, ESpecialCharacter::嗜血代码},
    {308, ESpecialCharacter::刻收集,
     [](HongLian&, const PlayerSkill& row) {
       Notify(QVEventType::CV_KE_ADD, static_cast<float>(row.number));
     }},
    {309, ESpecialCharacter::满刻爆发},
};

}  // namespace

// The trail of the dash; it is as long as the dash.
class FeiniaoNeed : public Component {
 public:
  float moveDistance = 10;
  RECORD(FeiniaoNeed, moveDistance)

  // Call before activating the object.
  void Init(float distance) { moveDistance = distance; }

  void OnEnable() override {
    constexpr float kSeconds = 0.028f, kLength = 2.222f;  // per unit of distance
    if (auto* trail = object().Find<ParticleSystem>("运动"))
      trail->lifetime = {moveDistance * kSeconds, moveDistance * kSeconds};
    if (auto* flash = object().Find<ParticleSystem>("一闪")) flash->size.y = moveDistance * kLength;
  }
};

class HongLianStateFeiNiao : public VodEzizStateCombat {
 public:
  float dashDistance = 0;  // units free of walls

  void OnStart() override {
    if (!StoppedTime::IsOn()) FaceAttackTarget();
    VodEzizStateCombat::OnStart();
    freezeFrame = false;
    vodEziz->SetInvincible(true);
    vodEziz->TriggerCollider(true);
    ShowAt(GoCacheService::Instance()->GetAttackFeiNiaoCharge(), vodEziz->object().position());
    const float most = attackData ? attackData->dashDistance : 0;
    dashDistance =
        QVGraphic::GetDistanceThroughable(vodEziz, vodEziz->object().position().XY(), most, attackAngle);
    if (dashDistance < kMinDash) Idle();
  }

  void OnParam(const StartData& data) override { Take(data, 0, freezeFrame); }

  void OnStop() override {
    VodEzizStateCombat::OnStop();
    vodEziz->TriggerCollider(false);
    vodEziz->SetInvincible(false);
  }

  void EnableCombat(bool flag) override {
    VodEzizStateCombat::EnableCombat(flag);
    if (!flag) return;
    if (Object* trail = GoCacheService::Instance()->GetAttackFeiNiao()) {
      trail->GetOrAdd<FeiniaoNeed>()->Init(dashDistance);
      ShowAt(trail, HandsOf(*vodEziz), attackAngle);
    }
    // During time stop her state's clock pauses: the dash goes on until a wall or the end of its clip.
    const bool endless = vodEziz->ActsInStoppedTime() && !StoppedTime::IsForced();
    const Vec3 way = Vec3(Direction(attackAngle));
    DashTo(vodEziz->object().position() + way * (endless ? kEndlessDash : dashDistance),
           {.speed = dashDistance / kDashSeconds, .passes = true, .strikes = true, .idleAtWalls = false});
  }

  // A last blow at the end of the dash, if she has learned it.
  bool HandleHit() override {
    const auto info = sceneProxy->GetPlayerInfo(EPlayerId::红莲);
    if (!attackData || !info || !info->skill ||
        info->skill->GetSkillLevel(ERoleState(RoleStateHongLian::飞燕)) <= 0)
      return false;
    const auto targets = vodEziz->RayCircleAtk(attackData->hitRange, 360, attackAngle);
    if (targets.empty()) return false;
    vodEziz->AttackHarm(targets,
                        {.attackBuff = attackData->harmRate, .beAttackedMove = attackData->beAttackedMove});
    PlayHitSound();
    return true;
  }

  void HandleHarm(const std::vector<Character*>& targets) override {
    if (!attackData) return;
    vodEziz->AttackHarm(targets, {.attackBuff = attackData->attackBuff,
                                  .beAttackedMove = attackData->beAttackedMove,
                                  .effectType = EBeAttackEffect::飞鸟});
  }

  std::vector<Character*> GetPassedList(float length) override {
    return vodEziz->RayBoxAtk(length, 2 * vodEziz->GetColliderRadius(false), attackAngle);
  }
};

class HongLianStateJiFeng : public VodEzizStateCombat {
 public:
  int damageTime = 0;         // blows of the flurry
  int lastJiFengEffect = -1;  // index of the last slash effect, 0 or 1

  void OnStart() override {
    const auto* row = dynamic_cast<const PlayerSkill*>(attackData.get());
    const auto skill = vodEziz->info ? vodEziz->info->skill : nullptr;
    const int basic = row ? row->damageTime : 0, learned = skill ? skill->GetSkillLevel(currentState) : 0;
    damageTime = basic + learned;
    vodEziz->Log(FormatText("疾风段数{0}=基础段数{1}+强化段数{2}", {damageTime, basic, learned}));
    if (!StoppedTime::IsOn()) FaceAttackTarget();
    VodEzizStateCombat::OnStart();
  }

  void MotionEffect() override {
    vodEziz->Run(AttackEffect());  // runs on the role, since later blows follow after the state has ended
  }

  void HandleHarm(const std::vector<Character*>& targets) override { JiFengAttack(targets, damageTime); }

  bool IsReplayed() const override { return true; }

 protected:
  void CreateEffect(int effectIndex) {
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

 private:
  // Shows both effects once in every two blows, in random order.
  Routine AttackEffect() {
    for (int blow = 0; blow < damageTime; ++blow) {
      lastJiFengEffect = blow % 2 == 0 ? Random(0, 2) : 1 - lastJiFengEffect;
      CreateEffect(lastJiFengEffect);
      co_await TimerService::Instance()->WaitTime(kSlashSeconds);
    }
  }
};

// The blows during time stop; they go on while the button is held.
class HongLianStateTimeStopAttack : public HongLianStateJiFeng {
 public:
  float attackTime = 0;  // seconds since the last blow
  bool hasAttack = false;

  void OnStart() override {
    HongLianStateJiFeng::OnStart();
    attackTime = 0;
    lastJiFengEffect = -1;
    hasAttack = false;
  }

  void NextState() override {}

  void MotionEffect() override {
    Attack();
    ResetBackTime();
    hasAttack = true;
  }

  void OnSkill() override {
    HongLianStateJiFeng::OnSkill();
    if (!hasAttack) return;
    if (CountBack()) return Idle();
    attackTime += kFixedStep;
    if (!attackData || attackTime <= attackData->cooldownDuration) return;
    attackTime = 0;
    Attack();
    HandleHit();
  }

  bool IsReplayed() const override { return false; }

 private:
  void Attack() {
    lastJiFengEffect = lastJiFengEffect < 0 ? Random(0, 2) : 1 - lastJiFengEffect;
    CreateEffect(lastJiFengEffect);
  }
};

// A passive skill that acts once and shows its name; see kPassiveRows.
class HongLianPassive : public StateConcurrent {
 public:
  void OnStart() override {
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

  void OnEnable(const StartData& data) override {
    RoleCharacter::Targets targets;
    if (Take(data, 0, targets)) Owner().AddBloodBuff(targets);
  }

 protected:
  HongLian& Owner() const { return static_cast<HongLian&>(*roleCharacter); }
};

class HongLianStateMissStrikeBack : public HongLianPassive {
 public:
  void OnStart() override {
    HongLianPassive::OnStart();
    stop = false;
  }

  void OnEnable(const StartData& data) override {
    Character* attacker = nullptr;
    if (Take(data, 0, attacker)) roleCharacter->FaceToRole(attacker);
    ShowAt(GoCacheService::Instance()->GetAttackDiruFanJi(),
           roleCharacter->object().position() + kStrikeBackOffset, 0, kStrikeBackSize);
    if (roleCharacter->characterModel) roleCharacter->characterModel->Tint(kHologramColor);
    if (!attackData) return;
    const auto targets = roleCharacter->RayGroupAtkRange(*attackData, roleCharacter->GetDefaultAngle(), 0);
    roleCharacter->AttackHarm(
        targets, {.attackBuff = attackData->attackBuff, .beAttackedMove = attackData->beAttackedMove});
    Owner().AddBloodBuff(targets);
  }

  void MyUpdate() override {
    if (timeCount > kStrikeBackSeconds) stop = true;
    HongLianPassive::MyUpdate();
  }

  void OnStop() override {
    if (roleCharacter->characterModel) roleCharacter->characterModel->Tint({});
    HongLianPassive::OnStop();  // may destroy this object
  }
};

// --- Stronger versions; only events and scripts start them

class DiruStateHLFeiNiaoPlus : public HongLianStateFeiNiao {
 public:
  // Also makes her invincible for a while.
  void OnStart() override {
    HongLianStateFeiNiao::OnStart();
    ProtectForAWhile();
  }
};

// Hits the targets of the first strike once more, at half strength. Its clip is fast: the first strike must fall before
// the second.
class DiruStateHLJiFengPlus : public HongLianStateJiFeng {
 public:
  int attackIndex = 0;  // strikes so far
  std::vector<Ref<Character>> hitTargetList;

  void OnStart() override {
    attackIndex = 0;
    hitTargetList.clear();
    HongLianStateJiFeng::OnStart();
  }

  void MyUpdate() override {
    HongLianStateJiFeng::MyUpdate();
    if (timeCount <= kSecondStrikeSeconds) return;
    timeCount = 0;
    std::vector<Character*> targets;
    for (const auto& target : hitTargetList)
      if (target) targets.push_back(target.get());
    HandleHarm(targets);
    Idle();
  }

  // The end of the clip does not end this state.
  void NextState() override {}

  void HandleHarm(const std::vector<Character*>& targets) override {
    if (targets.empty()) return;
    if (attackIndex == 0) hitTargetList.assign(targets.begin(), targets.end());
    JiFengAttack(targets, damageTime);
    ++attackIndex;
  }

  float CaculateAttackBuff() override {
    return HongLianStateJiFeng::CaculateAttackBuff() * (attackIndex == 0 ? 1 : kSecondStrikeFactor);
  }
};

const StateTable& HongLian::States() const {
  constexpr std::uint32_t kSwingSound = 109, kCutSound = 101;
  constexpr StateRules kDashRules{.sound = kSwingSound, .hitSound = kCutSound, .word = EHeadWord::咻},
      kSlashRules{.sound = kSwingSound, .hitSound = kCutSound, .word = EHeadWord::唰};
  static const StateTable kStates = {
      VodEziz::kBaseStates,
      {201, "飞燕", New<HongLianStateFeiNiao>, Motion::ByFacing(41), kDashRules},
      {202, "时停攻击", New<HongLianStateTimeStopAttack>, Motion::ByFacing(44), kSlashRules},
      {203, "疾风", New<HongLianStateJiFeng>, Motion::ByFacing(44), kSlashRules},
      {216, "飞燕强化", New<DiruStateHLFeiNiaoPlus>, Motion::ByFacing(41), kDashRules},
      {217, "疾风强化", New<DiruStateHLJiFengPlus>, {44, Motion::By::Facing, 2}, kSlashRules},

      {303, "回避反击", New<HongLianStateMissStrikeBack>},
      {304, "回避回血", New<HongLianPassive>},
      {305, "红刃", New<HongLianPassive>},
      {306, "暴击回血", New<HongLianPassive>},
      {307, "嗜血代码", New<HongLianPassive>},
      {308, "刻收集", New<HongLianPassive>},
      {309, "满刻爆发", New<HongLianPassive>},

      {EAIBehaviour::战斗, New<StyleAICombat>},
      {New<HongLianAIPolicy>},
  };
  return kStates;
}

}  // namespace QV
