/*
 * Holds a controller's position and rotation and changes them at once or over time. SetDestPos and
 * SetDestDir store start, end and period, and Tick interpolates between them until the counter
 * reports its end. Moving and turning have separate counters and flags, so one can finish before
 * the other. Drags arrive as pixels in a message, become degrees and reach the rotation through
 * Turn and SetDir.
 */
#include "models/cameras/camera_ctrl.h"

#include "engine/graphics/screen.h"
#include "framework/math/math_util.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

CameraCtrl::CameraCtrl(CTRL_TYPE type) : CtrlType(type) {}

Vec3 CameraCtrl::Pos() const { return pos_; }
Vec3 CameraCtrl::Dir() const { return mQuaternion * kWorldForward; }
Vec3 CameraCtrl::Right() const { return mQuaternion * Vec3{1, 0, 0}; }
Vec3 CameraCtrl::Up() const { return mQuaternion * kWorldUp; }

bool CameraCtrl::Reset() { return true; }

void CameraCtrl::SetPos(Vec3 pos) { pos_ = pos; }

void CameraCtrl::SetDir(Vec3 dir) { SetDir(dir, kWorldUp); }
void CameraCtrl::SetDir(Vec3 dir, Vec3 up) { mQuaternion = Quat::Look(dir, up); }

void CameraCtrl::SetDestDir(Vec3 dir, std::uint32_t time) { SetDestDir(dir, kWorldUp, time); }
void CameraCtrl::SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time) {
  mCntRotate = {.period = time};
  // Starting from the current rotation lets a new destination in the middle of a turn continue
  // without a jump.
  mQuatStart = mQuaternion;
  mQuatEnd = Quat::Look(dir, up);
  mRotate = true;
}

void CameraCtrl::SetDestPos(Vec3 pos, std::uint32_t time) {
  mCntTrans = {.period = time};
  mPosStart = pos_;
  mPosEnd = pos;
  mTrans = true;
}

void CameraCtrl::Tick(std::uint32_t deltime) {
  const auto part = [](const Counter& counter) {
    return static_cast<float>(counter.counter) / static_cast<float>(counter.period);
  };
  const bool turned = mCntRotate.IncCounter(deltime);
  // While mRotate is set, this overwrites what SetDir has stored since the last tick. With 250 of
  // 1000 ms gone, the share is 0.25; at the end the destination is taken exactly.
  if (mRotate) mQuaternion = turned ? mQuatEnd : Lerp(mQuatStart, mQuatEnd, part(mCntRotate));
  if (turned) mRotate = false;
  const bool arrived = mCntTrans.IncCounter(deltime);
  if (mTrans) pos_ = arrived ? mPosEnd : Lerp(mPosStart, mPosEnd, part(mCntTrans));
  if (arrived) mTrans = false;
}

void CameraCtrl::OnCamRotate(const LDMsg& msg) {}
void CameraCtrl::Cut() {}
void CameraCtrl::setCamPara(const CameraParameter& cp) {}

void CameraCtrl::Apply() {
  SetPos(Pos());
  // This overload uses kWorldUp, so a roll that came from another up vector is lost.
  SetDir(Dir());
}

float CameraCtrl::ClipPitchDegree(float& pitch) const { return pitch = std::clamp(pitch, -89.0f, 60.0f); }

float CameraCtrl::ClipYawDegree(float fYawDeg) { return LDObject::GetFixedAngle(fYawDeg); }

float CameraCtrl::GetDegreePixcelRatioWidth() { return 360 / ScreenSize().x; }
float CameraCtrl::GetDegreePixcelRatioHeight() { return 180 / ScreenSize().y; }

ICamTarget* CameraCtrl::Target() {
  return CamCtrlMgr::haveInstance() ? CamCtrlMgr::Get()->GetCamTarget() : nullptr;
}

void CameraCtrl::Turn(float pitch, float yaw) { SetDir(Quat::Euler(pitch, yaw, 0) * kWorldForward); }

void CameraCtrl::Drag(const LDMsg& msg, float& pitch, float& yaw, bool bothWays) {
  const Vec2 degrees = DragDegrees(msg);
  yaw = ClipYawDegree(yaw + degrees.x);
  // Stopping short of 90 degrees keeps the direction from becoming parallel to kWorldUp, which
  // Quat::Look needs to find the sides.
  if (bothWays) pitch = std::clamp(pitch - degrees.y, -89.0f, 89.0f);
  Turn(pitch, yaw);
}

Vec2 CameraCtrl::DragDegrees(const LDMsg& msg) {
  return {MathUtil::Fix16ToFloat(msg.param1) * GetDegreePixcelRatioWidth(),
          MathUtil::Fix16ToFloat(msg.param2) * GetDegreePixcelRatioHeight()};
}

void CameraCtrl::Follow(const CamAnimPlay& clip) {
  Vec3 pos = Pos(), dir = Dir();
  clip.GetCamPosDir(pos, dir);
  SetPos(pos);
  SetDir(dir);
}

}  // namespace Lodra
