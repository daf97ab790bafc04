// Base of the camera controllers. A controller only says where the camera stands and where it looks; the manager
// places it there after each tick. Angles are degrees, times whole milliseconds.
#pragma once

#include "engine/types/lent.h"
#include "engine/core/patch.h"
#include "engine/math/vector.h"
#include "framework/event_types.h"
#include "framework/helper/counter.h"
#include "framework/names.h"

namespace Lodra {

using QV::LDMsg;

class CamAnimPlay;

// What the camera follows. Take it out of the manager (setCamTarget) before it is destroyed.
class ICamTarget {
 public:
  virtual ~ICamTarget() = default;
  virtual Vec3 GetPos() = 0;
  virtual Vec3 GetDir() = 0;
  virtual bool LockingFace() = 0;  // it keeps facing something, wherever it walks
  virtual bool IsMoving() = 0;
  virtual float GetMoveSpeed() = 0;
  virtual Vec3 GetLastPos() = 0;  // the position in the last frame
  virtual Vec3 GetVelocity() = 0;
};

// The settings of the game camera; a scene can store them.
struct CameraParameter {
  float _defaultPitch = 5;
  float _defaultDistance = 4;
  // Factor of the turning speeds; 0.001 is their normal speed.
  float _defaultCameraRotationSpeed = 0.001f;
  float _defaultCamOffsetSpeed = 6;  // units a second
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
  // Moves or turns there evenly, within that time. A new destination replaces the last one.
  virtual void SetDestPos(Vec3 pos, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time);
  virtual void Tick(std::uint32_t deltime);
  virtual void OnCamRotate(const LDMsg& msg);  // a drag: param1 and param2 in pixels
  virtual void Cut();                          // moves to its destination at once
  virtual void setCamPara(const CameraParameter& cp);
  void Apply();  // sets its place and direction once more

  virtual float ClipPitchDegree(float& pitch) const;
  static float ClipYawDegree(float fYawDeg);  // 0..360, both included
  // A drag across the screen is a full turn, one along its height half a turn.
  static float GetDegreePixcelRatioWidth();
  static float GetDegreePixcelRatioHeight();

 protected:
  static ICamTarget* Target();        // the manager's target; null without a manager or a target
  void Turn(float pitch, float yaw);  // looks in this direction
  // Turns with a drag: to the sides, and up and down where that is allowed.
  void Drag(const LDMsg& msg, float& pitch, float& yaw, bool bothWays);
  static Vec2 Dragged(const LDMsg& msg);  // how far a drag turns it, in degrees: yaw and pitch
  void Follow(const CamAnimPlay& clip);   // moves to where the clip is now

 private:
  Counter mCntRotate, mCntTrans;
  Vec3 pos_, mPosEnd, mPosStart;
  Quat mQuatEnd, mQuaternion, mQuatStart;
  bool mRotate = false, mTrans = false;  // it is turning, or moving
};
using CTRL_TYPE = CameraCtrl::CTRL_TYPE;

}  // namespace Lodra
