// A large picture that the player moves and zooms: by dragging, with the wheel or two fingers around the place where they
// are, with keys or a pad's stick around the middle. Zooming and gliding never lead beyond the picture's edges; a drag does
// so against resistance, and the picture comes back.
//
// Its object is a widget as large as the picture, and has everything on it below. Places are in layout units from the middle
// of the screen.
#pragma once

#include "engine/core/run.h"
#include "engine/ui/widget.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UISecondMap;

class UIDragScrollView2 : public Component, public PointerFollower {
 public:
  Ref<Object> map;  // a picture behind, which moves along
  float dampingfactor = 1, fixeddamping = 5;
  float t = 0.6f;  // the size now
  RECORD(UIDragScrollView2, map, dampingfactor, fixeddamping, t)

  Ref<UISecondMap> uiSecondMap;  // its screen
  static inline float minsize = 0.5f, maxsize = 0.8f;

  bool Enable() const;

  Vec3 GetLimitPos(float x, float y, float z) const;
  void Zoom(float delta, Vec3 around);  // a place in the world, which stays where it is
  void ZoomByKeys(float delta);         // around the middle

  void DelayMoveMapCenterForce(Vec3 point);  // a place in the world, to the middle at once
  void MoveMapToCameraCenter(Vec3 point);    // the same in half a second

  void Follow(const Contact& contact) override;
  bool Turn(float wheelNotches) override;

  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  Vec2 Room() const;
  Vec3 Centred(Vec3 point) const;
  void Drag(Vec2 step);
  bool Pinch();
  Routine DelayMoveMapCenter(Vec3 point);

  RoutineSlot glide_;
  bool enable = true, held_ = false;
  Vec2 momentum_;           // units a frame
  float fingersApart_ = 0;  // pixels; 0: there are not two
  static const PerRun perRun_;
};

}  // namespace QV
