// Stands on the thing that the camera follows, in the scene where cameras are tuned: makes the camera manager, leads it
// every frame, and obeys keys. G reads the camera's place, H puts it back there, F1 shows what all this means.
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

  // For developers: another controller leads the camera, from where it is, or by the clip below.
  void Lead(CTRL_TYPE type);
  std::string clip;  // of the cameras that play one

  void getPara();
  static Vec3 GetVec3ByString(const std::string& p_sVec3);  // of three numbers; else zero
  static Vec3 Parse(const std::string& name);               // of the first three

  Vec3 GetPos() override;
  Vec3 GetDir() override;
  bool LockingFace() override;
  bool IsMoving() override;
  float GetMoveSpeed() override;
  Vec3 GetLastPos() override;
  Vec3 GetVelocity() override;

 private:
  CameraCtrl* Switch(CTRL_TYPE type);  // the controller that leads from now on; null when there is none
  void ApplyPara();
  void ShowHelp(bool whole);

  Vec3 lastPos;
  CTRL_TYPE lastCameraType = CTRL_TYPE::INVALID;
};

}  // namespace Lodra
