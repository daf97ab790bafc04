// Owns the framework's camera and one controller of each kind; the current controller moves the camera. Drags and zooms
// arrive as notifications (CAM_ROTATE_BEGIN, CAM_ROTATE, CAM_ROTATE_END, CAM_ZOOMING) or as messages.
#pragma once

#include "engine/facade/facade.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"
#include "models/cameras/cam_animation.h"
#include "models/cameras/camera_ctrl.h"
#include "models/cameras/game_cam_ctrl.h"
#include "models/cameras/ld_camera.h"
#include "models/cameras/simple_cam_ctrls.h"

namespace Lodra {

class CamCtrlMgr : public SingletonNewFirst<CamCtrlMgr>, public IGameSubSystem {
 public:
  CamCtrlMgr();

  bool IsDragging = false;  // the player turns the camera

  void init() override;  // disables the camera, and registers the commands below
  void shutdown() override;
  void update(float deltaTime) override;  // seconds

  bool Tick(std::uint32_t deltime);
  void ApplyCamTrans(Vec3 pos, Vec3 dir);
  // With INVALID, no controller is current. `isReset` also resets a controller that is already current.
  void SetCurCamCtrl(CTRL_TYPE type, bool isReset);
  CameraCtrl* GetCurCameraCtrl() const;
  // Null unless that controller is the current one.
  AnimCamCtrl* GetCurCtrlAsAnim();
  FreeCamCtrl* GetCurCtrlAsFree();
  HomeCamCtrl* GetCurCtrlAsHome();
  GameCamCtrl& GetGameCamCtrl();
  LockViewAngleCamera& getLockViewAngleCamera();

  LDCamera& GetCamera();
  Object* GetMainCamTransform() const;
  ICamTarget* GetCamTarget() const;
  void setCamTarget(ICamTarget* player);
  void Enabled(bool isEnable);

  void StopCamAnimation();
  void OnJumpToInstance();
  void SwichTarget();
  void setCamPara(const CameraParameter& cp);
  void cut();
  bool ProcessMessage(const LDMsg& msg);  // ignores messages that are not for cameras

  // --- Walls. The near plane of the main camera must not cut into them.
  struct ClipPlaneVertexes {
    Vec3 UpperLeft, UpperRight, LowerLeft, LowerRight;
  };
  static void SetCollisionPara();  // to be called after a change of the main camera
  static ClipPlaneVertexes GetClipPlaneAt(Vec3 pos);
  // Returns how far the camera can move from `from` toward `to`; -1 when nothing is in the way.
  static float CheckCameraClipPlane(Vec3 from, Vec3 to);

 private:
  CameraCtrl* Find(CTRL_TYPE type);

  CameraCtrl* mCurCamCtrl = nullptr;
  LDCamera mCamera;
  AnimCamCtrl mAnimCamCtrl;
  FreeCamCtrl mFreeCamCtrl;
  GameCamCtrl mGameCamCtrl;
  HomeCamCtrl mHomeCamCtrl;
  LoginCamCtrl mLoginCamCtrl;
  LockViewAngleCamera mLockViewAngleCamera;
  FixedPositionCamCtrl mFixedPositionCamCtrl;
  Ref<Object> mMainCamTrans;
  ICamTarget* _camTarge = nullptr;

  static inline float halfFieldOfView = 0, planeAspect = 0, halfPlaneHeight = 0, halfPlaneWidth = 0;
  static inline std::uint32_t layerMask = kAllLayers;  // layers of the walls
};

class CamRotateBegin : public Command {
 public:
  void Execute(const Notification& notification) override;
};
class CamRotateCommand : public Command {  // body: Vec2, pixels since the last notification
 public:
  void Execute(const Notification& notification) override;
};
class CamRotateEnd : public Command {
 public:
  void Execute(const Notification& notification) override;
};
class CamZoomingCommand : public Command {  // body: float, steps away from the target
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace Lodra
