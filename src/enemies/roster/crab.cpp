// The hermit crab of the beach: dodges whatever it can, strikes and dashes at who is near, and throws its pincer at who
// is not. The story knows of its death.
#include "actors/camp_attack.h"
#include "data/config/qv_config.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "engine/core/reachable.h"
#include "fx/go_cache_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {
constexpr float kBeforeTarget = 1.5f, kBesideTarget = 0.8f, kAside = 0.2f;
constexpr float kPincerSize = 0.4f;
}  // namespace

// To where its target stood when it began.
class CrabStateDash : public EnemyStateDash {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    dashPos = Goal();
  }

  // Its clip says for how long.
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
  Vec3 Goal() const override { return ShortOfTarget(kBeforeTarget); }
};

// A little past its target, where the pincer reaches.
class CrabStateDashPlier : public CrabStateDash {
  Vec3 Goal() const override {
    const Vec3 target = TargetPlace();
    const Vec2 back = (roleCharacter->object().position() - target).XY();
    const float side = back.x <= 0 ? kAside : -kAside;
    return ShortOfTarget(kBesideTarget) + Vec3(Direction(AngleOf(back) + 45) * side);
  }
};

// Stopped time does not hold it.
class CrabPlier : public AutoDestroyProp {
 public:
  RECORD(CrabPlier)

  void Shooting(float trackAngle, const EnemySkill& row) {
    const Vec2 course = Direction(trackAngle);
    atk = row.harm;
    beAttackedMove = row.beAttackedMove;
    liveTime = row.stayTime;
    object().SetLocalRotation(Quat::AboutZ(trackAngle));
    const float upright = course.x >= 0 ? -kPincerSize : kPincerSize;  // its upper side stays up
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

// In its shell until that is whole again. Only the story asks for it.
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
        {46, "闪避", New<CrabStateDodge>, Motion::ByAttackAngle(45)},
        {201, "攻击", New<EnemyStateSkill>, Motion::ByAttackAngle(41), {.near = 50}},
        {202, "冲刺攻击", New<CrabStateDashAttack>, Motion::ByAttackAngle(42), {.near = 15, .far = 30}},
        {203,
         "火箭飞拳",
         New<CrabStateFeiQuan>,
         Motion::ByAttackAngle(43),
         {.hitSound = 137, .near = 5, .far = 30}},
        {204, "冲刺钳击", New<CrabStateDashPlier>, Motion::ByAttackAngle(44), {.near = 30, .far = 40}},
        {205, "缩壳", New<CrabStateNextPeriod>},
        {New<EnemyRestlessAIPolicy>},
    };
    return kStates;
  }

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
    const bool iceHoldsIt = sequentState == ERoleState::冰冻;
    if (iceHoldsIt || CheckAttackCD(ERoleState::闪避)) return Enemy::BeATK(hit);
    SetSequentState(ERoleState::闪避);
  }

  void Die(int attackerId) override {
    Enemy::Die(attackerId);
    if (sceneProxy && sceneProxy->saveData) sceneProxy->saveData->openData.openFightingBeach = false;
  }
};

}  // namespace QV
