// The hermit crab of the beach: dodges hits, strikes and dashes at near targets, and throws its pincer at distant
// ones. Its death is stored for the story.
#include "actors/camp_attack.h"
#include "data/config/qv_config.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "fx/go_cache_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {
constexpr float kDashGap = 1.5f, kPincerGap = 0.8f, kPincerOffset = 0.2f;
constexpr float kPincerSize = 0.4f;
}  // namespace

// Dashes to the place that the target had at the start.
class CrabStateDash : public EnemyStateDash {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    dashPos = Goal();
  }

  // The clip tells the number of frames.
  void EnableDash(int frame) override {
    EnemyStateSkill::EnableDash(frame);
    if (frame > 0) DashTo(dashPos, {.seconds = frame / QVConfig::FrameRate, .halts = true});
  }

 protected:
  virtual Vec3 Goal() const = 0;

 private:
  Vec3 dashPos;
};

class CrabStateDashAttack : public CrabStateDash {
  Vec3 Goal() const override { return ShortOfTarget(kDashGap); }
};

// Stops where the pincer reaches the target.
class CrabStateDashPlier : public CrabStateDash {
  Vec3 Goal() const override {
    const Vec3 target = TargetPlace();
    const Vec2 back = (roleCharacter->object().position() - target).XY();
    const float side = back.x <= 0 ? kPincerOffset : -kPincerOffset;
    return ShortOfTarget(kPincerGap) + Vec3(Direction(AngleOf(back) + 45) * side);
  }
};

// The thrown pincer. It also flies during time stop.
class CrabPlier : public AutoDestroyProp {
 public:
  RECORD(CrabPlier)

  void Shooting(float trackAngle, const EnemySkill& row) {
    const Vec2 course = Direction(trackAngle);
    atk = row.harm;
    beAttackedMove = row.beAttackedMove;
    liveTime = row.stayTime;
    object().SetLocalRotation(Quat::AboutZ(trackAngle));
    // Mirrored, so that its upper side stays up.
    const float upright = course.x >= 0 ? -kPincerSize : kPincerSize;
    object().SetLocalScale({kPincerSize, upright, kPincerSize});
    if (auto* body = object().Get<Body>()) body->velocity = course * row.propSpeed;
  }

  void TimeStopOn() override { timeCount += FrameTime(); }
};

class CrabStateFeiQuan : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    const Vec3 from = PartPlace("发射");
    const Character* target = roleCharacter->ATKTarget.get();
    const float angle =
        target && target->modelParent ? AngleOf((target->modelParent->position() - from).XY()) : attackAngle;
    Object* made = ShowAt(GoCacheService::Instance()->GetCrabPlier(), from);
    if (auto* pincer = made ? made->Get<CrabPlier>() : nullptr) pincer->Shooting(angle, *skill);
    Sound();
    return false;
  }
};

class CrabStateDodge : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    Dodge(roleCharacter->GetDefaultAngle() + (Random(0, 2) ? 90 : -90), {.idleAfter = true, .halts = true});
  }
};

// Hides in its shell and recovers. Only events and scripts start this state.
class CrabStateNextPeriod : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    roleCharacter->EnableCollider(false);
  }

  void MyUpdate() override {
    EnemyStateSkill::MyUpdate();
    if (timeCount > skill->attackDuration) Idle();
  }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    Recover();
    roleCharacter->EnableCollider(true);
  }
};

class Crab : public Enemy {
 public:
  RECORD(Crab)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {46, "闪避", New<CrabStateDodge>, Motion::ByAttackAngle(45), {.sound = 107}},
        {201, "攻击", New<EnemyStateSkill>, Motion::ByAttackAngle(41), {.sound = kWindUp, .near = 50}},
        {202,
         "冲刺攻击",
         New<CrabStateDashAttack>,
         Motion::ByAttackAngle(42),
         {.sound = kWindUp, .near = 15, .far = 30}},
        {203,
         "火箭飞拳",
         New<CrabStateFeiQuan>,
         Motion::ByAttackAngle(43),
         {.hitSound = 137, .near = 5, .far = 30}},
        {204,
         "冲刺钳击",
         New<CrabStateDashPlier>,
         Motion::ByAttackAngle(44),
         {.sound = kWindUp, .near = 30, .far = 40}},
        {205, "缩壳", New<CrabStateNextPeriod>},
        {New<EnemyRestlessAIPolicy>},
    };
    return kStates;
  }

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
    // It can't dodge while it is frozen, stunned or reeling, nor while stopped time holds up its last dodge.
    const bool canDodge = !CheckAttackCD(ERoleState::闪避) && !ForbiddenStateChange(ERoleState::闪避);
    if (!canDodge) return Enemy::BeATK(hit);
    SetSequentState(ERoleState::闪避);
  }

  void Die(int attackerId) override {
    Enemy::Die(attackerId);
    if (SaveData* save = SceneProxy::CurrentSave()) save->openData.openFightingBeach = false;
  }
};

}  // namespace QV
