/*
 * Puts a new tip into the highest free row, fits its plate to the text and colour, and closes it
 * when its tween has finished.
 */
#include "ui/tips/float_tip.h"

#include "engine/core/world.h"
#include "engine/ui/picture.h"

namespace QV {

// Layout units.
constexpr float kPlateMargin = 120;  // extra width of the plate beside the text
constexpr float kRowHeight = 110;    // from one tip to the next

constexpr Color kDarkPlateColor{0.16f, 0.15f, 0.24f, 1};

// The weights add up to 1: yellow gives 0.3 + 0.6 = 0.9 and is light, pure red gives 0.3 and is
// not.
static bool IsLight(const Color& c) { return 0.3f * c.r + 0.6f * c.g + 0.1f * c.b > 0.5f; }

void UIFloatTip::Show(const std::string& des, const Color& color) {
  row_ = FreeRow();
  object().SetLocalPosition(object().localPosition() - Vec3{0, kRowHeight * static_cast<float>(row_), 0});
  desLabel->text = des;
  desLabel->color = color;
  if (auto* plate = tweenPos->object().Get<SpriteWidget>()) {
    plate->SetWidth(desLabel->Width() + kPlateMargin);
    if (IsLight(color)) plate->color = kDarkPlateColor;
  }
  tweenPos->finished.Add(WhileThere(this, [this] { Close(nullptr); }));
  tweenPos->SetEnabled(true);
  tweenPos->PlayForward();
}

// A new tip's own row_ is still -1 and blocks nothing. With rows 0 and 2 taken, it gets row 1.
int UIFloatTip::FreeRow() const {
  const auto others = World::Get().All<UIFloatTip>();
  int row = 0;
  while (std::ranges::any_of(others, [&](const UIFloatTip* tip) { return tip->row_ == row; })) ++row;
  return row;
}

}  // namespace QV
