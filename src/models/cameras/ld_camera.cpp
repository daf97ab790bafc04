#include "models/cameras/ld_camera.h"

#include "engine/core/world.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

REGISTER(CameraShakeParam)

// --- Components

LDCamera* CameraComponent::GetCamera() const {
  PATCHABLE(CameraComponent::GetCamera);
  return dynamic_cast<LDCamera*>(Owner);
}
void CameraComponent::EnterScene() { PATCHABLE(CameraComponent::EnterScene); }
void CameraComponent::LeaveScene() { PATCHABLE(CameraComponent::LeaveScene); }

void CameraSmoothComponent::OnDestroy() { PATCHABLE(CameraSmoothComponent::OnDestroy); }
void CameraSmoothComponent::OnDisabled() { PATCHABLE(CameraSmoothComponent::OnDisabled); }

void CameraSmoothComponent::Tick(std::uint32_t deltime) {
  PATCHABLE(CameraSmoothComponent::Tick, deltime);
  constexpr float kShareASecond = 10;
  const LDCamera* owner = GetCamera();
  if (!owner || !owner->GetCamera() || !owner->CameraMain()) return;
  Object& camera = owner->GetCamera()->object();
  const Object& root = *owner->CameraMain();
  const float k = FrameTime() * kShareASecond;
  camera.SetPosition(Lerp(camera.position(), root.position(), k));
  camera.SetRotation(Lerp(camera.rotation(), root.rotation(), k));
}

void CameraShakeComponent::OnDestroy() { PATCHABLE(CameraShakeComponent::OnDestroy); }
void CameraShakeComponent::OnDisabled() { PATCHABLE(CameraShakeComponent::OnDisabled); }
void CameraShakeComponent::Tick(std::uint32_t deltime) { PATCHABLE(CameraShakeComponent::Tick, deltime); }
void CameraShakeComponent::BeginShake(const CameraShakeParam& param) {
  PATCHABLE(CameraShakeComponent::BeginShake, param);
  SetEnable(true);
}

// --- LDCamera

LDCamera::LDCamera() {
  CreateMainCamera();
  PATCHABLE_NEW(LDCamera);
}

LDCamera::~LDCamera() {
  for (const Ref<Object>& made : {mMainObj, mEntityRelativeObj})
    if (made) engine::Destroy(made.get());
}

void LDCamera::CreateMainCamera() {
  PATCHABLE(LDCamera::CreateMainCamera);
  if (!mMainObj) {
    mMainObj = NewObject("MainCamera");
    mMainObj->KeepAcrossScenes();
  }
  Object* object = NewObject("camera", mMainObj.get());
  object->tag = "MainCamera";
  mCamera = object->Add<engine::Camera>();
  mCamera->depth = -1;
  mCamera->orthographic = false;
  mCamera->near = 0.1f;
  mCamera->far = 5000;
  mCamera->fieldOfView = 50;
  ResetCamLayers();
  mCamera->background = {0, 0, 0, 0};
  SetCullingDistance();
  CamCtrlMgr::SetCollisionPara();
}

engine::Camera* LDCamera::GetCamera() const {
  PATCHABLE(LDCamera::GetCamera);
  return mCamera.get();
}

void LDCamera::SetCamera(engine::Camera* value) {
  PATCHABLE(LDCamera::SetCamera, maybe(value));
  if (mCamera && mCamera != value) engine::Destroy(&mCamera->object());
  mCamera = value;
  if (!value || !mMainObj) return;
  Object& object = value->object();
  const Vec3 position = object.position();
  const Quat rotation = object.rotation();
  mMainObj->SetPosition(position);
  mMainObj->SetRotation(rotation);
  object.SetParent(mMainObj.get());
  object.SetPosition(position);
  object.SetRotation(rotation);
  CamCtrlMgr::SetCollisionPara();
}

Object* LDCamera::CameraMain() const {
  PATCHABLE(LDCamera::CameraMain);
  return mMainObj.get();
}

Vec3 LDCamera::MainPosition() const {
  PATCHABLE(LDCamera::MainPosition);
  return mMainObj ? mMainObj->position() : Vec3();
}
void LDCamera::SetMainPosition(Vec3 pos) {
  PATCHABLE(LDCamera::SetMainPosition, pos);
  if (mMainObj) mMainObj->SetPosition(pos);
}
Vec3 LDCamera::Position() const {
  PATCHABLE(LDCamera::Position);
  return mCamera ? mCamera->object().position() : Vec3();
}
void LDCamera::SetPosition(Vec3 pos) {
  PATCHABLE(LDCamera::SetPosition, pos);
  if (mCamera) mCamera->object().SetPosition(pos);
}

