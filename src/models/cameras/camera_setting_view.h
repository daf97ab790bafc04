// For the scene where cameras are tuned, on the object that the camera follows: makes the camera manager, updates it
// in every frame, and reads keys. G reads the camera's place, H puts it back there, F1 shows help.
#pragma once

#include <optional>
#include <string>

#include "engine/ui/label.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

class CameraSettingView : public Component, public ICamTarget {
 public:
  CTRL_TYPE CameraType = CTRL_TYPE::LOCK;  // may change at any time
  bool _isMoving = false;                  // walks toward the world's forward
  float _moveSpeed = 1;
  bool _isAutoRotate = false;
  float _rotateSpeed = 1;              // degrees a frame
  std::optional<CameraParameter> _cp;  // of the game camera; written to it every frame
  std::string pos, rot;                // of the camera, "x, y, z"
  Ref<Label> descText;                 // the help
  Ref<Object> image;                   // behind it
  RECORD(CameraSettingView, CameraType, _isMoving, _moveSpeed, _isAutoRotate, _rotateSpeed, _cp, pos, rot,
         descText, image, clip)

  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

  // For developers: switches to another controller, which begins at the camera's place or plays the clip below.
  void Lead(CTRL_TYPE type);
  std::string clip;  // for the controllers that play one

  void getPara();
  static Vec3 GetVec3ByString(const std::string& p_sVec3);  // reads three numbers; else zero
  static Vec3 Parse(const std::string& name);               // reads the first three numbers

  Vec3 GetPos() override;
  Vec3 GetDir() override;
  bool LockingFace() override;
  bool IsMoving() override;
  float GetMoveSpeed() override;
  Vec3 GetLastPos() override;
  Vec3 GetVelocity() override;

 private:
  CameraCtrl* Switch(CTRL_TYPE type);  // returns the new controller; null when there is none
  void ApplyPara();
  void ShowHelp(bool whole);

  Vec3 lastPos;
  CTRL_TYPE lastCameraType = CTRL_TYPE::INVALID;
};

}  // namespace Lodra
