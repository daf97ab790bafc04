// The thugs of the streets: one with a poisoned knife, one with a crossbow, and one who hides in the water.
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "enemies/aimed_shot.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "engine/core/random.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
constexpr float kLickSeconds = 2.5f;
constexpr int kHarmToDive = 40;  // life lost before it dives
constexpr float kMinHideSeconds = 2, kMaxHideSeconds = 4;
constexpr ERoleState kLick{101};
constexpr ERoleState kHidden{101}, kSurfacing{102}, kDiving{103};
}  // namespace

// --- The knife: dashes at its target. Once in its life it may lick the blade instead.

class GangsterKnifeStateSkill1 : public EnemyStateDash {
 public:
  void OnStart() override {
    EnemyStateDash::OnStart();
    PassOthers();
  }

  void EnableCombat(bool flag) override {
    EnemyStateSkill::EnableCombat(flag);
    if (!flag) return;
    const auto target = roleCharacter->GetTargetPos();
    if (!target) return Idle();
    const Vec3 place = roleCharacter->object().position();
    DashTo(MoveToward(place, *target, skill->dashDistance), {.seconds = 2 * kFrameSeconds, .passes = true});
  }

  void HandleHarm(const std::vector<Character*>& targets) override {
    EnemyStateSkill::HandleHarm(targets);
    for (Character* target : targets) Afflict(*target, EBuff::中毒);
  }
};

class GangsterKnifeStateLick : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    roleCharacter->ShowExpress(ECharacterExpress::舔刀);
    if (RoleInfo* book = roleCharacter->GetInfo()) book->AddBuff(EBuff::中毒, *roleCharacter, true);
  }

  void MyUpdate() override {
    StateSequent::MyUpdate();
    if (timeCount > kLickSeconds) Idle();
  }
};

class GangsterKnifeAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override {
    if (skill2Release || QVHelper::Probability(50)) return ERoleState::技能1;
    skill2Release = true;
    return kLick;
  }

  bool skill2Release = false;
};

class GangsterKnife : public Enemy {
 public:
  RECORD(GangsterKnife)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<GangsterKnifeStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}},
        {kLick, "舔刀", New<GangsterKnifeStateLick>},
        {EAIBehaviour::战斗, New<GangsterKnifeAICombat>},
    };
    return kStates;
  }

  bool IsOverlooked() const override { return sequentState == kLick; }
};

// --- The crossbow

// Fires when the clip sends GangsterArrow, from the model's part "箭".
class GangsterArrowStateSkill1 : public EnemyStateAimedShot {
 public:
  void OnStart() override {
    EnemyStateAimedShot::OnStart();
    aims = true;
  }

  void MyUpdate() override {
    EnemyStateAimedShot::MyUpdate();
    if (aims) Aim();
  }

  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name == "GangsterArrow") ShootArrow(argument.As<float>());
  }

  void ShootArrow(float offsetAngle) {
    aims = false;
    ClearIndicator();
    Shoot(GoCacheService::Instance()->GetGangsterArrow(), PartPlace("箭"), attackAngle + offsetAngle,
          FixedHarm());
  }

 private:
  bool aims = false;
};

class GangsterArrow : public Enemy {
 public:
  RECORD(GangsterArrow)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<GangsterArrowStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}}};
    return kStates;
  }
};

// --- The crossbow in the water: surfaces to shoot, and dives after it was hurt.

class GangsterPoolStateIntoPool : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    roleCharacter->DisplayBottom(false);
  }
};

class GangsterPoolStateInvisible : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    roleCharacter->TriggerCollider(true);
  }

  void OnStop() override {
    StateSequent::OnStop();
    roleCharacter->TriggerCollider(false);
  }
};

class GangsterPoolStateOutPool : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    roleCharacter->DisplayBottom(true);
  }
};

class GangsterPoolAIPolicy : public EnemyPacedAIPolicy {
 public:
  GangsterPoolAIPolicy() : EnemyPacedAIPolicy(EAIBehaviour::静止) {}

  void AIDecision(Character* nowTarget) override {
    PATCHABLE(GangsterPoolAIPolicy::AIDecision, nowTarget);
    if (enemy->beHarmCount > kHarmToDive) {
      enemy->beHarmCount = 0;
      return enemy->SetAI(EAIBehaviour::隐身);
    }
    if (enemy->aiState == EAIBehaviour::隐身) return;
    // A hit during time stop ends the hidden state, but leaves the shadow hidden: surface properly.
    const bool under = enemy->modelBottom && enemy->modelBottom->localScale() == Vec3();
    if (under) return enemy->SetSequentState(kSurfacing);
    attackInterval -= timeBar;
    const float distance = Distance(enemy->object().position(), nowTarget->object().position());
    if (distance <= attackRange) StrikeOr(meanwhile);
  }
};

// Shoots only within shootingAngleRange, which scripts may narrow.
class GangsterPoolAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override {
    const auto target = aiRole->GetTargetPos();
    if (!target) return ERoleState::None;
    const float angle = std::fmod(AngleOf((*target - aiRole->object().position()).XY()) + 360, 360.0f);
    const bool may = angle >= shootingAngleRange.x && angle <= shootingAngleRange.y;
    return may ? ERoleState::技能1 : ERoleState::None;
  }

  Vec2 shootingAngleRange{0, 360};  // degrees: from x to y
};

class GangsterPoolAIInvisible : public AIInvisible {
 public:
  void OnStart() override {
    AIInvisible::OnStart();
    invisibleTime = Random(kMinHideSeconds, kMaxHideSeconds);
    if (aiRole->sequentState != kHidden) aiRole->SetSequentState(kDiving);
  }

  void MyUpdate() override {
    AIInvisible::MyUpdate();
    if (!aiRole->ATKTarget || timeCount <= invisibleTime) return;
    aiRole->SetSequentState(kSurfacing);
    aiRole->SetAI(EAIBehaviour::静止);
    if (auto* policy = dynamic_cast<EnemyAIPolicy*>(aiRole->aiPolicy.get()))
      policy->SetAttackInterval(0, true);
  }

 private:
  float invisibleTime = 0;
};

class GangsterPool : public Enemy {
 public:
  RECORD(GangsterPool)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<GangsterArrowStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}},
        {kHidden, "隐身", New<GangsterPoolStateInvisible>, Motion::Always(EMotion(311))},
        {kSurfacing, "出水", New<GangsterPoolStateOutPool>, Motion::Always(EMotion(313)), {.sound = 110}},
        {kDiving,
         "入水",
         New<GangsterPoolStateIntoPool>,
         Motion::Always(EMotion(312)),
         {.sound = 110, .next = kHidden}},
        {EAIBehaviour::战斗, New<GangsterPoolAICombat>},
        {EAIBehaviour::隐身, New<GangsterPoolAIInvisible>},
        {New<GangsterPoolAIPolicy>},
    };
    return kStates;
  }

  void OnAwake() override {
    Enemy::OnAwake();
    setInitState = hasBeAttackedShake = false;
  }

  void StartAI() override { SetAI(EAIBehaviour::隐身); }

  bool IsOverlooked() const override { return sequentState == kHidden; }

  // The AI goes on while it is hidden.
  bool IsFree() const override { return Enemy::IsFree() || sequentState == kHidden; }

  // It never leaves its pool.
  bool CanBeMoved() const override { return false; }

  bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) override {
    if (sequentState != kSurfacing && sequentState != kDiving) return Enemy::IntoHardStraight(hit);
    Log(sequentStateHandler->StateName() + "状态不进硬直");
    return false;
  }
};

}  // namespace QV
