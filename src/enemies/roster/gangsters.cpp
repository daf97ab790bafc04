// The thugs of the streets: one with a poisoned knife, one with a crossbow, and one who waits in the water.
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "enemies/aimed_shot.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "engine/core/random.h"
#include "engine/core/reachable.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"

namespace QV {

namespace {
constexpr float kDashTime = 2 / QVConfig::FrameRate;
constexpr float kLicks = 2.5f;  // seconds
constexpr int kDives = 40;      // life lost since it came up
constexpr float kHidesFrom = 2, kHidesTo = 4;
constexpr auto kLick = static_cast<ERoleState>(101);
constexpr auto kHidden = static_cast<ERoleState>(101), kSurfacing = static_cast<ERoleState>(102),
               kDiving = static_cast<ERoleState>(103);
}  // namespace

// --- The knife: dashes through its target. Once in its life it may lick the blade first.

class GangsterKnifeStateSkill1 : public EnemyStateSkill {
 public:
  void EnableCombat(bool flag) override;
  bool HandleHit() override;
  void HandleHarm(const std::vector<Character*>& targets) override;
};

void GangsterKnifeStateSkill1::EnableCombat(bool flag) {
  PATCHABLE(GangsterKnifeStateSkill1::EnableCombat, flag);
  EnemyStateSkill::EnableCombat(flag);
  if (!flag) return;
  const auto target = roleCharacter->GetTargetPos();
  if (!target) return Idle();
  const Vec3 place = roleCharacter->object().position();
  DashTo(MoveToward(place, *target, skill->dashDistance), {.seconds = kDashTime, .passes = true});
}

bool GangsterKnifeStateSkill1::HandleHit() {
  PATCHABLE(GangsterKnifeStateSkill1::HandleHit);
  EnableCombat(false);
  return EnemyStateSkill::HandleHit();
}

void GangsterKnifeStateSkill1::HandleHarm(const std::vector<Character*>& targets) {
  PATCHABLE(GangsterKnifeStateSkill1::HandleHarm, targets);
  EnemyStateSkill::HandleHarm(targets);
  for (Character* target : targets) Afflict(*target, EBuff::中毒);
}

class GangsterKnifeStateLick : public StateSequent {
 public:
  void OnStart() override;
  void MyUpdate() override;
};

void GangsterKnifeStateLick::OnStart() {
  PATCHABLE(GangsterKnifeStateLick::OnStart);
  StateSequent::OnStart();
  roleCharacter->ShowExpress(ECharacterExpress::舔刀);
  if (RoleInfo* book = roleCharacter->GetInfo()) book->AddBuff(EBuff::中毒, *roleCharacter, true);
}

void GangsterKnifeStateLick::MyUpdate() {
  PATCHABLE(GangsterKnifeStateLick::MyUpdate);
  StateSequent::MyUpdate();
  if (timeCount > kLicks) Idle();
}

class GangsterKnifeAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override;
  bool skill2Release = false;
};
REACHABLE(GangsterKnifeAICombat, skill2Release)

ERoleState GangsterKnifeAICombat::ChooseSkill() {
  PATCHABLE(GangsterKnifeAICombat::ChooseSkill);
  if (skill2Release || QVHelper::Probability(50)) return ERoleState::技能1;
  skill2Release = true;
  return kLick;
}

class GangsterKnife : public Enemy {
 public:
  RECORD(GangsterKnife)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<GangsterKnifeStateSkill1>, Motion::ByFacing(41)},
        {101, "舔刀", New<GangsterKnifeStateLick>},
    };
    return kStates;
  }
  const BehaviourTable& Behaviours() const override {
    static const BehaviourTable kBehaviours{&Enemy::kBaseBehaviours,
                                            {{EAIBehaviour::战斗, New<GangsterKnifeAICombat>}}};
    return kBehaviours;
  }
};
REGISTER(GangsterKnife)

// --- The crossbow

class GangsterArrow : public Enemy {
 public:
  RECORD(GangsterArrow)
  const StateTable& States() const override {
    static const StateTable kStates = {Enemy::kBaseStates,
                                       {41, "技能1", New<GangsterArrowStateSkill1>, Motion::ByFacing(41)}};
    return kStates;
  }
};
REGISTER(GangsterArrow)

// --- The same from the water: comes up to shoot, and dives when it hurts.

class GangsterPoolStateIntoPool : public StateSequent {
 public:
  void OnStart() override;
};

void GangsterPoolStateIntoPool::OnStart() {
  PATCHABLE(GangsterPoolStateIntoPool::OnStart);
  StateSequent::OnStart();
  roleCharacter->DisplayBottom(false);
}

class GangsterPoolStateInvisible : public StateSequent {
 public:
  void OnStart() override;
  void OnStop() override;
};

void GangsterPoolStateInvisible::OnStart() {
  PATCHABLE(GangsterPoolStateInvisible::OnStart);
  StateSequent::OnStart();
  roleCharacter->TriggerCollider(true);
}

void GangsterPoolStateInvisible::OnStop() {
  PATCHABLE(GangsterPoolStateInvisible::OnStop);
  StateSequent::OnStop();
  roleCharacter->TriggerCollider(false);
}

class GangsterPoolStateOutPool : public StateSequent {
 public:
  void OnStart() override;
};

void GangsterPoolStateOutPool::OnStart() {
  PATCHABLE(GangsterPoolStateOutPool::OnStart);
  StateSequent::OnStart();
  roleCharacter->DisplayBottom(true);
}

