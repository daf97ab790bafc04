// A line of text that drifts over the screen and disappears by itself. UIService::ShowFloatText opens it; several stand
// below each other.
#pragma once

#include <string>

#include "engine/ui/label.h"
#include "engine/ui/tween.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIFloatTip : public UIBase {
 public:
  Ref<Label> desLabel;
  Ref<PositionTween> tweenPos;
  RECORD(UIFloatTip, desLabel, tweenPos)

  using UIBase::Show;
  void Show(const std::string& des, const Color& color);

 private:
  int FreeRow() const;

  int row_ = -1;  // counted from above
};

}  // namespace QV