#define OF_LENS(Name, SetName, member)    \
  float LDCamera::Name() const {          \
    PATCHABLE(LDCamera::Name);            \
    return mCamera ? mCamera->member : 0; \
  }                                       \
  void LDCamera::SetName(float value) {   \
    PATCHABLE(LDCamera::SetName, value);  \
    if (mCamera) mCamera->member = value; \
  }
OF_LENS(Near, SetNear, near)
OF_LENS(Far, SetFar, far)
OF_LENS(Fov, SetFov, fieldOfView)

void LDCamera::Enabled(bool isEnable) {
  PATCHABLE(LDCamera::Enabled, isEnable);
  if (mCamera) mCamera->SetEnabled(isEnable);
}

void LDCamera::LookAt(Vec3 pos, Vec3 up) {
  PATCHABLE(LDCamera::LookAt, pos, up);
  if (mCamera) mCamera->object().SetRotation(Quat::Look(pos - Position(), up));
}

// --- What it sees

Vec3 LDCamera::WorldToViewportPoint(Vec3 point) const {
  PATCHABLE(LDCamera::WorldToViewportPoint, point);
  return mCamera ? mCamera->WorldToViewport(point) : Vec3();
}

int LDCamera::ClipWorldPos(Vec3 pos) const {
  PATCHABLE(LDCamera::ClipWorldPos, pos);
  const Vec3 seen = WorldToViewportPoint(pos);
  int clip = CLIP_NONE;
  if (seen.x < 0) clip |= CLIP_LEFT;
  if (seen.x > 1) clip |= CLIP_RIGHT;
  if (seen.y < 0) clip |= CLIP_BOTTOM;
  if (seen.y > 1) clip |= CLIP_TOP;
  if (seen.z < Near()) clip |= CLIP_NEAR;
  if (seen.z > Far()) clip |= CLIP_FAR;
  return clip;
}

bool LDCamera::IsPosVisible(Vec3 pos) const {
  PATCHABLE(LDCamera::IsPosVisible, pos);
  return ClipWorldPos(pos) == CLIP_NONE;
}

bool LDCamera::IsPosZVisible(Vec3 pos) const {
  PATCHABLE(LDCamera::IsPosZVisible, pos);
  const float height = WorldToViewportPoint(pos).y;
  return height > 0 && height < 1;
}

// --- What it carries

Object* LDCamera::GetEntityRelativeObj() {
  PATCHABLE(LDCamera::GetEntityRelativeObj);
  if (!mEntityRelativeObj) {
    mEntityRelativeObj = NewObject("cam_anim_relative_obj");
    mEntityRelativeObj->KeepAcrossScenes();
  }
  return mEntityRelativeObj.get();
}

void LDCamera::createSmoothComponent() {
  PATCHABLE(LDCamera::createSmoothComponent);
  Add<CameraSmoothComponent>(*this);
}

CameraShakeComponent* LDCamera::ShakeComp() const {
  PATCHABLE(LDCamera::ShakeComp);
  return GetComponent<CameraShakeComponent>();
}

void LDCamera::CameraShake(std::uint32_t time, Vec3 oneside, Vec3 weakvalue, bool loop, bool bshake) {
  PATCHABLE(LDCamera::CameraShake, time, oneside, weakvalue, loop, bshake);
  auto* shake = Add<CameraShakeComponent>(*this);
  if (!bshake) return shake->SetEnable(false);
  shake->BeginShake({time, oneside, weakvalue, loop});
}

// --- Its end

void LDCamera::Leave() {
  PATCHABLE(LDCamera::Leave);
  if (mCamera) mCamera->layers = 0;
  OnDestroy();
}

void LDCamera::OnDestroy() {
  PATCHABLE(LDCamera::OnDestroy);
  ComponentOperation::OnDestroy();
  Destroy();
}

void LDCamera::Destroy() {
  PATCHABLE(LDCamera::Destroy);
  if (mMainObj) engine::Destroy(mMainObj.get());
  if (mEntityRelativeObj) engine::Destroy(mEntityRelativeObj.get());
}

void LDCamera::OnLeaveScene() { PATCHABLE(LDCamera::OnLeaveScene); }
void LDCamera::ResetCamLayers() { PATCHABLE(LDCamera::ResetCamLayers); }
void LDCamera::SetCullingDistance() { PATCHABLE(LDCamera::SetCullingDistance); }
void LDCamera::OnlyLookTerAndBlds() { PATCHABLE(LDCamera::OnlyLookTerAndBlds); }

}  // namespace Lodra
