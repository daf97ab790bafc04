// What dolls leave on the ground: the circle that shows how far one reaches, and the fire after it.
#pragma once

#include "fx/mesh_cut.h"

namespace QV {

// The circle: "法阵", with "旋转向心粒子" and "波纹" about it. It goes with its doll; when it outlives it, it breaks or
// fades by itself.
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
