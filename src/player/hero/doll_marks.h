// What dolls leave on the ground: the circle that shows how far one reaches, and the fire after it.
#pragma once

#include "engine/assets/template.h"
#include "engine/core/object.h"
#include "engine/core/patch.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/math/curve.h"
#include "framework/names.h"

namespace QV {

// The circle: "法阵", with "旋转向心粒子" and "波纹" about it. It fades by itself when its doll does not put it away.
class DollMark : public Component {
 public:
  Curve colorCurve;  // its alpha while it fades, over 0.3 s
  RECORD(DollMark, colorCurve)

  float lifetimeMax = 10, lifetime = 0;
  bool isDie = false;
  bool CanBoomByPlayer = true;

  void Birth();
  void Boom();  // only before its time is over
  void BoomForce();

  void OnCreate() override;
  void OnUpdate() override;

 protected:
  virtual Routine Stop();
  Routine Fade();
  void ShowCircle(float alpha);
  void ShowAround(bool shown);

  Ref<SpriteRenderer> fz;
  Ref<Object> xz, bw;
};

// Of dolls that are made to burst: it bursts too.
class DollNeed : public DollMark {
 public:
  std::shared_ptr<Template> boom;
  RECORD(DollNeed, boom)

 protected:
  Routine Stop() override;
};

// Of dolls that are made to hold enemies
class DollBNeed : public DollMark {
 public:
  RECORD(DollBNeed)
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
