/*
 * Turns input, clips and a target's movement into a position and a direction for the base class
 * CameraCtrl. The free and the home controller keep pitch and yaw as their state and let Drag
 * change them. The login controller is a small state machine that its Tick advances. The locked
 * one works out a wanted placement in each tick and eases towards it.
 */
#include "models/cameras/simple_cam_ctrls.h"

#include "engine/core/world.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

// --- FreeCamCtrl

FreeCamCtrl::FreeCamCtrl() : CameraCtrl(CTRL_TYPE::FREE) {}

bool FreeCamCtrl::Reset() {
  const engine::Camera* camera =
      CamCtrlMgr::haveInstance() ? CamCtrlMgr::Get()->GetCamera().GetCamera() : nullptr;
  if (camera) {
    // Takes the angles over from the camera, so that the first drag continues from the present
    // view.
    const Vec3 angles = camera->object().rotation().ToEuler();
    mPitch = angles.x;
    mYaw = angles.y;
    Turn(mPitch, mYaw);
    SetPos(camera->object().position());
  }
  return CameraCtrl::Reset();
}

void FreeCamCtrl::OnCamRotate(const LDMsg& msg) { Drag(msg, mPitch, mYaw, true); }

void FreeCamCtrl::OnCameraPush(const LDMsg& msg) {
  const float step = FrameTime() * 0.001f * CAM_MOVE_SPEED;
  const auto push = static_cast<std::uint32_t>(msg.param1);
  const auto along = [&](Push one, Push other) { return push & one ? step : push & other ? -step : 0; };
  // Left is the positive side of its pair, so Right() is subtracted. Pushes on different axes add
  // up: 5, forward and left, moves one step along both.
  SetPos(Pos() + Dir() * along(PUSH_FORWARD, PUSH_BACK) - Right() * along(PUSH_LEFT, PUSH_RIGHT) +
         Up() * along(PUSH_UP, PUSH_DOWN));
}

// --- HomeCamCtrl

HomeCamCtrl::HomeCamCtrl() : CameraCtrl(CTRL_TYPE::HOME) {}

bool HomeCamCtrl::Reset() {
  Init();
  return CameraCtrl::Reset();
}

void HomeCamCtrl::OnCamRotate(const LDMsg& msg) { Drag(msg, mPitch, mYaw, is3DState()); }

void HomeCamCtrl::ChangeState() {
  state = is3DState() ? State::CAMERA_2D : State::CAMERA_3D;
  if (!is3DState()) ChangeTo2D();
}

bool HomeCamCtrl::is3DState() const { return state == State::CAMERA_3D; }

void HomeCamCtrl::ChangeTo2D() {}
void HomeCamCtrl::Init() {}
void HomeCamCtrl::OnCameraPush(const LDMsg& msg) {}

// --- LoginCamCtrl

LoginCamCtrl::LoginCamCtrl() : CameraCtrl(CTRL_TYPE::LOGIN) { mCntGlide.period = 500; }

LoginCamCtrl::WatchParam::WatchParam() {}

void LoginCamCtrl::StartWatch(const std::shared_ptr<WatchParam>& param) {
  PATCHABLE(LoginCamCtrl::StartWatch, maybe(param));
  // Stops the old clip before anything else, so that a null param amounts to ending the watch.
  EndCurWatch();
  if (!param) return;
  mCurWatch = param;
  // The counter and both glides take the same period, so the camera arrives when the clip is due.
  mCntGlide.counter = 0;
  SetDestPos(param->CamPos, mCntGlide.period);
  SetDestDir(param->CamDir, mCntGlide.period);
  mWatchState = WATCH_STATE::CHANGE_POS;
}

void LoginCamCtrl::EndCurWatch() {
  if (!mCurWatch) return;
  // mCurWatch stays set; FIXED is what makes Tick leave the camera to the base class.
  mWatchState = WATCH_STATE::FIXED;
  if (mCurWatch->CamAnim) mCurWatch->CamAnim->StopAnim();
}

void LoginCamCtrl::FixPosDir(Vec3 pos, Vec3 dir) {
  constexpr std::uint32_t kGlideMilliseconds = 100;
  EndCurWatch();
  SetDestPos(pos, kGlideMilliseconds);
  SetDestDir(dir, kGlideMilliseconds);
  mWatchState = WATCH_STATE::FIXED;
}

void LoginCamCtrl::Tick(std::uint32_t deltime) {
  CameraCtrl::Tick(deltime);
  if (!mCurWatch) return;
  const auto& clip = mCurWatch->CamAnim;
  if (mWatchState == WATCH_STATE::PLAY_ANIM) {
    if (clip && clip->IsAnimPlaying())
      Follow(*clip);
    else
      mWatchState = WATCH_STATE::FIXED;
  } else if (mWatchState == WATCH_STATE::CHANGE_POS && mCntGlide.IncCounter(deltime)) {
    // The clip is followed from the next tick on. Without a clip, that tick goes on to FIXED.
    mWatchState = WATCH_STATE::PLAY_ANIM;
    if (clip) clip->PlayAnim(true);
  }
}

// --- LockViewAngleCamera

const PerRun LockViewAngleCamera::perRun_(cacheDis, cacheAngle);

LockViewAngleCamera::LockViewAngleCamera() : CameraCtrl(CTRL_TYPE::LOCK) {}

void LockViewAngleCamera::setCameraPos(Vec3 pos, Vec3 dir) {
  mPos = pos;
  mDir = dir;
  Cut();
}

LockViewAngleCamera::Placement LockViewAngleCamera::PlacementFor(ICamTarget& target, Vec3 offset,
                                                                 Vec3 degrees, float seconds) {
  const Quat facing = Quat::Look(target.GetDir(), kWorldUp);
  // The offset turns with the target, and the velocity carries the place ahead by the elapsed
  // time. With no turn, a target at (10, 0, 0) moving at (3, 0, 0), an offset of (0, 2, -5) and
  // 0.02 s give (10.06, 2, -5).
  return {target.GetPos() + facing * offset + target.GetVelocity() * seconds,
          facing * Quat::Euler(degrees) * kWorldForward};
}

void LockViewAngleCamera::Cut() {
  ICamTarget* target = Target();
  if (!target) return;
  const Placement wanted = PlacementFor(*target, mPos, mDir, FrameTime());
  // Also stored as the last placement, so that the next Tick eases from here and not from the old
  // place.
  SetPos(mLastPos = wanted.pos);
  SetDir(mLastDir = wanted.dir);
}

void LockViewAngleCamera::Tick(std::uint32_t deltime) {
  constexpr float kTurnShare = 0.025f;  // share of the turn that is left, in each tick
  CameraCtrl::Tick(deltime);
  ICamTarget* target = Target();
  if (!target) return;
  const Placement wanted = PlacementFor(*target, mPos, mDir, static_cast<float>(deltime) / 1000);
  // A gap of 0.9 gives a share of 0.25 and so closes by 0.225.
  mLastPos = Lerp(mLastPos, wanted.pos, Distance(mLastPos, wanted.pos) / cacheDis);
  mLastDir = Lerp(mLastDir, wanted.dir, kTurnShare);
  SetPos(mLastPos);
  SetDir(mLastDir);
}

// --- FixedPositionCamCtrl

FixedPositionCamCtrl::FixedPositionCamCtrl() : CameraCtrl(CTRL_TYPE::FIXED) {}

}  // namespace Lodra
