// The simpler camera controllers: free flight, at home, before the login, at a fixed angle, at a fixed place.
#pragma once

#include <memory>

#include "engine/core/run.h"
#include "models/cameras/cam_animation.h"
#include "models/cameras/camera_ctrl.h"

namespace Lodra {

// Free flight: drags turn the camera, pushes move it.
class FreeCamCtrl : public CameraCtrl {
 public:
  // Bits of a push. Of two opposite ones, the first counts.
  enum Push : std::uint32_t {
    PUSH_FORWARD = 1,
    PUSH_BACK = 2,
    PUSH_LEFT = 4,
    PUSH_RIGHT = 8,
    PUSH_UP = 16,
    PUSH_DOWN = 32
  };
  static constexpr float CAM_MOVE_SPEED = 6;  // thousandths of a unit per second
  FreeCamCtrl();
  bool Reset() override;  // starts from the camera's position
  void OnCamRotate(const LDMsg& msg) override;
  void OnCameraPush(const LDMsg& msg);  // param1: the bits; send it in every frame

 private:
  float mPitch = 15, mYaw = 0;
};

// Drags turn it to the sides; in the 3D state, also up and down.
class HomeCamCtrl : public CameraCtrl {
 public:
  CLASS_ENUM(State, CAMERA_2D = 0, CAMERA_3D = 1)
  static constexpr float CAM_MOVE_SPEED = 25;  // only for scripts
  HomeCamCtrl();
  bool Reset() override;
  void OnCamRotate(const LDMsg& msg) override;
  void ChangeState();
  bool is3DState() const;

  // --- Hooks; here they do nothing
  void ChangeTo2D();
  void Init();
  void OnCameraPush(const LDMsg& msg);

 private:
  float limitMaxX = 0, limitMaxZ = 0, limitMinX = 0, limitMinZ = 0;  // only for scripts
  float mPitch = 15, mYaw = 0;
  State state = State::CAMERA_2D;
};

// Glides to a point and plays a clip there.
class LoginCamCtrl : public CameraCtrl {
 public:
  CLASS_ENUM(WATCH_STATE, FIXED = 0, CHANGE_POS = 1, PLAY_ANIM = 2)
  struct WatchParam {
    WatchParam();
    std::shared_ptr<CamAnimPlay> CamAnim;  // may be null
    Vec3 CamDir, CamPos;
  };
  LoginCamCtrl();
  void Tick(std::uint32_t deltime) override;
  void StartWatch(const std::shared_ptr<WatchParam>& param);  // null only ends the current one
  void EndCurWatch();
  void FixPosDir(Vec3 pos, Vec3 dir);

 private:
  Counter mCntGlide;
  std::shared_ptr<WatchParam> mCurWatch;
  WATCH_STATE mWatchState = WATCH_STATE::FIXED;
};

// Keeps an offset and an angle relative to the target's direction. Follows smoothly, but jumps when it is far behind.
class LockViewAngleCamera : public CameraCtrl {
 public:
  LockViewAngleCamera();
  void setCameraPos(Vec3 pos, Vec3 dir);  // an offset, and degrees
  void Tick(std::uint32_t deltime) override;
  void Cut() override;

 private:
  struct Placement {
    Vec3 pos, dir;
  };
  static Placement PlacementFor(ICamTarget& target, Vec3 offset, Vec3 degrees, float seconds);
  Vec3 mPos, mDir, mLastPos, mLastDir;
  // A gap of this width is closed at once; of a smaller gap, the share gap / cacheDis is closed in each tick.
  static inline float cacheDis = 3.6f;
  static inline float cacheAngle = 90;  // only for scripts
  static const PerRun perRun_;
};

// Stays at its position.
class FixedPositionCamCtrl : public CameraCtrl {
 public:
  FixedPositionCamCtrl();
};

}  // namespace Lodra
