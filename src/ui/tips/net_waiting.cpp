/*
 * Counts overlapping waits, and shows the sign of waiting until the last of them has ended.
 */
#include "ui/tips/net_waiting.h"

#include "framework/helper/qv_helper.h"
#include "fx/frame_animations.h"
#include "ui/screen/widgets.h"

namespace QV {

constexpr std::uint32_t kWaitingText = 21001;
constexpr float kClearAlpha = 1 / 255.0f;

void UINetWaiting::Init() {
  // The object "animation" carries two of the widgets.
  BindChildren(object(),
               {{"animation", sprite}, {"animation", animation}, {"mask", mask}, {"netLabel", netLabel}});
  count = 0;
}

void UINetWaiting::Show(bool isShowText) {
  if (netLabel) netLabel->text = isShowText ? QVHelper::GetZhCnContent(kWaitingText) : "";
  ++count;
  object().SetActive(true);
  Run(ShowLater());
  if (isShowText) Cover(1);
}

Routine UINetWaiting::ShowLater() {
  if (!sprite || sprite->enabled()) co_return;
  // Counts real time, not the game's. The wait may end meanwhile, so count is read again
  // afterwards.
  co_await Seconds{showWaitTime, Clock::Real};
  if (sprite) sprite->SetEnabled(count > 0);
  Cover(count > 0 ? 1 : 0);
  if (animation) animation->SetEnabled(true);
}

void UINetWaiting::Hide() {
  // Two calls of Show need two of Hide. One Hide too many gives -1, which is set back to 0 so that
  // the next Show counts correctly.
  if (--count > 0) return;
  count = 0;
  if (sprite) sprite->SetEnabled(false);
  if (animation) animation->SetEnabled(false);
  Cover(kClearAlpha);
  object().SetActive(false);
}

void UINetWaiting::Cover(float alpha) {
  if (mask) mask->color = {1, 1, 1, alpha};
}

}  // namespace QV
