/*
 * Holds an object's id, its transform, which is made on demand, and the state that subclasses
 * animate. The timed setters record a start, an end and a restarted counter; nothing here advances
 * the counters or moves the transform over time, so that is left to subclasses. Position and
 * direction calls go through ObjTransform, so even a getter can create the transform.
 */
#include "models/objects/ld_object.h"

#include "engine/core/world.h"

namespace Lodra {

const PerRun LDObject::perRun_(msGUID);

// Ids count up from 1, which leaves 0 free to mean no target in LockFaceTo. The hide counter
// starts paused because a new object is visible.
LDObject::LDObject() : mGUID(++msGUID) {
  mHideCounter.period = 8000;
  mHideCounter.pause = mVisible;
  mCntPateText.period = 2000;
}

LDObject::~LDObject() {
  // A transform handed in through SetObjTransform is left alone here.
  if (mTransformMade && mTransform) engine::Destroy(mTransform.get());
}

std::int64_t LDObject::GUID() const { return mGUID; }

bool LDObject::IsElsePlayer() const { return ClassID == OCID_NETPLAYER; }

// --- Its own transform

Object* LDObject::ObjTransform() {
  if (!mTransform) {
    mTransform = NewObject("");
    mTransformMade = true;
  }
  return mTransform.get();
}

void LDObject::SetObjTransform(Object* transform) {
  // Without this check, setting the current transform again would destroy it and then keep it.
  if (mTransform == transform) return;
  const Ref<Object> next = transform;  // it may be below the old one, and go with it
  if (mTransform) World::Get().DestroyNow(mTransform.get());
  mTransform = next;
  mTransformMade = false;
}

void LDObject::SetParent(Object* parent) {
  if (parent) ObjTransform()->SetParent(parent);
}

Vec3 LDObject::GetPos() { return ObjTransform()->position(); }
Vec3 LDObject::GetDir() { return ObjTransform()->forward(); }
Vec3 LDObject::GetRight() { return ObjTransform()->right(); }
Vec3 LDObject::GetUp() { return ObjTransform()->up(); }

void LDObject::SetPos(Vec3 pos) { ObjTransform()->SetPosition(pos); }

void LDObject::SetPosandDir(const Object* t) {
  PATCHABLE(LDObject::SetPosandDir, t);
  ObjTransform()->SetPosition(t->position());
  ObjTransform()->SetRotation(t->rotation());
}

void LDObject::SetDir(Vec3 dir) { SetDir(dir, kWorldUp); }

void LDObject::SetDir(Vec3 dir, Vec3 up) {
  if (AlmostEqual(dir, {})) return;
  if (UseGroundNormal) {
    // The ground normal replaces the given up, and dir is tilted along the slope. For dir (0, 0,
    // 1) and the normal (0, 0.8, -0.6), side is (1, 0, 0), up equals the normal, and dir becomes
    // (0, 0.6, 0.8), which climbs.
    const Vec3 side = Cross(kWorldUp, dir);
    up = (mGroundNormal - side * Dot(mGroundNormal, side)).Normalized();
    dir = Cross(side, up).Normalized();
    // A vertical dir has no side, so no direction is left and the old rotation stays.
    if (AlmostEqual(dir, {})) return;
  }
  ObjTransform()->SetRotation(Quat::Look(dir, up));
}

void LDObject::SetDir(const Quat& rotation) { ObjTransform()->SetRotation(rotation); }

// Adds or removes whole turns: -90 gives 270 and 810 gives 90. 360 stays as it is, and 720 also
// ends at 360. NaN and infinity give 0.
float LDObject::GetFixedAngle(float angle) {
  if (!std::isfinite(angle)) return 0;
  if (angle < 0) angle -= std::floor(angle / 360) * 360;
  if (angle > 360) angle -= std::ceil(angle / 360 - 1) * 360;
  return angle;
}

// --- Timed targets

namespace {

void Restart(Counter& counter, std::uint32_t period) {
  counter.period = period;
  counter.Reset(false);
}

}  // namespace

void LDObject::SetDestPos(Vec3 pos, std::uint32_t time) {
  if (time == 0) return SetPos(pos);
  Restart(mCntTranslate, time);
  // Starts at the current position, so a new target set halfway through a move continues from
  // there.
  mTranslateStart = ObjTransform()->position();
  mTranslateEnd = pos;
}

void LDObject::SetDestDir(Vec3 dir, std::uint32_t time) { SetDestDir(dir, kWorldUp, time); }

void LDObject::SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time) {
  if (AlmostEqual(dir, {})) return;
  // Stays set when the time has run out, until a subclass clears it or a call with time 0 does;
  // IsSpinning relies on it.
  mRotate = time > 0;
  if (!mRotate) return SetDir(dir, up);
  Restart(mCntRotate, time);
  mQuatStart = ObjTransform()->rotation();
  mQuatEnd = Quat::Look(dir, up);
}

