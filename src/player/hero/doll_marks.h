// Marks that dolls leave on the ground: the circle of their range, and the fire after an explosion.
#pragma once

#include "fx/mesh_cut.h"

namespace QV {

// The circle, with its particles "旋转向心粒子" and "波纹". The doll puts it away; otherwise it breaks or fades after its
// lifetime.
class DollMark : public BreakRect {
 public:
  RECORD(DollMark)
  void Birth() override;

 protected:
  Routine Stop() override;
  void ShowAround(bool shown);
};

class DollExplodeRemain : public Component {
 public:
  float hitRangeX = 2.5f;  // half the width of the burning oval
  RECORD(DollExplodeRemain, hitRangeX)

  float activeTime = 5, timeCount = 0, harmInterval = 0;  // seconds
  int harm = 0;

  void Init(int everyHarm);  // harm of each burn; call before showing the fire
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  Ref<Object> meshGo;
};

}  // namespace QV
