/*
 * Collects the children once in InitGrid(), then switches them on or off whenever the clip area of
 * the panel moves. Without a panel that has a ScrollView, nothing is switched.
 */
#include "windows/wrap_grid.h"

namespace Lodra {

void UIWrapGrid::OnStart() { InitGrid(); }

void UIWrapGrid::OnDestroy() { moved_.Remove(); }

void UIWrapGrid::InitGrid() {
  mPanel = object().InParents<Panel>();
  const auto* scroll = mPanel ? mPanel->object().Get<ScrollView>() : nullptr;
  mChildren.assign(object().children().begin(), object().children().end());
  std::ranges::sort(mChildren, {}, [](const Ref<Object>& child) { return child->name; });
  // Dropped before a new one is added, so repeated calls of InitGrid() leave one subscription.
  moved_.Remove();
  if (!scroll) return;
  moved_ = mPanel->clipMoved.Add([this](Panel& panel) { OnMove(panel); });
  if (scroll->horizontal != scroll->vertical) mHorizontal = scroll->horizontal;
  WrapContent();
}

void UIWrapGrid::OnMove(Panel& panel) { WrapContent(); }

void UIWrapGrid::WrapContent() {
  constexpr float kMargin = 100;
  if (!mPanel) return;
  const Mat4 toPanel = mPanel->object().LocalToWorld().Inverse() * object().LocalToWorld();
  const Rect area = mPanel->ClipArea();
  const float low = mHorizontal ? area.x : area.y, length = mHorizontal ? area.width : area.height;
  for (const Ref<Object>& child : mChildren) {
    if (!child) continue;
    const auto* target = child->Get<PointerTarget>();
    // A pressed child keeps its state, so it is not switched off in the middle of a drag.
    if (target && target->IsPressed()) continue;
    const Vec3 place = toPanel.Point(child->localPosition());
    const float at = mHorizontal ? place.x : place.y;
    // Only the child's position counts, not its size. With low = -200 and length = 400, it is
    // active between -300 and 300.
    child->SetActive(at > low - kMargin && at < low + length + kMargin);
  }
}

}  // namespace Lodra
