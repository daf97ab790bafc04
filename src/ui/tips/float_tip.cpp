#include "ui/tips/float_tip.h"

#include "engine/core/patch.h"
#include "engine/ui/picture.h"

namespace QV {

REGISTER(UIFloatTip)

constexpr float kSides = 120;  // layout units that the plate is wider than its text

void UIFloatTip::Init(const Value::List& data) {
  PATCHABLE(UIFloatTip::Init, data);
  BindChildren(object(), {{"tip/content", desLabel}, {"tip", tweenPos}});
  UIBase::Init({});
  useAlpha = false;
}

void UIFloatTip::Show(const std::string& des, const Color& color) {
  PATCHABLE_OVERLOAD(void(UIFloatTip::*)(const std::string&, const Color&), UIFloatTip::Show, des, color);
  if (!desLabel || !tweenPos) return Close(nullptr);
  desLabel->text = des;
  desLabel->color = color;
  if (auto* plate = tweenPos->object().Get<SpriteWidget>()) plate->SetWidth(desLabel->Width() + kSides);
  tweenPos->finished.Add([self = Ref(this)] {
    if (self) self->Close(nullptr);
  });
  tweenPos->SetEnabled(true);
  tweenPos->PlayForward();
}

}  // namespace QV
