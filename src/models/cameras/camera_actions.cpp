/*
 * Holds the timed actions for cameras. CheckTrigger starts an action through BeginAction once its
 * time has come, and the base versions of the other hooks do nothing, so that an action overrides
 * just what it needs. CameraAnimationAction adds a list of clip names, a pose for the camera and
 * one static reference object that all its instances share.
 */
#include "models/cameras/camera_actions.h"

#include "engine/core/run.h"
#include "framework/geometry/qv_graphic.h"
#include "models/objects/ld_object.h"

namespace Lodra {

// --- ActionBase

ActionBase::ActionBase() {}

void ActionBase::CheckTrigger() {
  // The time must be tested first, since the exchange sets the flag. With PlayTriggerTime 2, a
  // call at 1.5 leaves the flag alone, one at 2 begins the action, and one at 2.5 finds the flag
  // set.
  if (LocalTime >= PlayTriggerTime && !std::exchange(mTriggered, true)) BeginAction();
}

bool ActionBase::BeginAction() { return true; }
bool ActionBase::HasMissing() { return false; }
void ActionBase::ChangeHanger() {}
void ActionBase::GetRes(std::set<std::string>& setRes) {}
void ActionBase::GetResAsset(std::set<std::string>& setRes) {}
void ActionBase::OnDestroy() {}

CameraShakeAction::CameraShakeAction() {}

bool CameraShakeAction::BeginAction() { return ActionBase::BeginAction(); }
void CameraShakeAction::OnDestroy() { ActionBase::OnDestroy(); }

// --- CameraAnimationAction

Ref<Object> CameraAnimationAction::RelativeP;
std::function<void(Object*)> CameraAnimationAction::HeroObj = OnSetSceneObj;
namespace {
// Must stay below HeroObj: statics in one file are initialized in the order in which they stand.
const PerRun perRun(CameraAnimationAction::HeroObj);
}

CameraAnimationAction::CameraAnimationAction() {}

void CameraAnimationAction::PlayCamAnimation(const std::vector<std::string>& lstAni) {
  for (const std::string& ani : lstAni) PlayCamAnimation(ani);
}
void CameraAnimationAction::PlayCamAnimation(const std::string& ani) { mQueAnimation.push_back(ani); }

bool CameraAnimationAction::CheckEndCamAni() const { return mCurCameraAni.empty(); }

void CameraAnimationAction::ApplyCamTrans(Vec3 pos, Vec3 dir) {
  if (!_mainCamTrans) return;
  _mainCamTrans->SetPosition(pos);
  _mainCamTrans->SetRotation(Quat::Look(dir, kWorldUp));
}

// Takes a rotation, not a vector; Dir turns the world's forward axis by it.
void CameraAnimationAction::SetDir(const Quat& rotation) { _quaternion = rotation; }
void CameraAnimationAction::SetPos(Vec3 pos) { Pos = pos; }
Vec3 CameraAnimationAction::Dir() const { return _quaternion * kWorldForward; }

float CameraAnimationAction::GetAngle() {
  // Without a reference object the result is 0, the same as for one that faces the world's forward
  // axis.
  if (!RelativeP) return 0;
  return QV::QVGraphic::GetVectorAngle(RelativeP->forward(), kWorldForward);
}

void CameraAnimationAction::OnSetSceneObj(Object* obj) { RelativeP = obj; }

bool CameraAnimationAction::BeginAction() { return true; }
void CameraAnimationAction::OnDestroy() { ActionBase::OnDestroy(); }
bool CameraAnimationAction::Reset() { return true; }
void CameraAnimationAction::SetAnimName() {}
void CameraAnimationAction::SetMainCam() {}

}  // namespace Lodra
