#include "models/objects/ld_object.h"

#include "engine/core/world.h"

namespace Lodra {

const PerRun LDObject::perRun_(msGUID);

LDObject::LDObject() : mGUID(++msGUID) {
  mHideCounter.period = 8000;
  mHideCounter.pause = mVisible;
  mCntPateText.period = 2000;
  PATCHABLE_NEW(LDObject);
}

LDObject::~LDObject() {
  if (mTransformMade && mTransform) engine::Destroy(mTransform.get());
}

std::int64_t LDObject::GUID() const {
  PATCHABLE(LDObject::GUID);
  return mGUID;
}

bool LDObject::IsElsePlayer() const {
  PATCHABLE(LDObject::IsElsePlayer);
  return ClassID == OCID_NETPLAYER;
}

// --- Its own place

Object* LDObject::ObjTransform() {
  PATCHABLE(LDObject::ObjTransform);
  if (!mTransform) {
    mTransform = NewObject("");
    mTransformMade = true;
  }
  return mTransform.get();
}

void LDObject::SetObjTransform(Object* transform) {
  PATCHABLE(LDObject::SetObjTransform, maybe(transform));
  if (mTransform == transform) return;
  if (mTransform) World::Get().DestroyNow(mTransform.get());
  mTransform = transform;
  mTransformMade = false;
}

void LDObject::SetParent(Object* parent) {
  PATCHABLE(LDObject::SetParent, maybe(parent));
  if (parent) ObjTransform()->SetParent(parent);
}

Vec3 LDObject::GetPos() {
  PATCHABLE(LDObject::GetPos);
  return ObjTransform()->position();
}
Vec3 LDObject::GetDir() {
  PATCHABLE(LDObject::GetDir);
  return ObjTransform()->forward();
}
Vec3 LDObject::GetRight() {
  PATCHABLE(LDObject::GetRight);
  return ObjTransform()->right();
}
Vec3 LDObject::GetUp() {
  PATCHABLE(LDObject::GetUp);
  return ObjTransform()->up();
}

void LDObject::SetPos(Vec3 pos) {
  PATCHABLE(LDObject::SetPos, pos);
  ObjTransform()->SetPosition(pos);
}

void LDObject::SetPosandDir(const Object* t) {
  PATCHABLE(LDObject::SetPosandDir, t);
  ObjTransform()->SetPosition(t->position());
  ObjTransform()->SetRotation(t->rotation());
}

void LDObject::SetDir(Vec3 dir) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(Vec3), LDObject::SetDir, dir);
  SetDir(dir, kWorldUp);
}

void LDObject::SetDir(Vec3 dir, Vec3 up) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(Vec3, Vec3), LDObject::SetDir, dir, up);
  if (AlmostEqual(dir, {})) return;
  if (UseGroundNormal) {
    const Vec3 side = Cross(kWorldUp, dir);
    up = (mGroundNormal - side * Dot(mGroundNormal, side)).Normalized();
    dir = Cross(side, up).Normalized();
    if (AlmostEqual(dir, {})) return;
  }
  ObjTransform()->SetRotation(Quat::Look(dir, up));
}

void LDObject::SetDir(const Quat& rotation) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(const Quat&), LDObject::SetDir, rotation);
  ObjTransform()->SetRotation(rotation);
}

float LDObject::GetFixedAngle(float angle) {
  PATCHABLE_STATIC(LDObject::GetFixedAngle, angle);
  if (!std::isfinite(angle)) return 0;
  if (angle < 0) angle -= std::floor(angle / 360) * 360;
  if (angle > 360) angle -= std::ceil(angle / 360 - 1) * 360;
  return angle;
}

// --- Targets to reach in time

namespace {

void Restart(Counter& counter, std::uint32_t period) {
  counter.period = period;
  counter.Reset(false);
}

}  // namespace

void LDObject::SetDestPos(Vec3 pos, std::uint32_t time) {
  PATCHABLE(LDObject::SetDestPos, pos, time);
  if (time == 0) return SetPos(pos);
  Restart(mCntTranslate, time);
  mTranslateStart = ObjTransform()->position();
  mTranslateEnd = pos;
}

void LDObject::SetDestDir(Vec3 dir, std::uint32_t time) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(Vec3, std::uint32_t), LDObject::SetDestDir, dir, time);
  SetDestDir(dir, kWorldUp, time);
}

void LDObject::SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(Vec3, Vec3, std::uint32_t), LDObject::SetDestDir, dir, up, time);
  if (AlmostEqual(dir, {})) return;
  mRotate = time > 0;
  if (!mRotate) return SetDir(dir, up);
  Restart(mCntRotate, time);
  mQuatStart = ObjTransform()->rotation();
  mQuatEnd = Quat::Look(dir, up);
}

void LDObject::SetDestObjScale(float scale, std::uint32_t time) {
  PATCHABLE(LDObject::SetDestObjScale, scale, time);
  if (time == 0) return SetObjScale(scale);
  Restart(mCntObjScale, time);
  mObjScaleStart = mObjScale;
  mObjScaleEnd = scale;
}

bool LDObject::IsSpinning(SpinningDir& spinningDir, float& angleDiff) const {
  PATCHABLE(LDObject::IsSpinning, &spinningDir, &angleDiff);
  if (!mRotate) return false;
  const float start = GetFixedAngle(mQuatStart.ToEuler().y), end = GetFixedAngle(mQuatEnd.ToEuler().y);
  angleDiff = std::abs(end - start);
  if (angleDiff <= 5) return false;
  const bool longWay = angleDiff > 180;
  if (longWay) angleDiff = 360 - angleDiff;
  spinningDir = (end > start) != longWay ? SPINNING_RIGHT : SPINNING_LEFT;
  return true;
}

