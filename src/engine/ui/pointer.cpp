#include "engine/ui/pointer.h"

#include "engine/core/run.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/gui.h"
#include "engine/ui/screen_root.h"
#include "engine/ui/widget.h"

namespace engine {

namespace {

constexpr double kPairSeconds = 0.4;  // between the two clicks of a double click, at most

// Parts of the screen's height.
constexpr float kDragDistance = 0.01f;  // twice that for fingers
constexpr float kSlip = 0.1f;           // a hasty click may move so far where nothing can be dragged
constexpr float kPairDistance = 0.05f;  // between the two clicks of a double click, at most

struct Hand : Contact {
  Vec2 start;                  // where it was pressed, pixels
  bool isFree = false;         // it was pressed beside all screens and developer panels
  Ref<PointerTarget> hovered;  // under the mouse while its left button is up
  Ref<Component> follower;     // a PointerFollower
  bool follows = false;        // when it was pressed, the follower had something to move
};
std::vector<Hand> hands;
Contact current;
struct {
  double time = -kPairSeconds;
  Vec2 pixel;
  Ref<PointerTarget> target;
} lastClick;
const PerRun perRun(hands, current, lastClick);

// --- Finding

// The camera through which the pointer reaches the object.
const Camera* CameraOn(const Object& object) {
  const ScreenRoot* root = ScreenRoot::Get();
  if (root && root->camera && root->camera->Sees(object.layer)) return root->camera.get();
  const Camera* main = Camera::Main();
  return main && main->Sees(object.layer) ? main : nullptr;
}

// The sort key of a target: UI screens are in front of the world, then the drawing order counts.
std::pair<bool, DrawOrder> SortKey(const PointerTarget& target) {
  const Object& object = target.object();
  const Widget* widget = object.Get<Widget>();
  int depth = widget ? widget->depth : 0;
  if (!widget)  // takes the lowest depth of the widgets below it
    for (bool first = true; const Widget* below : object.InChildren<Widget>())
      depth = std::exchange(first, false) ? below->depth : std::min(depth, below->depth);
  return {CameraOn(object) != Camera::Main(), PanelView(object).Order(depth, target.Serial())};
}

bool IsTouchedAt(const PointerTarget& target, Vec2 pixel) {
  const Object& object = target.object();
  const Camera* camera = CameraOn(object);
  if (!camera) return false;
  const Vec3 world = camera->ScreenToPlane(pixel, object.position().z);
  if (!target.Contains(world)) return false;
  const PanelView view(object);
  return view.takesPointers && view.alpha > 0 && (!view.clip || view.clip->area.Contains(world.XY()));
}

// --- Telling

Vec3 WorldUnder(Vec2 pixel, const PointerTarget* about) {
  if (about)
    if (const Camera* camera = CameraOn(about->object()))
      return camera->ScreenToPlane(pixel, about->object().position().z);
  const ScreenRoot* root = ScreenRoot::Get();
  return root && root->camera ? root->camera->ScreenToPlane(pixel, 0) : Vec3{};
}

void Tell(const Hand& hand, const Ref<PointerTarget>& target, PointerEvent event) {
  if (!target) return;
  current = hand;
  target->Send(event);
}

// Updates the hovered target. One that appears under a resting mouse is not hovered before the mouse moves.
void Hover(Hand& hand, bool hasMoved) {
  if (hand.hovered == hand.over) return;
  Tell(hand, std::exchange(hand.hovered, hasMoved ? hand.over : nullptr), PointerEvent::HoverOut);
  Tell(hand, hand.hovered, PointerEvent::HoverOver);
}

void Press(Hand& hand) {
  hand.start = hand.pixel;
  hand.dragged = false;
  hand.holder = hand.over;
  hand.isFree = !gui::Covers(hand.pixel) && !(hand.over && hand.over->object().InParents<ScreenRoot>());
  auto* follower = hand.holder ? hand.holder->object().InParents<PointerFollower>() : nullptr;
  hand.follower = dynamic_cast<Component*>(follower);
  hand.follows = follower && follower->CanMove();
  Tell(hand, hand.holder, PointerEvent::Press);
}

void Move(Hand& hand, const Ref<PointerTarget>& before) {
  const float start = kDragDistance * ScreenSize().y * (hand.id < 0 ? 1 : 2);
  if (!hand.dragged && Distance(hand.pixel, hand.start) > start) {
    hand.dragged = true;
    Tell(hand, hand.holder, PointerEvent::DragStart);
  }
  if (hand.holder && before != hand.over) {
    Tell(hand, before, PointerEvent::DragOut);
    Tell(hand, hand.over, PointerEvent::DragOver);
  }
  if (hand.dragged && hand.moved != Vec3{}) Tell(hand, hand.holder, PointerEvent::Drag);
}

// The second click of a double click does not hit what the first one, its press or its release has brought under the
// pointer. Nor do the clicks of somebody who clicks on as fast, until he pauses.
void Click(const Hand& hand) {
  const double now = World::Get().RealTime();
  const bool isSecond = now - lastClick.time < kPairSeconds &&
                        Distance(hand.pixel, lastClick.pixel) < kPairDistance * ScreenSize().y;
  const bool isUnchanged = lastClick.target && pointers::FrontAt(lastClick.pixel) == lastClick.target;
  if (isSecond && !isUnchanged && lastClick.target != hand.holder) {
    lastClick.time = now;
    return;
  }
  lastClick = {now, hand.pixel, hand.holder};
  if (hand.holder && hand.holder->Active()) Tell(hand, hand.holder, PointerEvent::Click);
}

void LetGo(Hand& hand) {
  const bool isGone = hand.holder && !hand.holder->Active();  // hidden by its press
  const bool isOnHolder = isGone || (hand.holder && hand.over == hand.holder);
  Tell(hand, hand.holder, PointerEvent::Release);         // may close the screen
  const bool chooses = hand.id >= -1 && !hand.cancelled;  // only fingers and the left mouse button click
  const bool slips = !hand.follows && Distance(hand.pixel, hand.start) < kSlip * ScreenSize().y;
  const bool drags = hand.dragged && !slips;
  if (chooses && !drags && isOnHolder) Click(hand);
  if (hand.holder && hand.over != hand.holder) Tell(hand, hand.over, PointerEvent::DragOut);
  if (hand.dragged) Tell(hand, hand.holder, PointerEvent::DragEnd);
  hand.holder = nullptr;
}

void TellFollower(Hand& hand) {
  Component* follower = hand.follower.get();
  if (follower && follower->Active()) dynamic_cast<PointerFollower*>(follower)->Follow(current = hand);
  if (hand.released) hand.follower = nullptr;
}

void Update(Hand& hand, const input::Pointer& pointer) {
  const Vec2 last = hand.pixel;
  hand.pixel = pointer.position;
  hand.pressed = pointer.pressed;
  hand.released = pointer.released;
  hand.cancelled = pointer.cancelled;
  const Ref<PointerTarget> before = hand.over;
  hand.over = gui::Covers(hand.pixel) ? nullptr : pointers::FrontAt(hand.pixel);
  const PointerTarget* about = hand.holder ? hand.holder.get() : hand.over.get();
  hand.world = WorldUnder(hand.pixel, about);
  hand.moved = pointer.pressed ? Vec3{} : hand.world - WorldUnder(last, about);

  if (pointer.pressed) Press(hand);
  if (hand.holder && !hand.holder->Active()) LetGo(hand);  // disabled while it was pressed
  if (hand.holder && !pointer.pressed) Move(hand, before);
  TellFollower(hand);
  if (pointer.released) LetGo(hand);
  if (hand.id == -1 && !pointer.held) Hover(hand, hand.pixel != last);
}

void TurnWheel(const Hand& mouse) {
  if (!mouse.over) return;
  Tell(mouse, mouse.over, PointerEvent::Wheel);
  if (!mouse.over) return;
  for (const Object* object = &mouse.over->object(); object; object = object->parent())
    if (auto* follower = object->Get<PointerFollower>(); follower && follower->Turn(input::Wheel())) return;
}

void Run() {
  const auto now = input::Pointers();
  const std::vector<input::Pointer> all(now.begin(), now.end());
  const auto isGone = [&](const Hand& hand) {
    return std::none_of(all.begin(), all.end(), [&](const input::Pointer& p) { return p.id == hand.id; });
  };
  for (Hand& hand : hands)
    if (isGone(hand)) {
      hand.released = true;
      TellFollower(hand);
      LetGo(hand);
    }
  std::erase_if(hands, isGone);
  for (const input::Pointer& pointer : all) {
    auto hand = std::find_if(hands.begin(), hands.end(), [&](const Hand& h) { return h.id == pointer.id; });
    if (hand == hands.end()) {
      hand = hands.insert(hand, Hand{});
      hand->id = pointer.id;
      hand->pixel = pointer.position;
    }
    Update(*hand, pointer);
    if (pointer.id == -1 && input::Wheel() != 0) TurnWheel(*hand);
  }
}

}  // namespace

// --- Targets

void PointerBinding::Call(Object* about) const {
  const Ref<Component> called = component;
  if (!called) return;
  call ? call(*called, about) : called->Receive(operation, Value(about));
}

Rect PointerTarget::Area() const {
  const Widget* widget = size == Vec2{} ? object().Get<Widget>() : nullptr;
  Rect area = widget ? widget->Box() : Rect{-size.x / 2, -size.y / 2, size.x, size.y};
  area.x += offset.x;
  area.y += offset.y;
  return area;
}

bool PointerTarget::Contains(Vec3 world) const {
  const Rect area = Area();
  return area.width > 0 && !IsFlat(object()) && area.Contains(object().ToLocal(world).XY());
}

bool PointerTarget::IsPressed() const {
  return std::any_of(hands.begin(), hands.end(), [&](const Hand& hand) { return hand.holder == this; });
}

bool PointerTarget::IsHovered() const {
  return std::any_of(hands.begin(), hands.end(), [&](const Hand& hand) { return hand.hovered == this; });
}

void PointerTarget::Send(PointerEvent event) {
  for (const PointerBinding& binding : std::vector(bindings)) {
    if (binding.event != event || !Alive()) continue;
    Guarded([&] { binding.Call(binding.argument ? binding.argument.get() : &object()); });
  }
  Guarded([&] {
    On(event)();
    if (const auto handler = event == PointerEvent::Click ? clicked : nullptr) handler();
  });
}

// --- Pointers

namespace pointers {

const Contact& Current() { return current; }

std::vector<PointerTarget*> At(Vec2 pixel) {
  std::vector<std::pair<std::pair<bool, DrawOrder>, PointerTarget*>> found;
  for (PointerTarget* target : PointerTarget::Enabled())
    if (IsTouchedAt(*target, pixel)) found.emplace_back(SortKey(*target), target);
  std::sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return b.first < a.first; });
  std::vector<PointerTarget*> ordered;
  for (const auto& [sortKey, target] : found) ordered.push_back(target);
  return ordered;
}

PointerTarget* FrontAt(Vec2 pixel) {
  const auto all = At(pixel);
  return all.empty() ? nullptr : all.front();
}

PointerTarget* HeldBy(int id) {
  const auto hand = std::ranges::find(hands, id, &Hand::id);
  return hand == hands.end() ? nullptr : hand->holder.get();
}

bool IsFree(int id) {
  const auto hand = std::ranges::find(hands, id, &Hand::id);
  return hand != hands.end() && hand->isFree;
}

void Start() { static const Token joined = World::Get().Join(Phase::Input, Run); }

}  // namespace pointers
}  // namespace engine
