/*
 * Turns a value from 0 to 1 into the picture of a bar, and pointer contacts back into such a
 * value. Follow works out the value in the bar's local space and passes it to SetValue, which
 * clamps and stores it, redraws through the class's Show and then tells listeners.
 */
#include "engine/ui/bars.h"

#include "engine/assets/template.h"

namespace engine {

static const CanBeEmpty optional[] = {{Slider::description(), {"foreground", "thumb"}},
                                      {ScrollBar::description(), {"track", "thumb"}}};

void ValueBar::SetValue(float value, bool tell) {
  value = std::clamp(value, 0.0f, 1.0f);
  // Compares after clamping, so dragging on beyond an end tells nobody.
  const bool isNew = std::exchange(value_, value) != value;
  Show();
  if (isNew && tell) changed(value);
}

// --- Slider

void Slider::Show() {
  if (!foreground) return;
  foreground->fill = value_;
  if (!thumb) return;
  const Rect box = foreground->Box();
  Vec2 at = box.Center();
  // A backward fill starts at the far edge: value 0.25 puts the thumb at 0.75 of the box.
  const float share = IsBackward() ? 1 - value_ : value_;
  if (IsUpright())
    at.y = box.y + share * box.height;
  else
    at.x = box.x + share * box.width;
  thumb->SetPosition(
      foreground->object().ToWorld({at.x, at.y, foreground->object().ToLocal(thumb->position()).z}));
}

void Slider::Follow(const Contact& contact) {
  if (!foreground) return;
  const Rect box = foreground->Box();
  const Vec2 at = foreground->object().ToLocal(contact.world).XY();
  const float share = IsUpright() ? (at.y - box.y) / box.height : (at.x - box.x) / box.width;
  SetValue(IsBackward() ? 1 - share : share);
}

// --- Scroll bar

float ScrollBar::ThumbLength() const {
  return std::min(std::max(share_ * track->Height(), 2 * track->Width()), track->Height());
}

void ScrollBar::SetShare(float share) {
  share_ = std::clamp(share, 0.0f, 1.0f);
  Show();
}

void ScrollBar::SetVisible(bool visible) {
  if (visible_ == visible) return;
  visible_ = visible;
  for (Widget* part : object().InChildren<Widget>(true)) part->SetEnabled(visible);
  for (PointerTarget* part : object().InChildren<PointerTarget>(true)) part->SetEnabled(visible);
}

void ScrollBar::Show() {
  if (!track || !thumb) return;
  const Rect box = track->Box();
  // With a track 100 high, a thumb 20 long and value 0.5, the middle is 10 + 0.5 * 80 = 50 below
  // the top.
  const float length = ThumbLength(), middle = length / 2 + value_ * (box.height - length);
  thumb->SetHeight(length);
  thumb->object().SetPosition(track->object().ToWorld({box.Center().x, box.y + box.height - middle}));
}

void ScrollBar::Follow(const Contact& contact) {
  if (!track || !thumb) return;
  const float way = track->Height() - ThumbLength();
  // A thumb that fills the track cannot move, and "way" is a divisor below.
  if (way <= 0) return;
  const Vec2 at = track->object().ToLocal(contact.world).XY();
  const bool beside = contact.pressed && !thumb->Box().Contains(thumb->object().ToLocal(contact.world).XY());
  if (beside) {  // jumps there
    const Rect box = track->Box();
    return SetValue((box.y + box.height - at.y - ThumbLength() / 2) / way);
  }
  // Adds only the pointer's movement, so the thumb keeps its place under the pointer. Old minus
  // new, because y grows upwards and the value downwards.
  SetValue(value_ + (track->object().ToLocal(contact.world - contact.moved).y - at.y) / way);
}

}  // namespace engine
