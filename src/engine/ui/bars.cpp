#include "engine/ui/bars.h"

#include "engine/assets/template.h"

namespace engine {

REGISTER(ValueBar, Slider, ScrollBar)
static const CanBeEmpty optional[] = {{Slider::description(), {"foreground", "thumb"}},
                                      {ScrollBar::description(), {"track", "thumb"}}};

void ValueBar::SetValue(float value, bool tell) {
  value = std::clamp(value, 0.0f, 1.0f);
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
  switch (foreground->fillKind) {
    case Fill::Right:
      at.x = box.x + value_ * box.width;
      break;
    case Fill::Left:
      at.x = box.x + (1 - value_) * box.width;
      break;
    case Fill::Up:
      at.y = box.y + value_ * box.height;
      break;
    case Fill::Down:
      at.y = box.y + (1 - value_) * box.height;
      break;
    default:
      return;
  }
  thumb->SetPosition(
      foreground->object().ToWorld({at.x, at.y, foreground->object().ToLocal(thumb->position()).z}));
}

void Slider::Follow(const Contact& contact) {
  if (!foreground) return;
  const Rect box = foreground->Box();
  const Vec2 at = foreground->object().ToLocal(contact.world).XY();
  const float x = (at.x - box.x) / box.width, y = (at.y - box.y) / box.height;
  switch (foreground->fillKind) {
    case Fill::Right:
      return SetValue(x);
    case Fill::Left:
      return SetValue(1 - x);
    case Fill::Up:
      return SetValue(y);
    case Fill::Down:
      return SetValue(1 - y);
    default:
      return;
  }
}

// --- Scroll bar

float ScrollBar::Length() const { return vertical ? track->Height() : track->Width(); }
float ScrollBar::ThumbLength() const {
  const float thickness = vertical ? track->Width() : track->Height();
  return std::min(std::max(share_ * Length(), 2 * thickness), Length());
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
  const float length = ThumbLength(), middle = length / 2 + value_ * (Length() - length);
  const Vec2 at =
      vertical ? Vec2{box.Center().x, box.y + box.height - middle} : Vec2{box.x + middle, box.Center().y};
  vertical ? thumb->SetHeight(length) : thumb->SetWidth(length);
  thumb->object().SetPosition(track->object().ToWorld(at));
}

void ScrollBar::Follow(const Contact& contact) {
  if (!track || !thumb) return;
  const float way = Length() - ThumbLength();
  if (way <= 0) return;
  const Vec2 at = track->object().ToLocal(contact.world).XY();
  const bool beside = contact.pressed && !thumb->Box().Contains(thumb->object().ToLocal(contact.world).XY());
  if (beside) {  // jumps there
    const Rect box = track->Box();
    const float along = vertical ? box.y + box.height - at.y : at.x - box.x;
    return SetValue((along - ThumbLength() / 2) / way);
  }
  const Vec2 moved = at - track->object().ToLocal(contact.world - contact.moved).XY();
  SetValue(value_ + (vertical ? -moved.y : moved.x) / way);
}

}  // namespace engine
