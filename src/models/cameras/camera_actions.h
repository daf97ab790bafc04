// Actions that begin when LocalTime reaches PlayTriggerTime. Their owner advances LocalTime.
#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/types/lent.h"
#include "framework/names.h"

namespace Lodra {

class ActionBase : public Lent {
 public:
  ActionBase();
  ActionBase(const ActionBase&) = delete;
  virtual ~ActionBase() = default;

  float LocalTime = 0, PlayTriggerTime = 0;
  void CheckTrigger();  // starts the action once its time has come

  // --- Hooks; here they do nothing, or return the value behind them
  virtual bool BeginAction();  // true
  virtual void ChangeHanger();
  virtual void GetRes(std::set<std::string>& setRes);
  virtual void GetResAsset(std::set<std::string>& setRes);
  virtual bool HasMissing();  // false
  virtual void OnDestroy();

 private:
  bool mTriggered = false;
};

class CameraShakeAction : public ActionBase {
 public:
  CameraShakeAction();
  bool BeginAction() override;
  void OnDestroy() override;
};

// Stores the names of clips and a position for the camera, but does not play the clips.
class CameraAnimationAction : public ActionBase {
 public:
  CameraAnimationAction();
  Vec3 Pos;
  Ref<Object> RelativeObj;
  bool RotWithM = false;
  static std::function<void(Object*)> HeroObj;  // sets the hero's object

  void PlayCamAnimation(const std::vector<std::string>& lstAni);
  void PlayCamAnimation(const std::string& ani);
  bool CheckEndCamAni() const;
  void ApplyCamTrans(Vec3 pos, Vec3 dir);
  virtual void SetDir(const Quat& rotation);
  virtual void SetPos(Vec3 pos);
  Vec3 Dir() const;
  static float GetAngle();  // between the hero's direction and the world's forward
  static void OnSetSceneObj(Object* obj);

  bool BeginAction() override;
  void OnDestroy() override;
  bool Reset();
  void SetAnimName();
  void SetMainCam();

 private:
  Ref<Object> _mainCamTrans;
  Quat _quaternion{0, 0, 0, 0};
  std::string mCurCameraAni;
  std::deque<std::string> mQueAnimation;
  static Ref<Object> RelativeP;
};

}  // namespace Lodra