float LDObject::GetObjScale() const {
  PATCHABLE(LDObject::GetObjScale);
  return mObjScale;
}

void LDObject::SetObjScale(float scale) {
  PATCHABLE(LDObject::SetObjScale, scale);
  if (scale == mObjScale) return;
  mObjScale = scale;
  OnObjScaleChanged();
}

// --- Whom it looks at and means

void LDObject::LockFaceTo(std::int64_t idTarget, std::uint32_t time) {
  PATCHABLE(LDObject::LockFaceTo, idTarget, time);
  if (idTarget <= 0 || time == 0) {
    mIDLockFaceTo = 0;
    mCntLockFace.Reset(true);
    return;
  }
  Restart(mCntLockFace, time);
  mIDLockFaceTo = idTarget;
}

bool LDObject::LockingFace() const {
  PATCHABLE(LDObject::LockingFace);
  return !mCntLockFace.IsFull();
}

std::int64_t LDObject::GetSelTarget() {
  PATCHABLE(LDObject::GetSelTarget);
  return mIDSelTarget;
}
void LDObject::SetSelTarget(std::int64_t id) {
  PATCHABLE(LDObject::SetSelTarget, id);
  mIDSelTarget = id;
}
Vec3 LDObject::GetServerDir() {
  PATCHABLE(LDObject::GetServerDir);
  return mServerDir;
}
Vec3 LDObject::GetServerPos() {
  PATCHABLE(LDObject::GetServerPos);
  return mServerPos;
}
void LDObject::SetServerDir(Vec3 dir) {
  PATCHABLE(LDObject::SetServerDir, dir);
  mServerDir = dir;
}
void LDObject::SetServerPos(Vec3 pos) {
  PATCHABLE(LDObject::SetServerPos, pos);
  mServerPos = pos;
}

// --- To be seen

bool LDObject::Visible() const {
  PATCHABLE(LDObject::Visible);
  return mVisible;
}

void LDObject::SetVisible(bool visible) {
  PATCHABLE(LDObject::SetVisible, visible);
  if (visible == mVisible) return;
  mVisible = visible;
  UpdateHideCounter();
}

void LDObject::UpdateHideCounter() {
  PATCHABLE(LDObject::UpdateHideCounter);
  mHideCounter.counter = 0;
  mHideCounter.pause = mVisible;
}

void LDObject::setLayer(int layer) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(int), LDObject::setLayer, layer);
  setLayer(layer, ObjTransform());
}

void LDObject::setLayer(int layer, Object* t) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(int, Object*), LDObject::setLayer, layer, t);
  t->layer = layer;
  for (Object* child : t->children()) setLayer(layer, child);
}

// --- Hooks

void LDObject::Tick(std::uint32_t deltime) { PATCHABLE(LDObject::Tick, deltime); }
void LDObject::LateUpdate(std::uint32_t deltime) { PATCHABLE(LDObject::LateUpdate, deltime); }
void LDObject::Release() { PATCHABLE(LDObject::Release); }

bool LDObject::CanSelect() {
  PATCHABLE(LDObject::CanSelect);
  return true;
}
bool LDObject::IsHide() {
  PATCHABLE(LDObject::IsHide);
  return false;
}
bool LDObject::IsInViewFrustum() {
  PATCHABLE(LDObject::IsInViewFrustum);
  return true;
}
bool LDObject::IsResReady() const {
  PATCHABLE(LDObject::IsResReady);
  return false;
}
void LDObject::ClearResReadyFlag() {
  PATCHABLE(LDObject::ClearResReadyFlag);
  mResReadyFlag = 0;
}

void LDObject::ChangeShape(std::uint32_t tid) { PATCHABLE(LDObject::ChangeShape, tid); }
void LDObject::CreateTextMan(Object* nametrans) { PATCHABLE(LDObject::CreateTextMan, maybe(nametrans)); }
void LDObject::GetHDirToSelTarget(Vec3& dir) { PATCHABLE(LDObject::GetHDirToSelTarget, &dir); }
void LDObject::OnHideCounterFull() { PATCHABLE(LDObject::OnHideCounterFull); }
void LDObject::OnObjScaleChanged() { PATCHABLE(LDObject::OnObjScaleChanged); }
void LDObject::OnSelected() { PATCHABLE(LDObject::OnSelected); }
void LDObject::OnUnSelected() { PATCHABLE(LDObject::OnUnSelected); }
void LDObject::SetGrayEffect(bool flag) { PATCHABLE(LDObject::SetGrayEffect, flag); }
void LDObject::SetTransparent(float trans) { PATCHABLE(LDObject::SetTransparent, trans); }
void LDObject::StopActionExceptDeath() { PATCHABLE(LDObject::StopActionExceptDeath); }
void LDObject::StopAllLayerAction() { PATCHABLE(LDObject::StopAllLayerAction); }
void LDObject::StopLayerAction(ACTIONLAYER layer) { PATCHABLE(LDObject::StopLayerAction, layer); }
void LDObject::UpdatePateName() { PATCHABLE(LDObject::UpdatePateName); }
void LDObject::CalculateDist() { PATCHABLE(LDObject::CalculateDist); }
void LDObject::PopInfo(const std::string& str) { PATCHABLE(LDObject::PopInfo, str); }

}  // namespace Lodra
