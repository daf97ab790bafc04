/*
 * Calculates a view of the target from yaw, pitch and distance, which have a current and a wanted
 * value each. Input, saved values and the target's movement set the wanted values, and Tick brings
 * the current ones toward them. Its order matters: destinations and flags come first, then the
 * angles, then the point to look at, and last the position, which needs both direction and point.
 * A running lock takes over the destinations and blocks drags and quick recovery.
 */
#include "models/cameras/game_cam_ctrl.h"

#include "framework/math/math_util.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {
namespace {

float AngleBetween(Vec3 a, Vec3 b) {
  const float lengths = std::sqrt(a.SquaredLength() * b.SquaredLength());
  // The result has no sign, 0 to 180; callers add one. A vector of zero length gives 0 instead of
  // a division by zero, and the clamp keeps rounding from pushing acos out of its domain.
  return lengths < 1e-15f ? 0 : std::acos(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) / kDegrees;
}

}  // namespace

// --- The locked target

GameCamCtrl::LockParam::LockParam() { Reset(); }

void GameCamCtrl::LockParam::Reset() {
  target.reset();
  pos = INVALID_POS;
  cnt.pause = true;
  cnt.counter = 0;
}

bool GameCamCtrl::LockParam::IsActive() const {
  // INVALID_POS stands for "no position". Either a living target or a position is enough, but the
  // counter must also be running.
  const bool aims = !target.expired() || !AlmostEqual(pos, INVALID_POS);
  return aims && !cnt.pause && !cnt.IsFull();
}

bool GameCamCtrl::LockParam::GetLookPos(Vec3& lookPos) const {
  if (!IsActive() || !target.expired()) return false;
  lookPos = pos;
  return true;
}

const PerRun GameCamCtrl::perRun_(_minDistance, _maxDistance, _zoomDistanceRate, _lookHeight,
                                  _camMinPitchSpeed, _camMaxPitchSpeed, _camMinYawSpeed, _camMaxYawSpeed,
                                  _minMovePitchAngle, _maxMovePitchAngleLow, _maxMovePitchAngleHigh,
                                  _cameraOffsetSpeed, _defaultmCameraRotationSpeed, _followCamSpeedMin);

GameCamCtrl::GameCamCtrl() : CameraCtrl(CTRL_TYPE::GAME) {}

bool GameCamCtrl::Reset() {
  CameraCtrl::Reset();
  ResetLockFack();
  return true;
}

void GameCamCtrl::setCamPara(const CameraParameter& cp) {
  // Only the wanted distance changes here; the current one follows in UpdateCameraOffset. The
  // pitch takes its new value at once.
  mDistanceDes = _defaultDistance = cp._defaultDistance;
  mPitch = mPitchDes = _defaultPitch = cp._defaultPitch;
  mCameraRotationSpeed = cp._defaultCameraRotationSpeed;
  mCamOffsetSpeed = cp._defaultCamOffsetSpeed;
}

void GameCamCtrl::resetToDefault() {
  // The speed returns to the value shared by the class, while distance and pitch return to those
  // last given to setCamPara.
  mCameraRotationSpeed = _defaultmCameraRotationSpeed;
  mDistanceCur = mDistanceDes = _defaultDistance;
  mPitch = mPitchDes = _defaultPitch;
}

void GameCamCtrl::setCameraRotationSpeed(float speed) { mCameraRotationSpeed = speed; }
void GameCamCtrl::resetCameraRotationSpeed() { mCameraRotationSpeed = _defaultmCameraRotationSpeed; }

void GameCamCtrl::SetGameCamParam(float desDis, float desYaw, float desPitch) {
  // Sets destinations without limits. The next tick clamps the distance, and SetCameraFollowDest
  // may replace yaw and pitch.
  mDistanceDes = desDis;
  mYawDes = desYaw;
  mPitchDes = desPitch;
}

// --- A tick

void GameCamCtrl::Tick(std::uint32_t deltime) {
  if (!Target()) return;
  Counter& lock = _lockParam.cnt;
  // Pausing ends a lock whose time is over, since IsActive then returns false. When
  // mIsLimitedByHostBuff is set, Recover is left to UpdateCameraCtrlInfo, which calls it in the
  // same tick.
  if (!lock.pause && lock.IncCounter(deltime)) {
    lock.pause = true;
    lock.counter = 0;
    if (!mIsLimitedByHostBuff) Recover();
  }
  UpdateCameraCtrlInfo();
  UpdateAutoOrientFlag();
  UpdateCameraOrientation(deltime);
  UpdateCameraLookAtPos(deltime);
  UpdateCameraOffset(deltime);
}

