#include "screens/maps/ui_drag_scroll_view2.h"

#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/screen_root.h"
#include "screens/maps/ui_second_map.h"

namespace QV {

namespace {

constexpr float kZoomStep = 0.49f;       // change of scale for a wheel's turn of 1
constexpr float kNotchTurn = 0.1f;       // wheel's turn for one notch
constexpr float kPinchTurn = 1;          // wheel's turn for fingers that move a screen's height apart
constexpr float kPinchDistance = 0.04f;  // part of the screen's height; less is a tap beside a resting thumb
constexpr float kMaxStep = 54;           // units per frame
constexpr float kMomentumLeft = 0.9f;    // share of the momentum that is left after a frame
constexpr float kReturnShare = 0.2f;     // share of the way back per frame
constexpr float kGlideSeconds = 0.5f;

Vec2 VisibleSize() {
  const ScreenRoot* root = ScreenRoot::Get();
  return root ? root->Visible() : Vec2{1920, 1080};
}

Vec2 Limited(Vec2 step) {
  return {std::clamp(step.x, -kMaxStep, kMaxStep), std::clamp(step.y, -kMaxStep, kMaxStep)};
}

}  // namespace

const PerRun UIDragScrollView2::perRun_(minsize, maxsize);

void UIDragScrollView2::OnCreate() {
  uiSecondMap = object().InParents<UISecondMap>();
  SetScale(object(), t);
}

bool UIDragScrollView2::Enable() const { return enable && !(uiSecondMap && uiSecondMap->DrawMode); }

// --- Edges

// Returns how far the picture can move from the middle; negative when it is smaller than the screen.
Vec2 UIDragScrollView2::Room() const {
  const auto* rect = object().Get<Widget>();
  return ((rect ? rect->Size() * object().localScale().XY() : Vec2{}) - VisibleSize()) / 2;
}

// A picture smaller than the screen is aligned with the screen's right and upper edges.
Vec3 UIDragScrollView2::GetLimitPos(float x, float y, float z) const {
  const Vec2 room = Room();
  return {std::max(std::min(x, room.x), -room.x), std::max(std::min(y, room.y), -room.y), z};
}

// --- Dragging

void UIDragScrollView2::Drag(Vec2 step) {
  const Vec3 place = object().localPosition();
  const Vec2 room = Room();
  const auto slow = [this](float step, float at, float most) {
    const float inside = (step > 0 ? at : -at) - most;  // how far the rear edge is inside the screen
    return inside > 0 ? fixeddamping / (fixeddamping + inside * dampingfactor) : 1;
  };
  step.x *= slow(step.x, place.x, room.x);
  step.y *= slow(step.y, place.y, room.y);
  object().SetLocalPosition(place + Limited(step));
}

void UIDragScrollView2::Follow(const Contact& contact) {
  held_ = !contact.released;
  if (contact.pressed) momentum_ = {};
  if (!contact.dragged || contact.released || !Enable() || fingersApart_ > 0) return;
  if (uiSecondMap && (uiSecondMap->HasSelected() || uiSecondMap->IsMoved(contact.holder.get()))) return;
  const Vec2 step = object().parent()->LocalToWorld().Inverse().Vector(contact.moved).XY();
  Drag(step);
  momentum_ = Limited(Lerp(momentum_, step, 0.4f));
}

void UIDragScrollView2::OnLateUpdate() {
  if (!Pinch() && !held_ && Enable()) {
    if (momentum_ != Vec2{}) Drag(momentum_);
    momentum_ = momentum_.Length() < 0.5f ? Vec2{} : momentum_ * kMomentumLeft;
    const Vec3 place = object().localPosition(), home = GetLimitPos(place.x, place.y, place.z);
    if (home != place)
      object().SetLocalPosition(Distance(home, place) < 1 ? home : Lerp(place, home, kReturnShare));
  }
  if (!map) return;
  map->SetPosition(object().position());
  map->SetLocalScale(object().localScale());
}

// --- Zooming

void UIDragScrollView2::Zoom(float delta, Vec3 around) {
  if (!Enable()) return;
  const float next = t + kZoomStep * delta;
  const bool fits = delta < 0 ? next > minsize : delta > 0 && next <= maxsize;
  if (!fits) return;
  t = next;
  const Vec3 anchor = object().ToLocal(around);
  SetScale(object(), t);
  object().SetPosition(object().position() + around - object().ToWorld(anchor));
  const Vec3 place = object().localPosition();
  object().SetLocalPosition(GetLimitPos(place.x, place.y, place.z));
}

void UIDragScrollView2::ZoomByKeys(float delta) {
  if (const ScreenRoot* root = ScreenRoot::Get()) Zoom(delta, root->object().position());
}

bool UIDragScrollView2::Turn(float wheelNotches) {
  if (const ScreenRoot* root = ScreenRoot::Get())
    Zoom(wheelNotches * kNotchTurn, root->FromPixel(input::MousePosition()));
  return true;
}

bool UIDragScrollView2::IsPinched() const { return pinched_; }

bool UIDragScrollView2::Pinch() {
  std::vector<Vec2> fingers;
  for (const input::Pointer& pointer : input::Pointers())
    if (pointer.id >= 0 && pointer.held) fingers.push_back(pointer.position);
  if (fingers.empty()) pinched_ = false;
  const float before = std::exchange(fingersApart_, 0);
  const ScreenRoot* root = ScreenRoot::Get();
  if (fingers.size() != 2 || !root) return false;
  fingersApart_ = std::max(Distance(fingers[0], fingers[1]), 1.0f);
  momentum_ = {};
  if (before == 0) pinchStart_ = fingersApart_;
  pinched_ |= std::abs(fingersApart_ - pinchStart_) > kPinchDistance * ScreenSize().y;
  if (before > 0)
    Zoom((fingersApart_ - before) / ScreenSize().y * kPinchTurn,
         root->FromPixel((fingers[0] + fingers[1]) / 2));
  return true;
}

// --- Centring

// Returns the position of the picture that brings the point to the middle of the screen.
Vec3 UIDragScrollView2::Centred(Vec3 point) const {
  return object().localPosition() - object().parent()->ToLocal(point);
}

void UIDragScrollView2::DelayMoveMapCenterForce(Vec3 point) {
  const Vec3 place = Centred(point);
  object().SetLocalPosition(GetLimitPos(place.x, place.y, 0));
}

void UIDragScrollView2::MoveMapToCameraCenter(Vec3 point) { glide_.Run(this, DelayMoveMapCenter(point)); }

Routine UIDragScrollView2::DelayMoveMapCenter(Vec3 point) {
  enable = false;
  momentum_ = {};
  const Vec3 target = Centred(point);
  for (float time = 0; time <= kGlideSeconds; time += World::Get().RealFrameTime()) {
    const Vec3 next = Lerp(object().localPosition(), target, time / kGlideSeconds);
    object().SetLocalPosition(GetLimitPos(next.x, next.y, 0));
    co_await NextFrame{};
  }
  enable = true;
}

}  // namespace QV
