#include "models/cameras/camera_actions.h"

#include "engine/core/run.h"
#include "framework/geometry/qv_graphic.h"
#include "models/objects/ld_object.h"

namespace Lodra {

// --- ActionBase

ActionBase::ActionBase() { PATCHABLE_NEW(ActionBase); }

void ActionBase::CheckTrigger() {
  PATCHABLE(ActionBase::CheckTrigger);
  if (LocalTime >= PlayTriggerTime && !std::exchange(mTriggered, true)) BeginAction();
}

bool ActionBase::BeginAction() {
  PATCHABLE(ActionBase::BeginAction);
  return true;
}
bool ActionBase::HasMissing() {
  PATCHABLE(ActionBase::HasMissing);
  return false;
}
void ActionBase::ChangeHanger() { PATCHABLE(ActionBase::ChangeHanger); }
void ActionBase::GetRes(std::set<std::string>& setRes) { PATCHABLE(ActionBase::GetRes, &setRes); }
void ActionBase::GetResAsset(std::set<std::string>& setRes) { PATCHABLE(ActionBase::GetResAsset, &setRes); }
void ActionBase::OnDestroy() { PATCHABLE(ActionBase::OnDestroy); }

CameraShakeAction::CameraShakeAction() { PATCHABLE_NEW(CameraShakeAction); }

bool CameraShakeAction::BeginAction() {
  PATCHABLE(CameraShakeAction::BeginAction);
  return ActionBase::BeginAction();
}
void CameraShakeAction::OnDestroy() {
  PATCHABLE(CameraShakeAction::OnDestroy);
  ActionBase::OnDestroy();
}

// --- CameraAnimationAction

Ref<Object> CameraAnimationAction::RelativeP;
std::function<void(Object*)> CameraAnimationAction::HeroObj = OnSetSceneObj;
namespace {
const PerRun perRun(CameraAnimationAction::HeroObj);
}

CameraAnimationAction::CameraAnimationAction() { PATCHABLE_NEW(CameraAnimationAction); }

void CameraAnimationAction::PlayCamAnimation(const std::vector<std::string>& lstAni) {
  PATCHABLE_OVERLOAD(void(CameraAnimationAction::*)(const std::vector<std::string>&),
                     CameraAnimationAction::PlayCamAnimation, lstAni);
  for (const std::string& ani : lstAni) PlayCamAnimation(ani);
}
void CameraAnimationAction::PlayCamAnimation(const std::string& ani) {
  PATCHABLE_OVERLOAD(void(CameraAnimationAction::*)(const std::string&),
                     CameraAnimationAction::PlayCamAnimation, ani);
  mQueAnimation.push_back(ani);
}

bool CameraAnimationAction::CheckEndCamAni() const {
  PATCHABLE(CameraAnimationAction::CheckEndCamAni);
  return mCurCameraAni.empty();
}

void CameraAnimationAction::ApplyCamTrans(Vec3 pos, Vec3 dir) {
  PATCHABLE(CameraAnimationAction::ApplyCamTrans, pos, dir);
  if (!_mainCamTrans) return;
  _mainCamTrans->SetPosition(pos);
  _mainCamTrans->SetRotation(Quat::Look(dir, kWorldUp));
}

void CameraAnimationAction::SetDir(const Quat& rotation) {
  PATCHABLE(CameraAnimationAction::SetDir, rotation);
  _quaternion = rotation;
}
void CameraAnimationAction::SetPos(Vec3 pos) {
  PATCHABLE(CameraAnimationAction::SetPos, pos);
  Pos = pos;
}
Vec3 CameraAnimationAction::Dir() const {
  PATCHABLE(CameraAnimationAction::Dir);
  return _quaternion * kWorldForward;
}

float CameraAnimationAction::GetAngle() {
  PATCHABLE_STATIC(CameraAnimationAction::GetAngle);
  if (!RelativeP) return 0;
  return QV::QVGraphic::GetVectorAngle(RelativeP->forward(), kWorldForward);
}

void CameraAnimationAction::OnSetSceneObj(Object* obj) {
  PATCHABLE_STATIC(CameraAnimationAction::OnSetSceneObj, maybe(obj));
  RelativeP = obj;
}

bool CameraAnimationAction::BeginAction() {
  PATCHABLE(CameraAnimationAction::BeginAction);
  return true;
}
void CameraAnimationAction::OnDestroy() {
  PATCHABLE(CameraAnimationAction::OnDestroy);
  ActionBase::OnDestroy();
}
bool CameraAnimationAction::Reset() {
  PATCHABLE(CameraAnimationAction::Reset);
  return true;
}
void CameraAnimationAction::SetAnimName() { PATCHABLE(CameraAnimationAction::SetAnimName); }
void CameraAnimationAction::SetMainCam() { PATCHABLE(CameraAnimationAction::SetMainCam); }

}  // namespace Lodra