void GameCamCtrl::UpdateCameraCtrlInfo() {
  if (mIsLimitedByHostBuff) Recover();
  mIsLimitedByHostBuff = mIsLockCamForFight = false;
  // A quick recovery keeps the destinations from OnQuickRecover until both angles have arrived.
  if (!mIsQuickRecover) SetCameraFollowDest();
}

void GameCamCtrl::UpdateAutoOrientFlag() {
  ICamTarget* target = Target();
  if (target && target->IsMoving() && !CamCtrlMgr::Get()->IsDragging)
    mAutoOrientMask |= kPitch | kYaw;
  else
    mAutoOrientMask &= ~kYaw;
}

void GameCamCtrl::UpdateCameraOrientation(std::uint32_t deltime) {
  // With the normal speed of 0.001 this is the tick in seconds: 16 ms give 0.016, so 60 degrees
  // per second become a step of 0.96 degrees.
  const float share = mCameraRotationSpeed * static_cast<float>(deltime);
  const auto approach = [](float& angle, float wanted, float way, float step) {
    // The last step assigns the wanted angle itself, so the exact comparisons below can succeed.
    angle = std::abs(way) > step ? angle + std::copysign(step, way) : wanted;
  };
  if (mAutoOrientMask & kPitch) {
    const float way = ClipDegreeDiff(mPitchDes - mPitch);
    approach(mPitch, mPitchDes, way, share * GetCamPitchSpeed(way));
  }
  if (mAutoOrientMask & kYaw) {
    if (mIsLockCamForFight) SetYawDesForLockCam();
    // Takes the shorter way: from 350 to 10 the difference of -340 becomes 20, so the yaw grows
    // past 360 and ends at exactly 10.
    const float way = ClipDegreeDiff(mYawDes - mYaw);
    approach(mYaw, mYawDes, way, share * GetCamYawSpeed(way));
  }
  if (mPitch == mPitchDes) {
    mIsRecover = false;
    if (mYaw == mYawDes) mIsQuickRecover = false;
  }
  Turn(mPitch, mYaw);
}

void GameCamCtrl::UpdateCameraLookAtPos(std::uint32_t deltime) {
  // The point follows without delay; only angles and distance are smoothed.
  if (ICamTarget* target = Target()) mViewPos = target->GetPos() + kWorldUp * _lookHeight;
}

void GameCamCtrl::UpdateCameraOffset(std::uint32_t deltime) {
  constexpr float kSettledDegrees = 0.1f;
  if (Target() && !mIsLimitedByHostBuff) mDistanceDes = ClampDistance(mDistanceDes);
  const bool swings = std::abs(mYaw - mYawDes) > kSettledDegrees;
  const float step = static_cast<float>(deltime) * 0.001f * GetCamOffsetSpeed();
  // The distance glides only while the yaw is still turning, by 0.096 units in 16 ms at speed 6.
  // Otherwise it takes the wanted value at once.
  mDistanceCur = swings ? MoveToward(mDistanceCur, mDistanceDes, step) : mDistanceDes;
  const float free = CamCtrlMgr::CheckCameraClipPlane(mViewPos, mViewPos - Dir() * mDistanceCur);
  // A result of -1 leaves the distance alone. Only the current distance is shortened, so the
  // wanted one is still there when the way is free again.
  if (free != -1) mDistanceCur = free;
  SetPos(mViewPos - Dir() * mDistanceCur);
}

