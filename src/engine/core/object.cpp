/*
 * Implements the tree of scene objects: their activity, place, family and components. Changes of
 * activity first mark the whole subtree and then call callbacks, which may themselves change the
 * tree; that is why lists of Refs are walked instead of the live ones. World matrices are computed
 * when read and marked out of date by Moved. An object without a parent stands in the World's list
 * of roots.
 */
#include "engine/core/object.h"

#include "engine/core/glide.h"
#include "engine/core/log.h"
#include "engine/core/world.h"

namespace engine {

namespace {

constexpr std::size_t kTypicalComponents = 16;  // typical for an effect with its children

// The same as parent * Mat4::Placement(position, {}, scale), in a third of the time: most objects are not rotated.
Mat4 PlaceUnrotated(const Mat4& parent, Vec3 position, Vec3 scale) {
  const auto& m = parent.m;
  Mat4 world;
  // The matrix is stored by columns, with the translation in elements 12 to 14. A parent at x = 5
  // with scale 1 and a position of x = 2 give 5 + 2 = 7 in element 12.
  for (int i = 0; i < 4; ++i) {
    world.m[i] = m[i] * scale.x;
    world.m[4 + i] = m[4 + i] * scale.y;
    world.m[8 + i] = m[8 + i] * scale.z;
    world.m[12 + i] = m[i] * position.x + m[4 + i] * position.y + m[8 + i] * position.z + m[12 + i];
  }
  return world;
}

}  // namespace

Object::Object() = default;

// An object owns its children, so the whole subtree goes. It does not take itself out of its
// parent's list.
Object::~Object() {
  for (Object* child : children_) delete child;
}

// --- Activity

void Object::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  RefreshActivity();
}

// Works in passes, so that every OnCreate of the subtree comes before the first OnEnable, and
// routines have stopped before OnDisable.
void Object::RefreshActivity() {
  const bool now = activeSelf_ && Alive() && (!parent_ || parent_->active_);
  if (now == active_) return;
  std::vector<Ref<Component>> changed;
  changed.reserve(kTypicalComponents);
  MarkActivity(now, changed);
  if (now) {
    for (const Ref<Component>& c : changed) {
      // An earlier OnCreate may have destroyed this component or switched its object off. In the
      // second case its creation waits for the next activation.
      if (!c || c->created_ || !c->object_->active_) continue;
      c->created_ = true;
      c->Guarded([&] { c->OnCreate(); });
    }
  } else {
    for (const Ref<Component>& c : changed)
      if (c && !c->object_->active_) c->StopRoutines();
  }
  // Refresh goes by the present state, not by `now`, so changes made by the callbacks above are
  // respected.
  for (const Ref<Component>& c : changed)
    if (c) c->object_->Refresh(*c);
}

// Lists parents before children. A child that is switched off itself stays inactive, and its
// subtree is left out.
void Object::MarkActivity(bool active, std::vector<Ref<Component>>& changed) {
  active_ = active;
  for (const auto& c : components_)
    if (c->Alive()) changed.emplace_back(c.get());
  for (Object* child : children_)
    if (child->activeSelf_ && child->active_ != active) child->MarkActivity(active, changed);
}

void Object::Refresh(Component& c) {
  const bool runs = c.Alive() && c.enabled_ && c.created_ && active_;
  if (runs == c.running_) return;
  // Set before the callback: if OnEnable disables its own component, the nested Refresh sees it
  // running and calls OnDisable.
  c.running_ = runs;
  if (runs) {
    if ((c.callbacks_ & detail::kOfFrames) && !c.listed_) World::Get().List(c);
    c.Guarded([&] { c.OnEnable(); });
  } else {
    c.Guarded([&] { c.OnDisable(); });
  }
}

// --- Place

void Object::SetLocalPosition(Vec3 position) {
  if (position == localPosition_) return;
  // Must come before the change, since WillMove records the old position.
  if (glide::isStepping && active_) glide::WillMove(*this);
  localPosition_ = position;
  Moved();
}
void Object::SetLocalRotation(const Quat& rotation) {
  if (rotation == localRotation_) return;
  localRotation_ = rotation;
  Moved();
}
void Object::SetLocalScale(Vec3 scale) {
  if (scale == localScale_) return;
  localScale_ = scale;
  Moved();
}

void Object::Moved() {
  // LocalToWorld brings the parents up to date first, so a valid matrix never stands below an
  // outdated one, and the walk can end here.
  if (!worldValid_) return;  // everything below is out of date, too
  worldValid_ = false;
  for (const auto& c : components_)
    if (c->callbacks_ & detail::kMoved) c->OnMoved();
  for (Object* child : children_) child->Moved();
}

const Mat4& Object::LocalToWorld() const {
  if (!worldValid_) {
    if (parent_ && localRotation_ == Quat{}) {
      world_ = PlaceUnrotated(parent_->LocalToWorld(), localPosition_, localScale_);
    } else {
      world_ = Mat4::Placement(localPosition_, localRotation_, localScale_);
      if (parent_) world_ = parent_->LocalToWorld() * world_;
    }
    worldValid_ = true;
  }
  return world_;
}

Quat Object::rotation() const { return parent_ ? parent_->rotation() * localRotation_ : localRotation_; }
Vec3 Object::scale() const { return parent_ ? parent_->scale() * localScale_ : localScale_; }
float Object::angle() const {
  const Vec3 x = right();
  return AngleOf({x.x, x.y});
}

