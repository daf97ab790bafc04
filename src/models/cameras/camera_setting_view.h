// Belongs to the object that the camera follows in the scene for tuning cameras. Creates the camera manager and updates
// it in every frame. Key G stores the camera's position and rotation, H restores them, F1 shows help.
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
  float _rotateSpeed = 1;              // degrees per frame
  std::optional<CameraParameter> _cp;  // of the game camera; written to it every frame
  std::string pos, rot;                // of the camera, "x, y, z"
  Ref<Label> descText;                 // the help
  Ref<Object> image;                   // behind the help
  RECORD(CameraSettingView, CameraType, _isMoving, _moveSpeed, _isAutoRotate, _rotateSpeed, _cp, pos, rot,
         descText, image, clip)

  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

  // For developers: switches to another controller, which starts from the camera's position or plays `clip`.
  void StartController(CTRL_TYPE type);
  std::string clip;  // for the controllers that play one

  void getPara();
  static Vec3 GetVec3ByString(const std::string& p_sVec3);  // of three numbers; else zero
  static Vec3 Parse(const std::string& name);               // of the first three numbers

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
