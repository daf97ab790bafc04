// What dolls leave on the ground: the circle that shows how far one reaches, and the fire after it.
#pragma once

#include "fx/mesh_cut.h"

namespace QV {

// The circle: "法阵", with "旋转向心粒子" and "波纹" about it. It bursts with its doll, and fades by itself when it outlives it.
class DollMark : public BreakRect {
 public:
  RECORD(DollMark)
  void Birth() override;

 protected:
  Routine Stop() override;
  void ShowAround(bool shown);
};

// Of dolls that are made to burst: it breaks to pieces.
class DollNeed : public DollMark {
 public:
  RECORD(DollNeed)

 protected:
  Routine Stop() override;
};

// Of dolls that are made to hold enemies
class DollBNeed : public DollMark {
 public:
  RECORD(DollBNeed)
};

// A circle that opens, turning, as it lies on the ground.
class FaZhenAni : public Component {
 public:
  Curve sizeCurve, rotationspeedCurve;  // over the seconds since it began; degrees a frame
  RECORD(FaZhenAni, sizeCurve, rotationspeedCurve)
  void Play();
  void OnUpdate() override;

 private:
  float time = 0, rotationz = 0;
  bool play = false;
};

class DollExplodeRemain : public Component {
 public:
  float hitRangeX = 2.5f;  // of the oval that burns
  RECORD(DollExplodeRemain, hitRangeX)

  float activeTime = 5, timeCount = 0, harmInterval = 0;  // seconds
  int harm = 0;

  void Init(int everyHarm);  // before it is shown
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  Ref<Object> meshGo;
};

}  // namespace QV
