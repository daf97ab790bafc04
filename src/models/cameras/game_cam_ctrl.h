// The camera that follows the target from behind. It turns with the target, obeys drags and zooms, and moves closer when
// a wall is in the way. A positive pitch looks down; a yaw of 0 looks along the world's forward axis.
#pragma once

#include <memory>

#include "engine/core/run.h"
#include "models/cameras/camera_ctrl.h"
#include "models/objects/ld_object.h"

namespace Lodra {

class GameCamCtrl : public CameraCtrl {
 public:
  static constexpr Vec3 INVALID_POS{9000000, 9000000, 9000000};

  // Distance and pitch to return to.
  struct RecoverParam {
    bool isValid = false;
    float mDistanceDes = 0, mPitchDes = 0;
  };
  // A target to look at for a time. Only scripts set it.
  struct LockParam {
    LockParam();
    Counter cnt;
    Vec3 pos;
    std::weak_ptr<LDObject> target;
    void Reset();
    bool IsActive() const;
    bool GetLookPos(Vec3& lookPos) const;
  };

  GameCamCtrl();

  bool Reset() override;
  void Tick(std::uint32_t deltime) override;
  void OnCamRotate(const LDMsg& msg) override;
  void Cut() override;
  void setCamPara(const CameraParameter& cp) override;
  float ClipPitchDegree(float& pitch) const override;

  void OnCamZooming(const LDMsg& msg);  // param1: steps away from the target
  void OnQuickRecover(bool directRecover, bool recoverDis);
  void resetToDefault();
  void setCameraRotationSpeed(float speed);  // as in CameraParameter
  void resetCameraRotationSpeed();
  void SetGameCamParam(float desDis, float desYaw, float desPitch);

  float CurOffset() const;  // the current distance
  float CurPitchDeg() const;
  float GetDestDistance() const;
  float GetDestPitch() const;
  float GetDestYaw() const;
  static float GetRealMaxDistance();
  static float GetZoomDistanceRate();
  float GetCamOffsetSpeed() const;
  // Degrees per second, depending on the remaining angle.
  float GetCamPitchSpeed(float fPitchDiff) const;
  float GetCamYawSpeed(float fYawDiff) const;
  static float ClipDegreeDiff(float fYawDiff);  // the shorter way round; 0 below 0.01 degrees
  float GetMovePitchDest(float& distance) const;

  // --- Steps of a tick
  void UpdateCameraCtrlInfo();
  void UpdateAutoOrientFlag();
  void UpdateCameraOrientation(std::uint32_t deltime);
  void UpdateCameraLookAtPos(std::uint32_t deltime);
  void UpdateCameraOffset(std::uint32_t deltime);
  void SetCameraFollowDest();

  void SaveRecoverData();
  void Recover();  // works once after each SaveRecoverData
  bool IsLockFaceToPos() const;
  void ResetLockFack();

  // --- For fights
  static constexpr float LockCamSpeed = 360, LockCamDrgee = 15, LockLimitCircular = 3, LockTransMax = 1;
  void LockCamForFight();

  // --- Hooks; here they do nothing
  void LockFaceToPos(std::uint32_t timeInMilliSec, Vec3 pos, const std::shared_ptr<LDObject>& target);
  void RotateCamForFight();
  void SetYawDesForLockCam();
  void Set2DMode(bool yesOrNo);

 private:
  enum Orient : std::uint32_t { kPitch = 1, kYaw = 2 };
  static float ClampDistance(float distance);  // to its limits

  // Scripts may change these. Speeds are degrees per second; _cameraOffsetSpeed is units per second.
  static inline float _minDistance = 2.5f, _maxDistance = 12, _zoomDistanceRate = 0.5f;
  static inline float _lookHeight = 1.8f;  // above the target's feet
  static inline float _camMinPitchSpeed = 20, _camMaxPitchSpeed = 90, _camMinYawSpeed = 0,
                      _camMaxYawSpeed = 60;
  // Limits of the pitch while following. The upper limit grows with the distance, from Low to High.
  static inline float _minMovePitchAngle = 0, _maxMovePitchAngleLow = 15, _maxMovePitchAngleHigh = 45;
  static inline float _cameraOffsetSpeed = 6, _defaultmCameraRotationSpeed = 0.001f;
  static inline float _followCamSpeedMin = 5;  // only for scripts
  static const PerRun perRun_;

  LockParam _lockParam;
  RecoverParam _RecoverParam;
  float _defaultPitch = 5, _defaultDistance = 4;
  // Bits of Orient: the angles that approach their destination automatically.
  std::uint32_t mAutoOrientMask = kPitch;
  float mDistanceCur = 4, mDistanceDes = 4;
  bool mIsAutoSetCamForFight = false;  // a fight sets the destinations
  bool mIsLimitedByHostBuff = false;   // a state of the target holds the camera
  bool mIsLockCamForFight = false;
  bool mIsQuickRecover = false, mIsRecover = false;
  float mPitch = 5, mPitchDes = 5;
  float mQuickRecoverSpeed = 720;
  float mSkillCtrlCamOffsetSpeed = 70;  // only for scripts
  Vec3 mViewPos;                        // the point it looks at
  float mYaw = 0, mYawDes = 0;
  float mCameraRotationSpeed = _defaultmCameraRotationSpeed, mCamOffsetSpeed = _cameraOffsetSpeed;
};

}  // namespace Lodra