void LDObject::SetDestObjScale(float scale, std::uint32_t time) {
  if (time == 0) return SetObjScale(scale);
  Restart(mCntObjScale, time);
  mObjScaleStart = mObjScale;
  mObjScaleEnd = scale;
}

bool LDObject::IsSpinning(SpinningDir& spinningDir, float& angleDiff) const {
  if (!mRotate) return false;
  // Compares the start and end of the whole turn, so angleDiff does not shrink while the object
  // turns.
  const float start = GetFixedAngle(mQuatStart.ToEuler().y), end = GetFixedAngle(mQuatEnd.ToEuler().y);
  angleDiff = std::abs(end - start);
  if (angleDiff <= 5) return false;
  const bool longWay = angleDiff > 180;
  // From 350 to 10 the difference is 340, so the short way is 20; end is smaller than start, which
  // together with longWay gives SPINNING_RIGHT.
  if (longWay) angleDiff = 360 - angleDiff;
  spinningDir = (end > start) != longWay ? SPINNING_RIGHT : SPINNING_LEFT;
  return true;
}

float LDObject::GetObjScale() const { return mObjScale; }

void LDObject::SetObjScale(float scale) {
  // Stops equal values, so OnObjScaleChanged runs for real changes; by then the new scale is
  // stored.
  if (scale == mObjScale) return;
  mObjScale = scale;
  OnObjScaleChanged();
}

// --- The target to face, and the selected target

void LDObject::LockFaceTo(std::int64_t idTarget, std::uint32_t time) {
  if (idTarget <= 0 || time == 0) {
    mIDLockFaceTo = 0;
    mCntLockFace.Reset(true);
    return;
  }
  Restart(mCntLockFace, time);
  mIDLockFaceTo = idTarget;
}

bool LDObject::LockingFace() const { return !mCntLockFace.IsFull(); }

std::int64_t LDObject::GetSelTarget() { return mIDSelTarget; }
void LDObject::SetSelTarget(std::int64_t id) { mIDSelTarget = id; }
Vec3 LDObject::GetServerDir() { return mServerDir; }
Vec3 LDObject::GetServerPos() { return mServerPos; }
void LDObject::SetServerDir(Vec3 dir) { mServerDir = dir; }
void LDObject::SetServerPos(Vec3 pos) { mServerPos = pos; }

// --- Visibility

bool LDObject::Visible() const { return mVisible; }

void LDObject::SetVisible(bool visible) {
  if (visible == mVisible) return;
  mVisible = visible;
  UpdateHideCounter();
}

void LDObject::UpdateHideCounter() {
  mHideCounter.counter = 0;
  mHideCounter.pause = mVisible;
}

void LDObject::setLayer(int layer) { setLayer(layer, ObjTransform()); }

void LDObject::setLayer(int layer, Object* t) {
  PATCHABLE_OVERLOAD(void(LDObject::*)(int, Object*), LDObject::setLayer, layer, t);
  t->layer = layer;
  // Calls the virtual overload, so an override sees each child too.
  for (Object* child : t->children()) setLayer(layer, child);
}

// --- Hooks

void LDObject::Tick(std::uint32_t deltime) {}
void LDObject::LateUpdate(std::uint32_t deltime) {}
void LDObject::Release() {}

bool LDObject::CanSelect() { return true; }
bool LDObject::IsHide() { return false; }
bool LDObject::IsInViewFrustum() { return true; }
bool LDObject::IsResReady() const { return false; }
void LDObject::ClearResReadyFlag() { mResReadyFlag = 0; }

void LDObject::ChangeShape(std::uint32_t tid) {}
void LDObject::CreateTextMan(Object* nametrans) {}
void LDObject::GetHDirToSelTarget(Vec3& dir) {}
void LDObject::OnHideCounterFull() {}
void LDObject::OnObjScaleChanged() {}
void LDObject::OnSelected() {}
void LDObject::OnUnSelected() {}
void LDObject::SetGrayEffect(bool flag) {}
void LDObject::SetTransparent(float trans) {}
void LDObject::StopActionExceptDeath() {}
void LDObject::StopAllLayerAction() {}
void LDObject::StopLayerAction(ACTIONLAYER layer) {}
void LDObject::UpdatePateName() {}
void LDObject::CalculateDist() {}
void LDObject::PopInfo(const std::string& str) {}

}  // namespace Lodra
