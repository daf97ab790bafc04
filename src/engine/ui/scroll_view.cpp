/*
 * Scrolls by moving the object and shifting its panel's clip area the opposite way, so the window
 * stays in place while the content passes under it. No scroll position is stored: Measure derives
 * it from the content and the clip area. Drags move at once and may pass the edges, the wheel only
 * adds speed, and OnLateUpdate coasts, slows and springs back.
 */
#include "engine/ui/scroll_view.h"

#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/ui/layout.h"

namespace engine {

static const CanBeEmpty optionalBar(ScrollView::description(), {"verticalBar"});

namespace {

constexpr float kFriction = 5;     // how fast moving content slows down: exponential, per second
constexpr float kSpringRate = 12;  // how fast content returns to the edge: exponential, per second
constexpr float kWheelStep = 120;  // layout units for a notch of the wheel

// Length is negative when the content is smaller than the view: at -100, positions from -100 to 0
// are kept.
float Held(float position, float length) {
  return std::clamp(position, std::min(length, 0.0f), std::max(length, 0.0f));
}
Vec2 Held(Vec2 position, Vec2 length) { return {Held(position.x, length.x), Held(position.y, length.y)}; }

float Share(float position, float length) {
  return length == 0 ? 0 : std::clamp(position / length, 0.0f, 1.0f);
}

}  // namespace

void ScrollView::OnEnable() {
  // A view disabled during a drag may miss the release, and a held_ left true would stop
  // OnLateUpdate.
  held_ = false;
  UpdatePosition();
}

ScrollView::Range ScrollView::Measure() const {
  const Panel* panel = object().Get<Panel>();
  if (!panel) return {};
  const Rect content = ContentOf(object());
  Rect seen = panel->ClipArea();
  seen = {seen.x + panel->softness.x, seen.y + panel->softness.y, seen.width - 2 * panel->softness.x,
          seen.height - 2 * panel->softness.y};
  // Position counts from the content's left and top edges, y downwards. Content 1000 high with 400
  // seen gives length 600 and share 0.4.
  Range range{{seen.x - content.x, content.y + content.height - seen.y - seen.height},
              {content.width - seen.width, content.height - seen.height},
              content.height > seen.height ? seen.height / content.height : 1};
  if (!horizontal) range.position.x = range.length.x = 0;
  if (!vertical) range.position.y = range.length.y = 0;
  return range;
}

void ScrollView::Move(Vec2 by) {
  Panel* panel = object().Get<Panel>();
  if (!panel) return;
  const Vec2 way{-by.x, by.y};  // of the content
  // The position is in the parent's space, the clip offset in the object's own, so only the first
  // is scaled.
  object().SetLocalPosition(object().localPosition() + Vec3(way) * object().localScale());
  panel->MoveClip(-way);
}

void ScrollView::ShowBar(const Range& range) {
  if (!verticalBar) return;
  verticalBar->SetVisible(range.length.y > 0);
  verticalBar->SetShare(range.share);
  verticalBar->SetValue(Share(range.position.y, range.length.y), false);
  // Runs at every scroll step, so the handler is added only when the bar is another one; otherwise
  // handlers would pile up.
  if (std::exchange(heard_, verticalBar) == verticalBar) return;
  verticalBar->changed.Add([self = Ref(this)](float value) {
    if (self) self->ScrollTo({self->value().x, value});
  });
}

void ScrollView::UpdatePosition() { ScrollBy({}); }

void ScrollView::ScrollBy(Vec2 units) {
  Range range = Measure();
  const Vec2 to = Held(range.position + units, range.length);
  Move(to - range.position);
  range.position = to;
  ShowBar(range);
}

void ScrollView::ScrollTo(Vec2 share) {
  // Left-over speed would carry the content on from the chosen place.
  speed_ = {};
  const Range range = Measure();
  ScrollBy(share * range.length - range.position);
}

Vec2 ScrollView::value() const {
  const Range range = Measure();
  return {Share(range.position.x, range.length.x), Share(range.position.y, range.length.y)};
}

void ScrollView::Follow(const Contact& contact) {
  held_ = !contact.released;
  moves_ = true;
  if (contact.pressed) speed_ = {};
  if (!contact.dragged || contact.released) return;
  const Vec3 moved = object().LocalToWorld().Inverse().Vector(contact.moved);
  const Range range = Measure();
  const auto follow = [](float by, float position, float length) {
    if (length <= 0) return 0.0f;  // all content is visible
    // Beyond an edge the content follows at half the rate; OnLateUpdate brings it back after the
    // release.
    return position < 0 || position > length ? by / 2 : by;
  };
  const Vec2 by{follow(-moved.x, range.position.x, range.length.x),
                follow(moved.y, range.position.y, range.length.y)};
  Move(by);
  ShowBar(Measure());
  // Blending evens out jerky frames: 10 units in 0.02 seconds are 500 per second, of which a
  // resting view takes on 200.
  if (const float time = World::Get().RealFrameTime(); time > 0) speed_ = Lerp(speed_, by / time, 0.4f);
}

bool ScrollView::CanMove() const {
  const Vec2 length = Measure().length;
  return length.x > 0 || length.y > 0;
}

bool ScrollView::Turn(float wheelNotches) {
  const Vec2 length = Measure().length;
  // Under exponential friction the way covered is about speed / kFriction, so a notch adds 600 per
  // second to travel about 120 units.
  float* speed = vertical && length.y > 0 ? &speed_.y : horizontal && length.x > 0 ? &speed_.x : nullptr;
  if (!speed) return false;
  *speed -= wheelNotches * kWheelStep * kFriction;
  return moves_ = true;
}

void ScrollView::OnLateUpdate() {
  if (held_ || !moves_) return;
  const float time = World::Get().RealFrameTime();
  const Range range = Measure();
  const Vec2 beyond = range.position - Held(range.position, range.length);
  moves_ = speed_ != Vec2{} || beyond != Vec2{};
  Vec2 by = speed_ * time;
  // The spring replaces the speed here: 100 units beyond, a frame of 1/60 second moves back about
  // 18. The last half unit is closed at once, since the decay alone would not arrive.
  if (beyond != Vec2{}) {
    speed_ = {};
    by = beyond.Length() < 0.5f ? -beyond : beyond * (std::exp(-kSpringRate * time) - 1);
  }
  speed_ *= std::exp(-kFriction * time);
  // Decay alone would keep a tiny speed for long, and moves_ would stay true.
  if (speed_.Length() < 5) speed_ = {};
  Move(by);
  ShowBar(Measure());
}

}  // namespace engine
