// A way to lead the camera. A controller only says where the camera stands and where it looks; the manager places it
// there after each tick. Angles are degrees, times whole milliseconds.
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

// What the camera follows. It leaves the manager before it goes.
class ICamTarget {
 public:
  virtual ~ICamTarget() = default;
  virtual Vec3 GetPos() = 0;
  virtual Vec3 GetDir() = 0;
  virtual bool LockingFace() = 0;  // it keeps facing something, wherever it walks
  virtual bool IsMoving() = 0;
  virtual float GetMoveSpeed() = 0;
  virtual Vec3 GetLastPos() = 0;  // a frame ago
  virtual Vec3 GetVelocity() = 0;
};

// How the game camera stands and turns; a scene can hold it.
struct CameraParameter {
  float _defaultPitch = 5;
  float _defaultDistance = 4;
  float _defaultCameraRotationSpeed = 0.001f;  // 0.001 turns as fast as the angles say
  float _defaultCamOffsetSpeed = 6;            // units a second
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
  // Evenly, within that time; from where it is when it was on the way already.
  virtual void SetDestPos(Vec3 pos, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time);
  virtual void Tick(std::uint32_t deltime);
  virtual void OnCamRotate(const LDMsg& msg);  // a drag: param1 and param2 in pixels
  virtual void Cut();                          // at once to where it is going
  virtual void setCamPara(const CameraParameter& cp);
  void Apply();  // sets its place and direction once more

  virtual float ClipPitchDegree(float& pitch) const;
  static float ClipYawDegree(float fYawDeg);  // 0..360, both included
  // A drag across the screen is a full turn, one along its height half a turn.
  static float GetDegreePixcelRatioWidth();
  static float GetDegreePixcelRatioHeight();

 protected:
  static ICamTarget* Target();        // the manager's; null without either
  void Turn(float pitch, float yaw);  // looks there
  // Turns with a drag: to the sides, and up and down where that is allowed.
  void Drag(const LDMsg& msg, float& pitch, float& yaw, bool bothWays);
  static Vec2 Dragged(const LDMsg& msg);  // how far a drag turns it, in degrees: yaw and pitch
  void Follow(const CamAnimPlay& clip);   // to where that leads now

 private:
  Counter mCntRotate, mCntTrans;
  Vec3 pos_, mPosEnd, mPosStart;
  Quat mQuatEnd, mQuaternion, mQuatStart;
  bool mRotate = false, mTrans = false;  // under way
};
using CTRL_TYPE = CameraCtrl::CTRL_TYPE;

}  // namespace Lodra
