// The base of all framework objects: an id, a transform, timed targets, and hooks for subclasses. Times are whole
// milliseconds.
#pragma once

#include <cstdint>
#include <string>

#include "engine/core/object.h"
#include "engine/core/run.h"
#include "engine/types/lent.h"
#include "framework/helper/counter.h"
#include "framework/names.h"

namespace Lodra {

inline constexpr Vec3 kWorldUp{0, 1, 0};
inline constexpr Vec3 kWorldForward{0, 0, 1};
// True when they are less than 0.00001 apart.
inline bool AlmostEqual(Vec3 a, Vec3 b) { return (a - b).SquaredLength() < 1e-10f; }

// Whole milliseconds, rounded down, as the framework counts time.
inline std::uint32_t Milliseconds(float seconds) {
  return static_cast<std::uint32_t>(std::max(seconds, 0.0f) * 1000);
}

// Base of classes that own components. A component points back to its owner.
class ComponentOwner : public Lent {
 public:
  ComponentOwner() = default;
  ComponentOwner(const ComponentOwner&) = delete;
  virtual ~ComponentOwner() = default;
};

NAMED_ENUM(ACTIONLAYER, NONE = 0, SKILL_LAYER = 30, BUFF_LAYER = 50, DEATH_LAYER = 80)

// Owned by std::shared_ptr; references are std::weak_ptr.
class LDObject : public ComponentOwner {
 public:
  enum OBJECT_CLASS : std::int32_t {
    OCID_OBJECT,
    OCID_PLAYER,
    OCID_LOCALPLAYER,
    OCID_NETPLAYER,
    OCID_LOGINPLAYER,
    OCID_SERVNPC,
    OCID_MONSTERNPC,
    OCID_PETNPC,
    OCID_MATTER,
    OCID_SUBOBJ,
    OCID_COUNT
  };
  enum SpinningDir : std::int32_t { SPINNING_LEFT, SPINNING_RIGHT };

  LDObject();
  ~LDObject() override;

  // --- Plain values for scripts and subclasses
  bool BornInSight = false;
  std::uint32_t BornStamp = 0;
  OBJECT_CLASS ClassID = OCID_OBJECT;
  float DistToCameraH = 0;
  float DistToHost = 9000000, DistToHostH = 9000000;
  Vec3 GroundNormal;  // not used by SetDir, which reads mGroundNormal
  bool InfoChange = false;
  float LoadTime = 0;
  float TouchRadius = 0;
  bool UseGroundNormal = false;  // SetDir follows the slope of the ground

  std::int64_t GUID() const;  // the first object has 1
  bool IsElsePlayer() const;

  // --- Its own transform: an empty scene object at the origin, created at the first use. Subclasses with a visible
  // scene object move that one separately.
  Object* ObjTransform();
  void SetObjTransform(Object* transform);  // destroys the old one at once
  void SetParent(Object* parent);           // null changes nothing
  Vec3 GetPos();
  Vec3 GetDir();
  Vec3 GetRight();
  Vec3 GetUp();
  void SetPos(Vec3 pos);
  virtual void SetPosandDir(const Object* t);
  // A direction of length 0 changes nothing, here and below.
  virtual void SetDir(Vec3 dir);
  virtual void SetDir(Vec3 dir, Vec3 up);
  virtual void SetDir(const Quat& rotation);
  static float GetFixedAngle(float angle);  // 0..360, both included

  // --- Timed targets. With a time of 0, they apply at once; others are only stored, for subclasses.
  virtual void SetDestPos(Vec3 pos, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, std::uint32_t time);
  virtual void SetDestDir(Vec3 dir, Vec3 up, std::uint32_t time);
  virtual void SetDestObjScale(float scale, std::uint32_t time);
  // True during a turn of more than 5 degrees. Also sets direction and angle of the shorter way.
  bool IsSpinning(SpinningDir& spinningDir, float& angleDiff) const;

  float GetObjScale() const;
  virtual void SetObjScale(float scale);  // only stored; the transform does not change

  // --- The target to face, and the selected target. An id or a time of 0 ends the facing.
  virtual void LockFaceTo(std::int64_t idTarget, std::uint32_t time);
  bool LockingFace() const;
  virtual std::int64_t GetSelTarget();
  virtual void SetSelTarget(std::int64_t id);
  virtual Vec3 GetServerDir();
  virtual Vec3 GetServerPos();
  virtual void SetServerDir(Vec3 dir);
  virtual void SetServerPos(Vec3 pos);

  // --- Visibility
  bool Visible() const;
  void SetVisible(bool visible);
  void UpdateHideCounter();
  virtual void setLayer(int layer);
  virtual void setLayer(int layer, Object* t);  // and everything below it

  // --- Called by its owner or manager
  virtual void Tick(std::uint32_t deltime);
  virtual void LateUpdate(std::uint32_t deltime);
  virtual void Release();

  // --- Hooks; here they do nothing, or return the value behind them
  virtual bool CanSelect();  // true
  virtual void ChangeShape(std::uint32_t tid);
  virtual void CreateTextMan(Object* nametrans);
  virtual void GetHDirToSelTarget(Vec3& dir);
  virtual bool IsHide();           // false
  virtual bool IsInViewFrustum();  // true
  virtual void OnHideCounterFull();
  virtual void OnObjScaleChanged();
  virtual void OnSelected();
  virtual void OnUnSelected();
  virtual void SetGrayEffect(bool flag);
  virtual void SetTransparent(float trans);
  virtual void StopActionExceptDeath();
  virtual void StopAllLayerAction();
  virtual void StopLayerAction(ACTIONLAYER layer);
  virtual void UpdatePateName();
  bool IsResReady() const;  // false
  void ClearResReadyFlag();
  void CalculateDist();
  void PopInfo(const std::string& str);

 protected:
  Counter mCntLockFace, mCntObjScale, mCntPateText, mCntRotate, mCntTranslate;
  Vec3 mGroundNormal = kWorldUp;
  Counter mHideCounter;  // runs while the object is hidden
  std::int64_t mIDLockFaceTo = 0, mIDSelTarget = 0;
  float mObjScale = 1, mObjScaleEnd = 0, mObjScaleStart = 0;
  Quat mQuatEnd{0, 0, 0, 0}, mQuatStart{0, 0, 0, 0};
  std::uint32_t mResReadyFlag = 0;
  bool mRotate = false;  // turning toward mQuatEnd
  Vec3 mServerDir, mServerPos;
  Vec3 mTranslateEnd, mTranslateStart;

 private:
  Ref<Object> mTransform;
  bool mTransformMade = false;  // created by this object, and destroyed with it
  bool mVisible = true;
  const std::int64_t mGUID;
  static inline std::int64_t msGUID = 0;  // the latest id
  static const PerRun perRun_;
};

}  // namespace Lodra