class GangsterPoolAIPolicy : public EnemyPacedAIPolicy {
 public:
  GangsterPoolAIPolicy() : EnemyPacedAIPolicy(EAIBehaviour::静止) { PATCHABLE_NEW(GangsterPoolAIPolicy); }
  void AIDecision(Character* nowTarget) override;
};

void GangsterPoolAIPolicy::AIDecision(Character* nowTarget) {
  PATCHABLE(GangsterPoolAIPolicy::AIDecision, nowTarget);
  if (enemy->beHarmCount > kDives) {
    enemy->beHarmCount = 0;
    return enemy->SetAI(EAIBehaviour::隐身);
  }
  if (enemy->aiState == EAIBehaviour::隐身) return;
  // A hit in stopped time ends its hiding, too, and leaves it without its shadow.
  const bool under = enemy->modelBottom && enemy->modelBottom->localScale() == Vec3();
  if (under) return enemy->SetSequentState(kSurfacing);
  attackInterval -= timeBar;
  const float distance = Distance(enemy->object().position(), nowTarget->object().position());
  if (distance <= attackRange) StrikeOr(meanwhile);
}

// Shoots only where it may, which is everywhere until a script says more.
class GangsterPoolAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override;
  Vec2 shootingAngleRange{0, 360};  // degrees, from and to
};
REACHABLE(GangsterPoolAICombat, shootingAngleRange)

class GangsterPoolAIInvisible : public AIInvisible {
 public:
  void OnStart() override;
  void MyUpdate() override;

 private:
  float invisibleTime = 0;
};
REACHABLE(GangsterPoolAIInvisible, invisibleTime)

ERoleState GangsterPoolAICombat::ChooseSkill() {
  PATCHABLE(GangsterPoolAICombat::ChooseSkill);
  const auto target = aiRole->GetTargetPos();
  if (!target) return ERoleState::None;
  const float angle = std::fmod(AngleOf((*target - aiRole->object().position()).XY()) + 360, 360.0f);
  const bool may = angle >= shootingAngleRange.x && angle <= shootingAngleRange.y;
  return may ? ERoleState::技能1 : ERoleState::None;
}

void GangsterPoolAIInvisible::OnStart() {
  PATCHABLE(GangsterPoolAIInvisible::OnStart);
  AIInvisible::OnStart();
  invisibleTime = Random(kHidesFrom, kHidesTo);
  if (aiRole->sequentState != kHidden) aiRole->SetSequentState(kDiving);
}

void GangsterPoolAIInvisible::MyUpdate() {
  PATCHABLE(GangsterPoolAIInvisible::MyUpdate);
  AIInvisible::MyUpdate();
  if (!aiRole->ATKTarget || timeCount <= invisibleTime) return;
  aiRole->SetSequentState(kSurfacing);
  aiRole->SetAI(EAIBehaviour::静止);
  if (auto* policy = dynamic_cast<EnemyAIPolicy*>(aiRole->aiPolicy.get())) policy->SetAttackInterval(0, true);
}

class GangsterPool : public Enemy {
 public:
  RECORD(GangsterPool)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<GangsterArrowStateSkill1>, Motion::ByFacing(41)},
        {101, "隐身", New<GangsterPoolStateInvisible>, Motion::Always(EMotion(311))},
        {102, "出水", New<GangsterPoolStateOutPool>, Motion::Always(EMotion(313))},
        {103, "入水", New<GangsterPoolStateIntoPool>, Motion::Always(EMotion(312)), {.next = kHidden}},
    };
    return kStates;
  }
  const BehaviourTable& Behaviours() const override {
    static const BehaviourTable kBehaviours{&Enemy::kBaseBehaviours,
                                            {{EAIBehaviour::战斗, New<GangsterPoolAICombat>},
                                             {EAIBehaviour::隐身, New<GangsterPoolAIInvisible>}}};
    return kBehaviours;
  }
  void OnAwake() override;
  void InitAI() override;
  void StartAI() override;
  bool IsFree() const override;  // it thinks under water
  void PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                  PhysicMoveType physicMoveType) override;  // never leaves its pool
  bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) override;
};
REGISTER(GangsterPool)

void GangsterPool::OnAwake() {
  PATCHABLE(GangsterPool::OnAwake);
  Enemy::OnAwake();
  setInitState = hasBeAttackedShake = false;
}

void GangsterPool::InitAI() {
  PATCHABLE(GangsterPool::InitAI);
  ThinkBy(std::make_unique<GangsterPoolAIPolicy>());
}

void GangsterPool::StartAI() {
  PATCHABLE(GangsterPool::StartAI);
  SetAI(EAIBehaviour::隐身);
}

bool GangsterPool::IsFree() const {
  PATCHABLE(GangsterPool::IsFree);
  return Enemy::IsFree() || sequentState == kHidden;
}

void GangsterPool::PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                              PhysicMoveType physicMoveType) {
  PATCHABLE(GangsterPool::PhysicMove, directionMove, moveDistance, roleBlock, physicMoveType);
}

bool GangsterPool::IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(GangsterPool::IntoHardStraight, hit);
  if (sequentState != kSurfacing && sequentState != kDiving) return Enemy::IntoHardStraight(hit);
  Log(sequentStateHandler->StateName() + "状态不进硬直");
  return false;
}

}  // namespace QV