void GameCamCtrl::SetCameraFollowDest() {
  ICamTarget* target = Target();
  if (!target) return;
  Vec3 toward;
  if (IsLockFaceToPos()) {
    Vec3 look;
    if (!_lockParam.GetLookPos(look)) {
      _lockParam.Reset();
      return Recover();
    }
    const Vec3 way = look - target->GetPos();
    toward = {way.x, 0, way.z};
    // Compares the line of sight with its level part; a higher point gives a negative pitch. For a
    // way of (0, 3, 4) that is about -36.9 degrees.
    mPitchDes = AngleBetween(toward, way) * (way.y > 0 ? -1.0f : 1.0f);
  } else {
    if (mIsAutoSetCamForFight || mIsLockCamForFight) return;
    // The current pitch, only limited, becomes the destination, so following keeps the player's
    // angle. During a recovery the saved pitch must stay.
    if (!mIsLimitedByHostBuff && !mIsRecover) mPitchDes = GetMovePitchDest(mDistanceCur);
    const bool walks = target->IsMoving() && !CamCtrlMgr::Get()->IsDragging;
    // A target that walks while facing something leaves the wanted yaw unchanged, so steps to the
    // side do not swing the camera.
    if (walks && target->LockingFace()) return;
    if (walks) toward = target->GetPos() - target->GetLastPos();
    // A standing target, or one that made no step, is followed by the direction it faces.
    if (AlmostEqual(toward, {})) toward = target->GetDir();
  }
  // The angle has no sign, so x decides the side: toward (-1, 0, 0) gives -90.
  mYawDes = AngleBetween(kWorldForward, toward) * (toward.x < 0 ? -1.0f : 1.0f);
}

void GameCamCtrl::Cut() {
  mDistanceDes = _defaultDistance;
  mPitchDes = _defaultPitch;
  // Comes after the defaults because it may replace the pitch, and before the copies below so that
  // they take the new yaw. The position itself changes in the next tick.
  SetCameraFollowDest();
  mDistanceCur = mDistanceDes;
  mYaw = mYawDes;
  mPitch = mPitchDes;
}

// --- Input

void GameCamCtrl::OnCamRotate(const LDMsg& msg) {
  if (IsLockFaceToPos() || !Target() || msg.param3 != 0) return;
  mIsLockCamForFight = mIsQuickRecover = mIsAutoSetCamForFight = mIsRecover = false;
  mAutoOrientMask = 0;
  // Current and wanted yaw are set together, so nothing pulls the view back after the drag.
  mYaw = mYawDes = ClipYawDegree(mYaw + DragDegrees(msg).x);
  if (mIsLimitedByHostBuff) return;
  mPitch -= DragDegrees(msg).y;
  // ClipPitchDegree also writes the limited value back to mPitch: 50 with a drag of -20 becomes 70
  // and then 60 in both.
  mPitchDes = ClipPitchDegree(mPitch);
}

void GameCamCtrl::OnCamZooming(const LDMsg& msg) {
  if (mIsLimitedByHostBuff) return;
  mIsQuickRecover = mIsRecover = false;
  mAutoOrientMask &= ~kPitch;
  // Counts from the current distance, which a wall may have shortened. From 4, two steps at a rate
  // of 0.5 lead to 5.
  mDistanceCur = mDistanceDes =
      ClampDistance(mDistanceCur + MathUtil::Fix16ToFloat(msg.param1) * _zoomDistanceRate);
}

void GameCamCtrl::OnQuickRecover(bool directRecover, bool recoverDis) {
  if (IsLockFaceToPos()) return;
  if (recoverDis) mDistanceDes = _maxDistance * 0.5f;
  mPitchDes = _defaultPitch;
  SetCameraFollowDest();
  if (!directRecover) {
    // Tick now turns at mQuickRecoverSpeed and leaves the destinations alone; without the flag it
    // would calculate them again.
    mIsQuickRecover = true;
    mIsRecover = false;
    return;
  }
  if (recoverDis) mDistanceCur = mDistanceDes;
  mYaw = mYawDes;
  mPitch = mPitchDes;
}

// --- Angles, speeds and distances

float GameCamCtrl::ClampDistance(float distance) { return std::clamp(distance, _minDistance, _maxDistance); }

float GameCamCtrl::ClipPitchDegree(float& pitch) const { return pitch = std::clamp(pitch, -70.0f, 60.0f); }

float GameCamCtrl::ClipDegreeDiff(float fYawDiff) {
  if (!std::isfinite(fYawDiff)) return 0;
  // Takes off as many full turns as needed: 270 becomes -90, and 900 becomes 180. An infinite
  // value was sorted out above because it would give no usable number here.
  if (fYawDiff > 180) fYawDiff -= std::ceil((fYawDiff - 180) / 360) * 360;
  if (fYawDiff < -180) fYawDiff += std::ceil((-180 - fYawDiff) / 360) * 360;
  return std::abs(fYawDiff) < 0.01f ? 0 : fYawDiff;
}

