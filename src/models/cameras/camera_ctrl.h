// Base of the camera controllers. A controller only calculates position and direction; the manager applies them to the
// camera after each tick. Angles are degrees, times whole milliseconds.
#pragma once

#include "engine/core/patch.h"
#include "engine/math/vector.h"
#include "engine/types/lent.h"
#include "framework/event_types.h"
#include "framework/helper/counter.h"
#include "framework/names.h"

namespace Lodra {

using QV::LDMsg;

class CamAnimPlay;

// The target that the camera follows. Before it is destroyed, remove it from the manager with setCamTarget(nullptr).
class ICamTarget {
 public:
  virtual ~ICamTarget() = default;
  virtual Vec3 GetPos() = 0;
  virtual Vec3 GetDir() = 0;
  virtual bool LockingFace() = 0;  // true while it keeps facing something, wherever it walks
  virtual bool IsMoving() = 0;
  virtual float GetMoveSpeed() = 0;
  virtual Vec3 GetLastPos() = 0;  // in the last frame
  virtual Vec3 GetVelocity() = 0;
};

// The settings of the game camera; a scene can store them.
struct CameraParameter {
  float _defaultPitch = 5;
  float _defaultDistance = 4;
  // Factor of the turning speeds; 0.001 is normal.
  float _defaultCameraRotationSpeed = 0.001f;
  float _defaultCamOffsetSpeed = 6;  // units per second
  RECORD(CameraParameter, _defaultPitch, _defaultDistance, _defaultCameraRotationSpeed,
         _defaultCamOffsetSpeed)
};

class CameraCtrl : public Lent {
 public:
  CLASS_ENUM(CTRL_TYPE, INVALID = 0, LOGIN, GAME, ANIM, FREE, HOME, LOCK, FIXED)
  explicit CameraCtrl(CTRL_TYPE type = CTRL_TYPE::INVALID);
  CameraCtrl(const CameraCtrl&) = delete;
  virtual ~CameraCtrl() = default;

  CTRL_TYPE CtrlType;
  Vec3 Pos() const;
  Vec3 Dir() const;
  Vec3 Right() const;
  Vec3 Up() const;

  virtual bool Reset();
  virtual void SetPos(Vec3 pos);
  virtual void SetDir(Vec3 dir);
  virtual void SetDir(Vec3 dir, Vec3 up);
  // Moves or turns evenly within that time. A new destination replaces the last one.
  virtual void SetDestPos(Vec3 pos, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time);
  virtual void Tick(std::uint32_t deltime);
  virtual void OnCamRotate(const LDMsg& msg);  // a drag of param1 and param2 pixels
  virtual void Cut();                          // jumps to its destination
  virtual void setCamPara(const CameraParameter& cp);
  void Apply();  // sets position and direction once more

  virtual float ClipPitchDegree(float& pitch) const;
  static float ClipYawDegree(float fYawDeg);  // 0..360, both included
  // Degrees per pixel: a drag across the whole width is a full turn, across the whole height half a turn.
  static float GetDegreePixcelRatioWidth();
  static float GetDegreePixcelRatioHeight();

 protected:
  static ICamTarget* Target();        // the manager's target; null without a manager or a target
  void Turn(float pitch, float yaw);  // sets the direction
  // Turns with a drag: to the sides and, with `bothWays`, also up and down.
  void Drag(const LDMsg& msg, float& pitch, float& yaw, bool bothWays);
  static Vec2 DragDegrees(const LDMsg& msg);  // the turn of a drag: yaw and pitch
  void Follow(const CamAnimPlay& clip);       // takes position and direction from the clip

 private:
  Counter mCntRotate, mCntTrans;
  Vec3 pos_, mPosEnd, mPosStart;
  Quat mQuatEnd, mQuaternion, mQuatStart;
  bool mRotate = false, mTrans = false;  // turning, moving
};
using CTRL_TYPE = CameraCtrl::CTRL_TYPE;

}  // namespace Lodra
