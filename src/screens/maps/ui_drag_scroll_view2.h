// A large picture that the player moves by dragging. The wheel and two fingers zoom it around their position, keys and
// a pad's stick around the middle. Zooming and gliding stop at the picture's edges; a drag goes beyond them against
// resistance, and the picture slides back.
//
// Its object is a widget as large as the picture; everything on the picture is below it. Positions are in layout units
// from the middle of the screen.
#pragma once

#include "engine/core/run.h"
#include "engine/ui/widget.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UISecondMap;

class UIDragScrollView2 : public Component, public PointerFollower {
 public:
  Ref<Object> map;  // background that moves along
  float dampingfactor = 1, fixeddamping = 5;
  float t = 0.6f;  // current scale
  RECORD(UIDragScrollView2, map, dampingfactor, fixeddamping, t)

  Ref<UISecondMap> uiSecondMap;  // the screen it belongs to
  static inline float minsize = 0.5f, maxsize = 0.8f;

  bool Enable() const;

  Vec3 GetLimitPos(float x, float y, float z) const;
  void Zoom(float delta, Vec3 around);  // the world position `around` stays in place
  void ZoomByKeys(float delta);         // zooms around the middle

  void DelayMoveMapCenterForce(Vec3 point);  // centres a world position at once
  void MoveMapToCameraCenter(Vec3 point);    // centres it within half a second

  void Follow(const Contact& contact) override;
  bool Turn(float wheelNotches) override;
  bool IsPinched() const;  // true until the fingers that have zoomed are lifted: they choose nothing

  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  Vec2 Room() const;
  Vec3 Centred(Vec3 point) const;
  void Drag(Vec2 step);
  bool Pinch();
  Routine DelayMoveMapCenter(Vec3 point);

  RoutineSlot glide_;
  bool enable = true, held_ = false, pinched_ = false;
  Vec2 momentum_;           // units per frame
  float fingersApart_ = 0;  // pixels; 0 without two fingers
  float pinchStart_ = 0;    // how far they were apart at first
  static const PerRun perRun_;
};

}  // namespace QV