float GameCamCtrl::GetCamPitchSpeed(float fPitchDiff) const {
  if (mIsQuickRecover) return mQuickRecoverSpeed;
  // Slows down as the angle gets smaller: with 40 degrees left it is 10 degrees per second.
  if (IsLockFaceToPos()) return std::abs(mPitchDes - mPitch) * _camMaxPitchSpeed / 180 * 0.5f;
  // Grows with the remaining angle: 36 degrees give 20 + 0.2 * 70 = 34 degrees per second.
  return _camMinPitchSpeed +
         std::abs(ClipDegreeDiff(fPitchDiff)) / 180 * (_camMaxPitchSpeed - _camMinPitchSpeed);
}

float GameCamCtrl::GetCamYawSpeed(float fYawDiff) const {
  if (mIsQuickRecover) return mQuickRecoverSpeed;
  if (mIsLockCamForFight) return LockCamSpeed;
  if (IsLockFaceToPos())
    return std::abs(ClipDegreeDiff(mYawDes) - ClipDegreeDiff(mYaw)) * _camMaxYawSpeed / 180;
  // The speed peaks at a difference of 90 degrees and falls off to both sides: 90 gives 60 degrees
  // per second, 45 gives 30, and 180 gives 0. A target that walks straight toward the camera
  // therefore does not swing it round.
  const float share = 1 - std::abs(std::abs(ClipDegreeDiff(fYawDiff)) - 90) / 90;
  return _camMinYawSpeed + share * (_camMaxYawSpeed - _camMinYawSpeed);
}

float GameCamCtrl::GetMovePitchDest(float& distance) const {
  // Writes the limited distance back to the caller's variable as well.
  distance = ClampDistance(distance);
  // Runs from 0 at the nearest distance to 1 at the farthest. At 7.25 it is 0.5, so the upper
  // limit is 22.5 degrees and a pitch of 30 is lowered to that; close to the target the limit
  // stays at 15.
  const float far = (distance - _minDistance) / (_maxDistance - _minDistance);
  return std::clamp(mPitch, _minMovePitchAngle,
                    std::max(_maxMovePitchAngleLow, far * _maxMovePitchAngleHigh));
}

float GameCamCtrl::CurOffset() const { return mDistanceCur; }
float GameCamCtrl::CurPitchDeg() const { return mPitch; }
float GameCamCtrl::GetDestDistance() const { return mDistanceDes; }
float GameCamCtrl::GetDestPitch() const { return mPitchDes; }
float GameCamCtrl::GetDestYaw() const { return mYawDes; }
float GameCamCtrl::GetRealMaxDistance() { return _maxDistance; }
float GameCamCtrl::GetZoomDistanceRate() { return _zoomDistanceRate; }
float GameCamCtrl::GetCamOffsetSpeed() const { return mCamOffsetSpeed; }

// --- Returning to saved values, and locking the view

void GameCamCtrl::SaveRecoverData() {
  constexpr RecoverParam kLockedView{true, 7, 15};
  // During a lock or a limit the destinations do not belong to normal following, so distance 7 and
  // pitch 15 are stored instead.
  _RecoverParam =
      IsLockFaceToPos() || mIsLimitedByHostBuff ? kLockedView : RecoverParam{true, mDistanceDes, mPitchDes};
}

void GameCamCtrl::Recover() {
  // Reading and clearing the mark in one step makes a second call do nothing.
  if (!std::exchange(_RecoverParam.isValid, false)) return;
  mPitchDes = _RecoverParam.mPitchDes;
  mDistanceDes = _RecoverParam.mDistanceDes;
  // Keeps SetCameraFollowDest from replacing the restored pitch until it is reached.
  mIsRecover = true;
}

bool GameCamCtrl::IsLockFaceToPos() const { return _lockParam.IsActive(); }
void GameCamCtrl::ResetLockFack() { _lockParam.Reset(); }
void GameCamCtrl::LockCamForFight() { mIsLockCamForFight = true; }

void GameCamCtrl::LockFaceToPos(std::uint32_t timeInMilliSec, Vec3 pos,
                                const std::shared_ptr<LDObject>& target) {
  PATCHABLE(GameCamCtrl::LockFaceToPos, timeInMilliSec, pos, maybe(target));
}
void GameCamCtrl::RotateCamForFight() {}
void GameCamCtrl::SetYawDesForLockCam() {}
void GameCamCtrl::Set2DMode(bool yesOrNo) {}

}  // namespace Lodra
