// FuYe's commands to her puppet, and her shots during time stop.
#include "actors/states/moving_states.h"
#include "data/enums/bearing.h"
#include "data/enums/head_words.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/fuye.h"
#include "player/partner/fuye_knife.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr float kKnifeOffset = 0.2f;  // units between her middle and the starting point of a knife
constexpr float kCircleOffset = 0.4f;

}  // namespace

// Base of her commands; the hit of the clip lets the puppet act.
class FuYeStateCommand : public VodEzizStateCombat {
 protected:
  FuYe& Owner() const { return static_cast<FuYe&>(*roleCharacter); }
};

// Start data: the knife to throw; without one, it takes a free knife when the puppet throws.
class FuYeStateAttack : public FuYeStateCommand {
 public:
  std::shared_ptr<FuYeKnifeInfo> knifeInfo;

  void OnStart() override {
    if (!StoppedTime::IsOn()) FaceAttackTarget();
    FuYeStateCommand::OnStart();
    knifeInfo = nullptr;
  }

  void OnParam(const StartData& data) override { Take(data, 0, knifeInfo); }

  bool HandleHit() override {
    FuYe& fuYe = Owner();
    if (!knifeInfo) knifeInfo = fuYe.GetKnife();
    if (!fuYe.FuYeKnife || !knifeInfo) return false;
    if (!fuYe.ATKTarget)
      attackAngle = fuYe.GetDefaultAngle();
    else if (dynamic_cast<RoleCharacter*>(fuYe.ATKTarget.get()))
      attackAngle =
          QVGraphic::LineToStartXAngle(fuYe.FuYeKnife->object().position(), HandsOf(*fuYe.ATKTarget));
    fuYe.FuYeKnife->SetSequentState(kKnifeAttack, {attackAngle, attackData, knifeInfo, true});
    return false;  // the knife hits
  }
};

class FuYeStateDefend : public FuYeStateCommand {
 public:
  void OnStart() override {
    if (!StoppedTime::IsOn()) roleCharacter->FaceToRole(PlayerService::Instance()->Hero.get());
    FuYeStateCommand::OnStart();
  }

  bool HandleHit() override {
    if (const auto& puppet = Owner().FuYeKnife) puppet->SetSequentState(kKnifeGuard, {attackData});
    return false;
  }
};

// The circle around her while she shoots during time stop.
class FuYeNeed : public Component {
 public:
  bool isKeydown = false;  // the circle turns
  Vec3 axis{0, 0, 1};
  RECORD(FuYeNeed, isKeydown, axis)

  float angle = 0;  // degrees

  void Shoot() {
    const Object* flash = object().Find("shoot");
    if (flash) World::Get().Destroy(World::Get().Clone(*flash, flash->parent(), true), 1);
  }

  void OnUpdate() override {
    if (!isKeydown) return;
    constexpr float kFlat = 20, kSteep = 90;
    const float share = std::fmod(angle, 90.0f) / 90;
    const bool rising = static_cast<int>(std::fmod(std::abs(angle), 360.0f) / 90) % 2 == 0;
    const float tilt = rising ? Lerp(kFlat, kSteep, share) : Lerp(kSteep, kFlat, share);
    if (Object* disc = object().Find("angleX90")) disc->SetLocalRotation(Quat::Euler(axis * angle));
    if (Object* ring = object().Find("angle")) ring->SetLocalRotation(Quat::Euler(0, 90 - tilt, 0));
  }
};

// Throws knives to both sides in turn while the button is held; the stick moves her.
class FuYeStateStopTimeAttack : public FuYeStateCommand {
 public:
  float shootTime = 0, animationTime = 0;  // seconds
  float moveSpeed = 0;
  Ref<Object> circleEffect;
  float bulletOffsetAngle = 90;  // degrees; changes sign with every shot

  void OnStart() override {
    FuYeStateCommand::OnStart();
    shootTime = animationTime = 0;
    moveSpeed = static_cast<float>(vodEziz->info->attr.MoveSpeedBase);
    attackAngle = vodEziz->GetDefaultAngle();
    if (const auto& puppet = Owner().FuYeKnife) puppet->object().SetActive(false);
  }

  void OnMotion() override {
    FuYeStateCommand::OnMotion();
    constexpr float kCircleAngles[] = {0, 90, 135, 180, 225, 270, 315, 0, 45};  // by direction
    const EDirection facing = vodEziz->currentDirection;
    const float side = facing == EDirection::向左 ? -1 : facing == EDirection::向右 ? 1 : 0;
    if (!circleEffect) circleEffect = GoCacheService::Instance()->GetFuYeTimeStop();
    if (!circleEffect) return;
    if (auto* circle = circleEffect->Get<FuYeNeed>()) circle->angle = OfFacing(facing, kCircleAngles);
    ShowOn(circleEffect.get(), vodEziz->modelParent.get(), {kCircleOffset * side, 0, 0});
  }

  void MyUpdate() override {
    FuYeStateCommand::MyUpdate();
    if (enableCombat || vodEziz->sequentStateHandler != this) return;
    animationTime += kFixedStep;
    if (animationTime <= (attackData ? attackData->attackAnimation : 0)) return;
    if (backTime == 0) return Idle();  // the button was only tapped
    EnableCombat(true);
    Shooting();
    ResetBackTime();
  }

  void OnSkill() override {
    FuYeStateCommand::OnSkill();
    if (CountBack()) return Idle();
    shootTime += kFixedStep;
    if (attackData && shootTime > attackData->cooldownDuration) {
      shootTime = 0;
      Shooting();
    }
    Steer();
  }

  void OnStop() override {
    FuYeStateCommand::OnStop();
    PutAway(circleEffect);
    if (const auto& puppet = Owner().FuYeKnife) puppet->object().SetActive(true);
  }

  void Shooting() {
    const float side = std::exchange(bulletOffsetAngle, -bulletOffsetAngle);
    const Vec3 from = HandsOf(*vodEziz) + Vec3(Direction(attackAngle - side) * kKnifeOffset);
    Object& body = vodEziz->Middle();
    ShowOn(GoCacheService::Instance()->GetFuYeAttackShooting(), &body, from - body.position(),
           attackAngle - 90);
    const auto knife = std::make_shared<FuYeKnifeInfo>();
    knife->knifeType = EFuYeKnifeType::伤害型;
    FuYeKnifeArrow::Throw(from, attackAngle, Owner(), attackData, knife, false);
  }

 private:
  void Steer() {
    const auto angle = StateMoving::SteeredAngle();
    if (!angle) return;
    const Vec3 next = vodEziz->object().position() + Vec3(Direction(*angle) * moveSpeed * kFixedStep);
    const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
    if (!camera || camera->IsInView(next)) vodEziz->object().SetPosition(next);
  }
};

const StateTable& FuYe::States() const {
  static const StateTable kStates = {
      VodEziz::kBaseStates,
      {231, "指令守护", New<FuYeStateDefend>, Motion::ByFacing(45), {.word = EHeadWord::滋啦}},
      {232, "指令进攻", New<FuYeStateAttack>, Motion::ByFacing(46), {.word = EHeadWord::嗖}},
      {233, "时停射击", New<FuYeStateStopTimeAttack>, Motion::ByFacing(1)},
      {EAIBehaviour::战斗, New<FuYeAICombat>},
      {New<FuYeAIPolicy>},
  };
  return kStates;
}

}  // namespace QV
