// FuYe's commands to her puppet, and her shots in stopped time.
#pragma once

#include "player/partner/vod_eziz_combat.h"

namespace QV {

class FuYe;
struct FuYeKnifeInfo;

// Each clip says when the puppet is to act.
class FuYeStateCommand : public VodEzizStateCombat {
 protected:
  FuYe& Owner() const;
};

// May be started with a knife that was taken for it; else it takes one when the puppet throws.
class FuYeStateAttack : public FuYeStateCommand {
 public:
  std::shared_ptr<FuYeKnifeInfo> knifeInfo;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  bool HandleHit() override;
};

class FuYeStateDefend : public FuYeStateCommand {
 public:
  void OnStart() override;
  bool HandleHit() override;
};

// Knives fly to both sides by turns as long as the button is held; the stick moves her.
class FuYeStateStopTimeAttack : public FuYeStateCommand {
 public:
  float shootTime = 0, animationTime = 0;  // seconds
  float moveSpeed = 0;
  Ref<Object> circleEffect;
  float bulletOffsetAngle = 90;  // to the other side with every shot

  void OnStart() override;
  void OnMotion() override;
  void MyUpdate() override;
  void OnSkill() override;
  void OnStop() override;
  void Shooting();

 private:
  void Steer();
};

// The circle around her then.
class FuYeNeed : public Component {
 public:
  bool isKeydown = false;  // it turns
  Vec3 axis{0, 0, 1};
  RECORD(FuYeNeed, isKeydown, axis)

  float angle = 0;  // degrees
  void Shoot();
  void OnUpdate() override;
};

}  // namespace QV