void Object::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }
void Object::SetRotation(const Quat& rotation) {
  // The parent's inverse cancels its rotation: parent * (inverse * rotation) is the wanted
  // rotation again.
  SetLocalRotation(parent_ ? parent_->rotation().Inverse() * rotation : rotation);
}

// --- Family

void Object::Link(Object* parent) {
  parent_ = parent;
  (parent ? parent->children_ : World::Get().roots_).push_back(this);
}

void Object::Unlink() {
  std::erase(parent_ ? parent_->children_ : World::Get().roots_, this);
  parent_ = nullptr;
}

void Object::SetParent(Object* parent, bool keepWorldPlace) {
  if (parent == parent_ || !Alive() || (parent && !parent->Alive())) return;
  // Walks up from the new parent; meeting this object there would close a circle, and the
  // recursive walks would not end.
  for (const Object* above = parent; above; above = above->parent_)
    if (above == this) return LogError("An object cannot stand below itself: " + name);
  // Read before the move, while the old parent still counts.
  const Vec3 place = position(), size = scale();
  const Quat turn = rotation();
  Unlink();
  Link(parent);
  // Needed even if the local values stay equal, because the setters below then return early.
  Moved();
  if (keepWorldPlace) {
    SetPosition(place);
    SetRotation(turn);
    const Vec3 above = parent ? parent->scale() : Vec3{1, 1, 1};
    // A world scale of 6 below a parent of scale 2 becomes 3. A parent scale of 0 gives 0 instead
    // of a division by zero.
    const auto part = [](float whole, float factor) { return factor == 0 ? 0 : whole / factor; };
    SetLocalScale({part(size.x, above.x), part(size.y, above.y), part(size.z, above.z)});
  }
  RefreshActivity();
}

Object* Object::Child(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (Object* child : children_) {
    if (child->name != first) continue;
    if (slash == std::string_view::npos) return child;
    // Children may share a name: if only the second "Arm" has a "Hand", "Arm/Hand" still finds it,
    // because the search goes on after the first.
    if (Object* found = child->Child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

// Tries the path from this object first, then from each child in turn, going down one branch
// before the next.
Object* Object::Find(std::string_view path) const {
  if (Object* child = Child(path)) return child;
  for (const Object* child : children_)
    if (Object* found = child->Find(path)) return found;
  return nullptr;
}

// --- Components

Component* Object::Add(const RecordType& type) {
  Component* component = type.NewComponent();
  if (!component) {
    LogError(type.name + " is not a component that can be created.");
    return nullptr;
  }
  return Attach(component);
}

// Takes ownership. On an inactive object the component is only stored; RefreshActivity creates it
// later.
Component* Object::Attach(Component* component) {
  components_.emplace_back(component);
  component->object_ = this;
  if (!active_ || !Alive()) return component;
  // Set first, so that a change of activity inside OnCreate does not call it again.
  component->created_ = true;
  component->Guarded([&] { component->OnCreate(); });
  Refresh(*component);
  return component;
}

std::vector<Component*> Object::components() const {
  std::vector<Component*> all;
  for (const auto& c : components_)
    if (c->Alive()) all.push_back(c.get());
  return all;
}

// Calls the components present at the start; `only` equal to zero selects all. A nested Tell adds
// its Refs above `first` and removes them again, so the outer loop finds its own part unchanged.
void Object::Tell(const std::function<void(Component&)>& call, detail::Callback only) {
  static auto& waiting = *new std::vector<Ref<Component>>;  // a stack, since a callee may call Tell
  const std::size_t first = waiting.size();
  for (const auto& c : components_)
    if (!only || c->callbacks_ & only) waiting.emplace_back(c.get());
  // Goes by index, since a nested call may make the vector grow and move.
  for (std::size_t i = first; i < waiting.size(); ++i)
    if (Component* c = waiting[i].get()) c->Guarded([&] { call(*c); });
  waiting.resize(first);
}

bool Object::HasCallback(detail::Callback callback) const {
  return std::any_of(components_.begin(), components_.end(),
                     [&](const auto& c) { return c->callbacks_ & callback; });
}

// Disabled components get the message, too, because Tell does not ask whether they run.
void Object::Send(std::string_view message, const Value& argument) {
  Tell([&](Component& c) { c.Receive(message, argument); });
}

void Object::Broadcast(std::string_view message, const Value& argument) {
  if (!active_) return;
  // Taken before Send, whose receivers may move or destroy children.
  std::vector<Ref<Object>> below(children_.begin(), children_.end());
  Send(message, argument);
  for (const Ref<Object>& child : below)
    if (child) child->Broadcast(message, argument);
}

// Collects the components that were running, since running_ is cleared here and can no longer
// tell. With it cleared, a later Refresh changes nothing and does not call OnDisable.
void Object::MarkDying(std::vector<Component*>& running) {
  for (const auto& c : components_) {
    if (!c->Alive()) continue;
    c->StopRoutines();
    if (c->running_) running.push_back(c.get());
    c->running_ = false;
    c->Die();
  }
  active_ = false;
  Die();
  for (Object* child : children_) child->MarkDying(running);
}

}  // namespace engine
