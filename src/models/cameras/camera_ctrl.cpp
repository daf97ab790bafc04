#include "models/cameras/camera_ctrl.h"

#include "engine/graphics/screen.h"
#include "framework/math/math_util.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

REGISTER(CameraParameter)

CameraCtrl::CameraCtrl(CTRL_TYPE type) : CtrlType(type) { PATCHABLE_NEW(CameraCtrl, type); }

Vec3 CameraCtrl::Pos() const {
  PATCHABLE(CameraCtrl::Pos);
  return pos_;
}
Vec3 CameraCtrl::Dir() const {
  PATCHABLE(CameraCtrl::Dir);
  return mQuaternion * kWorldForward;
}
Vec3 CameraCtrl::Right() const {
  PATCHABLE(CameraCtrl::Right);
  return mQuaternion * Vec3{1, 0, 0};
}
Vec3 CameraCtrl::Up() const {
  PATCHABLE(CameraCtrl::Up);
  return mQuaternion * kWorldUp;
}

bool CameraCtrl::Reset() {
  PATCHABLE(CameraCtrl::Reset);
  return true;
}

void CameraCtrl::SetPos(Vec3 pos) {
  PATCHABLE(CameraCtrl::SetPos, pos);
  pos_ = pos;
}

void CameraCtrl::SetDir(Vec3 dir) {
  PATCHABLE_OVERLOAD(void(CameraCtrl::*)(Vec3), CameraCtrl::SetDir, dir);
  SetDir(dir, kWorldUp);
}
void CameraCtrl::SetDir(Vec3 dir, Vec3 up) {
  PATCHABLE_OVERLOAD(void(CameraCtrl::*)(Vec3, Vec3), CameraCtrl::SetDir, dir, up);
  mQuaternion = Quat::Look(dir, up);
}

void CameraCtrl::SetDestDir(Vec3 dir, std::uint32_t time) {
  PATCHABLE_OVERLOAD(void(CameraCtrl::*)(Vec3, std::uint32_t), CameraCtrl::SetDestDir, dir, time);
  SetDestDir(dir, kWorldUp, time);
}
void CameraCtrl::SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time) {
  PATCHABLE_OVERLOAD(void(CameraCtrl::*)(Vec3, Vec3, std::uint32_t), CameraCtrl::SetDestDir, dir, up, time);
  mCntRotate = {.period = time};
  mQuatStart = mQuaternion;
  mQuatEnd = Quat::Look(dir, up);
  mRotate = true;
}

void CameraCtrl::SetDestPos(Vec3 pos, std::uint32_t time) {
  PATCHABLE(CameraCtrl::SetDestPos, pos, time);
  mCntTrans = {.period = time};
  mPosStart = pos_;
  mPosEnd = pos;
  mTrans = true;
}

void CameraCtrl::Tick(std::uint32_t deltime) {
  PATCHABLE(CameraCtrl::Tick, deltime);
  const auto part = [](const Counter& counter) {
    return static_cast<float>(counter.counter) / static_cast<float>(counter.period);
  };
  const bool turned = mCntRotate.IncCounter(deltime);
  if (mRotate) mQuaternion = turned ? mQuatEnd : Lerp(mQuatStart, mQuatEnd, part(mCntRotate));
  if (turned) mRotate = false;
  const bool arrived = mCntTrans.IncCounter(deltime);
  if (mTrans) pos_ = arrived ? mPosEnd : Lerp(mPosStart, mPosEnd, part(mCntTrans));
  if (arrived) mTrans = false;
}

void CameraCtrl::OnCamRotate(const LDMsg& msg) { PATCHABLE(CameraCtrl::OnCamRotate, msg); }
void CameraCtrl::Cut() { PATCHABLE(CameraCtrl::Cut); }
void CameraCtrl::setCamPara(const CameraParameter& cp) { PATCHABLE(CameraCtrl::setCamPara, cp); }

void CameraCtrl::Apply() {
  PATCHABLE(CameraCtrl::Apply);
  SetPos(Pos());
  SetDir(Dir());
}

float CameraCtrl::ClipPitchDegree(float& pitch) const {
  PATCHABLE(CameraCtrl::ClipPitchDegree, &pitch);
  return pitch = std::clamp(pitch, -89.0f, 60.0f);
}

float CameraCtrl::ClipYawDegree(float fYawDeg) {
  PATCHABLE_STATIC(CameraCtrl::ClipYawDegree, fYawDeg);
  return LDObject::GetFixedAngle(fYawDeg);
}

float CameraCtrl::GetDegreePixcelRatioWidth() {
  PATCHABLE_STATIC(CameraCtrl::GetDegreePixcelRatioWidth);
  return 360 / ScreenSize().x;
}
float CameraCtrl::GetDegreePixcelRatioHeight() {
  PATCHABLE_STATIC(CameraCtrl::GetDegreePixcelRatioHeight);
  return 180 / ScreenSize().y;
}

ICamTarget* CameraCtrl::Target() {
  PATCHABLE_STATIC(CameraCtrl::Target);
  return CamCtrlMgr::haveInstance() ? CamCtrlMgr::Get()->GetCamTarget() : nullptr;
}

void CameraCtrl::Turn(float pitch, float yaw) {
  PATCHABLE(CameraCtrl::Turn, pitch, yaw);
  SetDir(Quat::Euler(pitch, yaw, 0) * kWorldForward);
}

void CameraCtrl::Drag(const LDMsg& msg, float& pitch, float& yaw, bool bothWays) {
  PATCHABLE(CameraCtrl::Drag, msg, &pitch, &yaw, bothWays);
  const Vec2 degrees = Dragged(msg);
  yaw = ClipYawDegree(yaw + degrees.x);
  if (bothWays) pitch = std::clamp(pitch - degrees.y, -89.0f, 89.0f);
  Turn(pitch, yaw);
}

Vec2 CameraCtrl::Dragged(const LDMsg& msg) {
  PATCHABLE_STATIC(CameraCtrl::Dragged, msg);
  return {MathUtil::Fix16ToFloat(msg.param1) * GetDegreePixcelRatioWidth(),
          MathUtil::Fix16ToFloat(msg.param2) * GetDegreePixcelRatioHeight()};
}

void CameraCtrl::Follow(const CamAnimPlay& clip) {
  PATCHABLE(CameraCtrl::Follow, clip);
  Vec3 pos = Pos(), dir = Dir();
  clip.GetCamPosDir(pos, dir);
  SetPos(pos);
  SetDir(dir);
}

}  // namespace Lodra
