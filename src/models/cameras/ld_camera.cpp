/*
 * Builds a rig of two objects, a root and the engine's camera below it, and answers questions
 * about the view. Where a smoothing component was added, its tick draws the camera towards the
 * root. Getters and setters pass through to the camera or the root; when that is null, they return
 * zero or do nothing, so callers need no check of their own.
 */
#include "models/cameras/ld_camera.h"

#include "engine/core/world.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

// --- Components

LDCamera* CameraComponent::GetCamera() const { return dynamic_cast<LDCamera*>(Owner); }
void CameraComponent::EnterScene() {}
void CameraComponent::LeaveScene() {}

void CameraSmoothComponent::OnDestroy() {}
void CameraSmoothComponent::OnDisabled() {}

void CameraSmoothComponent::Tick(std::uint32_t deltime) {
  constexpr float kSharePerSecond = 10;
  const LDCamera* owner = GetCamera();
  if (!owner || !owner->GetCamera() || !owner->CameraMain()) return;
  Object& camera = owner->GetCamera()->object();
  const Object& root = *owner->CameraMain();
  // At a frame of 0.02 s this is 0.2, so a fifth of the remaining gap closes and the camera slows
  // down as it nears the root.
  const float k = FrameTime() * kSharePerSecond;
  camera.SetPosition(Lerp(camera.position(), root.position(), k));
  camera.SetRotation(Lerp(camera.rotation(), root.rotation(), k));
}

void CameraShakeComponent::OnDestroy() {}
void CameraShakeComponent::OnDisabled() {}
void CameraShakeComponent::Tick(std::uint32_t deltime) {}
void CameraShakeComponent::BeginShake(const CameraShakeParam& param) { SetEnable(true); }

// --- LDCamera

LDCamera::LDCamera() { CreateMainCamera(); }

LDCamera::~LDCamera() {
  for (const Ref<Object>& made : {mMainObj, mEntityRelativeObj})
    if (made) engine::Destroy(made.get());
}

void LDCamera::CreateMainCamera() {
  // A root that exists is reused, so another call puts a new camera into mCamera but leaves the
  // root where it is.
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

engine::Camera* LDCamera::GetCamera() const { return mCamera.get(); }

void LDCamera::SetCamera(engine::Camera* value) {
  // The whole object goes, not just its camera. Setting the same camera again must not destroy it.
  if (mCamera && mCamera != value) engine::Destroy(&mCamera->object());
  mCamera = value;
  if (!value || !mMainObj) return;
  Object& object = value->object();
  // Read before the root moves and the parent changes, as both can shift the object. Root and
  // camera then get the same pose, so smoothing has no gap to close.
  const Vec3 position = object.position();
  const Quat rotation = object.rotation();
  mMainObj->SetPosition(position);
  mMainObj->SetRotation(rotation);
  object.SetParent(mMainObj.get());
  object.SetPosition(position);
  object.SetRotation(rotation);
  CamCtrlMgr::SetCollisionPara();
}

Object* LDCamera::CameraMain() const { return mMainObj.get(); }

Vec3 LDCamera::MainPosition() const { return mMainObj ? mMainObj->position() : Vec3(); }
void LDCamera::SetMainPosition(Vec3 pos) {
  if (mMainObj) mMainObj->SetPosition(pos);
}
Vec3 LDCamera::Position() const { return mCamera ? mCamera->object().position() : Vec3(); }
void LDCamera::SetPosition(Vec3 pos) {
  if (mCamera) mCamera->object().SetPosition(pos);
}

float LDCamera::Near() const { return mCamera ? mCamera->near : 0; }
void LDCamera::SetNear(float value) {
  if (mCamera) mCamera->near = value;
}
float LDCamera::Far() const { return mCamera ? mCamera->far : 0; }
void LDCamera::SetFar(float value) {
  if (mCamera) mCamera->far = value;
}
float LDCamera::Fov() const { return mCamera ? mCamera->fieldOfView : 0; }
void LDCamera::SetFov(float value) {
  if (mCamera) mCamera->fieldOfView = value;
}

void LDCamera::Enabled(bool isEnable) {
  if (mCamera) mCamera->SetEnabled(isEnable);
}

void LDCamera::LookAt(Vec3 pos, Vec3 up) {
  // Aims from the camera's own position, not the root's. A smoothing component would turn it back
  // towards the root's rotation.
  if (mCamera) mCamera->object().SetRotation(Quat::Look(pos - Position(), up));
}

// --- View

Vec3 LDCamera::WorldToViewportPoint(Vec3 point) const {
  return mCamera ? mCamera->WorldToViewport(point) : Vec3();
}

// The view spans 0 to 1 on both axes, and the edges count as inside. A point seen at (-0.2, 1.5,
// 10), with near 0.1 and far 5000, gives CLIP_LEFT | CLIP_TOP = 5.
int LDCamera::ClipWorldPos(Vec3 pos) const {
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

bool LDCamera::IsPosVisible(Vec3 pos) const { return ClipWorldPos(pos) == CLIP_NONE; }

// Tests the height alone, so a point beside the view can pass. The edges count as outside here,
// and without a camera the height is 0 and the answer false.
bool LDCamera::IsPosZVisible(Vec3 pos) const {
  const float height = WorldToViewportPoint(pos).y;
  return height > 0 && height < 1;
}

// --- Attached objects

Object* LDCamera::GetEntityRelativeObj() {
  if (!mEntityRelativeObj) {
    mEntityRelativeObj = NewObject("cam_anim_relative_obj");
    mEntityRelativeObj->KeepAcrossScenes();
  }
  return mEntityRelativeObj.get();
}

void LDCamera::createSmoothComponent() { Add<CameraSmoothComponent>(*this); }

CameraShakeComponent* LDCamera::ShakeComp() const { return GetComponent<CameraShakeComponent>(); }

void LDCamera::CameraShake(std::uint32_t time, Vec3 oneside, Vec3 weakvalue, bool loop, bool bshake) {
  auto* shake = Add<CameraShakeComponent>(*this);
  if (!bshake) return shake->SetEnable(false);
  shake->BeginShake({time, oneside, weakvalue, loop});
}

// --- Destruction

void LDCamera::Leave() {
  // With no layer left the camera draws nothing from here on, even before its object is gone.
  if (mCamera) mCamera->layers = 0;
  OnDestroy();
}

void LDCamera::OnDestroy() {
  ComponentOperation::OnDestroy();
  Destroy();
}

void LDCamera::Destroy() {
  // The camera has no call of its own, because its object hangs below the root.
  if (mMainObj) engine::Destroy(mMainObj.get());
  if (mEntityRelativeObj) engine::Destroy(mEntityRelativeObj.get());
}

void LDCamera::OnLeaveScene() {}
void LDCamera::ResetCamLayers() {}
void LDCamera::SetCullingDistance() {}
void LDCamera::OnlyLookTerAndBlds() {}

}  // namespace Lodra
