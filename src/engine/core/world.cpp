/*
 * Owns the tree of objects and drives it frame by frame. Step advances the clocks, runs work
 * handed over by other threads, then takes the components through fixed steps, updates, late
 * updates and GUI, with the phase callbacks in between. Destroying has two halves: Destroy marks
 * an object or component and queues it in dead_ or worn_, and Bury later calls OnDestroy and frees
 * it, so a method can finish after destroying its own object. EachRunning and Bury share listed_,
 * where a buried component leaves a null until the next pass. Only the queue of handed-over work
 * is guarded by a lock.
 */
#include "engine/core/world.h"

#include <mutex>

#include "engine/core/glide.h"
#include "engine/core/log.h"

namespace engine {
namespace {

// Game time per fixed step: 20 ms, so 50 steps in one game second.
constexpr std::int64_t kStepNanoseconds = 20'000'000;

// Clocks add up whole nanoseconds, so a long session gathers no floating-point drift.
std::int64_t Nanoseconds(double seconds) { return std::llround(seconds * 1e9); }

std::mutex handedOverMutex;
std::vector<std::function<void()>> handedOver;

// Empties the queue under the lock but leaves the running to the caller, so that work may itself
// call RunOnMainThread without a deadlock. What it adds then waits for the next frame.
std::vector<std::function<void()>> TakeHandedOver() {
  const std::lock_guard lock(handedOverMutex);
  return std::exchange(handedOver, {});
}

// The children of all these objects, in order.
std::vector<Object*> Below(const std::vector<Object*>& level) {
  std::vector<Object*> below;
  for (const Object* object : level)
    below.insert(below.end(), object->children().begin(), object->children().end());
  return below;
}

}  // namespace

// Gives a reference to the pointer itself, so that ResetWorld can put another world in its place.
World*& World::Current() {
  static World* current = new World;
  return current;
}

World& World::Get() { return *Current(); }

World::World() : backstage_(new Object) { backstage_->activeSelf_ = false; }

World::~World() {
  delete backstage_;
  for (Object* root : roots_) delete root;
}

void RunOnMainThread(std::function<void()> work) {
  const std::lock_guard lock(handedOverMutex);
  handedOver.push_back(std::move(work));
}

void ResetWorld() {
  // Work still waiting is dropped without being run, since it may refer to the old world.
  TakeHandedOver();
  World*& current = World::Current();
  // Loops over a copy, because Destroy unlinks each root while the loop runs.
  for (Object* root : std::vector<Object*>(current->roots_)) current->Destroy(root);
  for (Object* pattern : std::vector<Object*>(current->backstage_->children()))
    current->Destroy(pattern);  // now, since one may own the last reference to another's template
  // Must come before the exchange below, so that OnDestroy still finds the old world through
  // World::Get.
  current->BuryAll();
  current->routines_.Clear();
  auto phases = std::move(current->phases_);  // modules outlive worlds
  delete std::exchange(current, new World);
  current->phases_ = std::move(phases);
}

// --- A frame

void World::Step(double realSeconds) {
  // Negative time counts as zero. With 0.05 s and a time scale of 0.5, real time grows by
  // 50,000,000 ns and game time by 25,000,000 ns.
  const std::int64_t real = Nanoseconds(std::max(realSeconds, 0.0));
  const std::int64_t scaled = Nanoseconds(std::max(realSeconds, 0.0) * timeScale_);
  ++frame_;
  realTime_ += real;
  gameTime_ += scaled;
  realFrameTime_ = static_cast<float>(real * 1e-9);
  frameTime_ = static_cast<float>(scaled * 1e-9);

  DeliverLog();
  for (const auto& work : TakeHandedOver()) work();
  Run(Phase::Input);
  FixedSteps(scaled);
  // kStart is included so that a component with OnStart but no OnUpdate is visited too.
  EachRunning(detail::kStart | detail::kUpdate, [](Component& c) { c.OnUpdate(); });
  routines_.ResumeFrame();
  Run(Phase::Animate);
  WithDrawnPositions([this] { EachRunning(detail::kLate, [](Component& c) { c.OnLateUpdate(); }); });

  // Due objects are gathered first, because Destroy calls OnDisable, which may add to later_ while
  // erase_if is still walking it.
  std::vector<Ref<Object>> due;
  std::erase_if(later_, [&](const auto& waiting) {
    if (waiting.first > gameTime_) return false;
    due.push_back(waiting.second);
    return true;
  });
  for (const Ref<Object>& object : due) Destroy(object.get());
  BuryAll();

  Run(Phase::Draw);
  EachRunning(detail::kGui, [](Component& c) { c.OnGui(); });
  Run(Phase::Gui);
  routines_.ResumeEndOfFrame();
}

void World::FixedSteps(std::int64_t scaled) {
  // Time too short for a step is carried over: from a rest of 0, 25 ms of game time gives one step
  // and leaves 5 ms, and SetTime below gets 0.25.
  stepRest_ += scaled;
  // The time scale is tested before each step, so a callback that sets it to 0 stops the remaining
  // ones.
  while (stepRest_ >= kStepNanoseconds && timeScale_ > 0) {
    stepRest_ -= kStepNanoseconds;
    ++step_;
    glide::Begin();
    EachRunning(detail::kFixed, [](Component& c) { c.OnFixedUpdate(); });
    glide::isStepping = false;  // animated poses are not interpolated
    Run(Phase::FixedAnimate);
    glide::isStepping = true;
    Run(Phase::Physics);
    Run(Phase::Triggers);
    routines_.ResumeStep();
    glide::End();
  }
  glide::SetTime(static_cast<float>(stepRest_) / kStepNanoseconds);
}

template <class Call>
void World::EachRunning(std::uint16_t callbacks, Call call) {
  // Nulls must go before the merge, which reads Serial through every pointer.
  if (std::exchange(gaps_, false)) std::erase(listed_, nullptr);
  if (!joining_.empty()) {
    // Newcomers are sorted and merged, which keeps listed_ in order of Serial. Components that
    // join during a pass wait in joining_ for the next one, so the loop below never sees the
    // vector grow through List.
    std::ranges::sort(joining_, {}, &Component::Serial);
    const auto middle = listed_.insert(listed_.end(), joining_.begin(), joining_.end());
    std::ranges::inplace_merge(listed_, middle, {}, &Component::Serial);
    joining_.clear();
  }
  const std::uint16_t own = callbacks & ~detail::kStart;
  for (std::size_t i = 0; i < listed_.size(); ++i) {  // DestroyNow may leave gaps meanwhile
    Component* c = listed_[i];
    if (!c || !c->running_ || !(c->callbacks_ & callbacks)) continue;
    c->Guarded([&] {
      // Whichever callback comes first starts the component, so OnStart may run in a fixed step,
      // ahead of the first OnUpdate.
      if (!c->started_) {
        c->started_ = true;
        c->OnStart();
        // OnStart may have destroyed or disabled its own component. The slot is tested first,
        // because c may already be freed when it is null.
        if (!listed_[i] || !c->running_) return;
      }
      if (c->callbacks_ & own) call(*c);
    });
  }
}

void World::List(Component& component) {
  component.listed_ = true;
  joining_.push_back(&component);
}

Token World::Join(Phase phase, std::function<void()> run) {
  return phases_[static_cast<std::size_t>(phase)].Add(std::move(run));
}

// --- Making

Object* World::Create(std::string name, Object* parent, bool active) {
  auto* object = new Object;
  object->name = std::move(name);
  object->activeSelf_ = active;
  object->Link(parent);
  object->RefreshActivity();
  return object;
}

namespace {

using Copies = std::vector<std::pair<const Entity*, Entity*>>;  // sorted by the original

// Makes references inside the copied tree lead to the copies.
void Redirect(const Type& type, void* at, const Copies& copies) {
  switch (type.kind) {
    case Kind::Handle: {
      const auto& handle = static_cast<const HandleType&>(type);
      // A reference to something outside the copied tree is not found in the list and keeps its
      // target.
      const Entity* original = handle.Get(at);
      const auto copy = std::ranges::lower_bound(copies, original, {}, &Copies::value_type::first);
      if (copy != copies.end() && copy->first == original) handle.Set(at, copy->second);
      break;
    }
    case Kind::Record:
      for (const Field& f : static_cast<const RecordType&>(type).Fields()) Redirect(f.type, f.In(at), copies);
      break;
    case Kind::List:
    case Kind::Array: {
      const auto& list = static_cast<const ListType&>(type);
      if (list.element.kind != Kind::Handle && list.element.kind != Kind::Record) break;
      for (std::size_t i = 0; i < list.Count(at); ++i) Redirect(list.element, list.At(at, i), copies);
      break;
    }
    default:
      break;
  }
}

}  // namespace

// Works in two passes: first the whole tree is copied and each original paired with its copy, then
// references are redirected, since a field may point to an object copied later. The root stays
// inactive until both are done, so no copy runs with references into the original.
Object* World::Clone(const Object& source, Object* parent, bool active) {
  Copies copies;
  std::vector<Component*> components;
  const auto copyTree = [&](const auto& self, const Object& from, Object* under, bool on) -> Object* {
    Object* to = Create(from.name, under, on);
    to->tag = from.tag;
    to->layer = from.layer;
    to->localPosition_ = from.localPosition_;
    to->localRotation_ = from.localRotation_;
    to->localScale_ = from.localScale_;
    copies.emplace_back(&from, to);
    for (const auto& c : from.components_) {
      if (!c->Alive()) continue;
      Component* copy = to->Add(c->type());
      if (!copy) continue;
      copy->enabled_ = c->enabled_;
      // dynamic_cast to a void pointer gives the start of the whole object, where the Component
      // part need not lie.
      for (const Field& f : c->type().Fields())
        f.type.Assign(f.In(dynamic_cast<void*>(copy)), f.In(dynamic_cast<const void*>(c.get())));
      copies.emplace_back(c.get(), copy);
      components.push_back(copy);
    }
    for (const Object* child : from.children_) self(self, *child, to, child->activeSelf_);
    return to;
  };
  Object* root = copyTree(copyTree, source, parent, false);
  // Redirect finds originals by binary search and needs this order.
  std::ranges::sort(copies, {}, &Copies::value_type::first);
  for (Component* component : components) Redirect(component->type(), dynamic_cast<void*>(component), copies);
  root->SetActive(active);
  return root;
}

// --- Destroying

void World::Destroy(Object* object) {
  // The Alive test keeps an object from entering dead_ twice, which would make Bury delete it
  // twice.
  if (!object || !object->Alive()) return;
  object->Unlink();
  std::vector<Component*> running;
  object->MarkDying(running);
  dead_.push_back(object);
  // OnDisable is called last, when the object is already unlinked, marked and queued, so
  // destroying it again from there does nothing.
  for (Component* c : running) c->Guarded([&] { c->OnDisable(); });
}

void World::Destroy(Component* component) {
  if (!component || !component->Alive()) return;
  worn_.emplace_back(component->object_);
  routines_.StopAll(component);
  // Cleared before OnDisable, so that EachRunning passes over the component from now on.
  const bool ran = std::exchange(component->running_, false);
  component->Die();
  if (ran) component->Guarded([&] { component->OnDisable(); });
}

void World::Destroy(Ref<Object> object, float afterSeconds) {
  if (afterSeconds <= 0)
    Destroy(object.get());
  else
    later_.emplace_back(gameTime_ + Nanoseconds(afterSeconds), object);
}

void World::DestroyNow(Object* object) {
  if (!object || !object->Alive()) return;
  Destroy(object);
  // Keep all other destroyed objects: one of their methods may still be running.
  auto dead = std::exchange(dead_, {});
  auto worn = std::exchange(worn_, {});
  // Destroy has just queued the object, so it is taken out of the set-aside list; otherwise it
  // would be freed a second time later.
  std::erase(dead, object);
  dead_ = {object};
  Bury();
  std::ranges::move(dead, std::back_inserter(dead_));
  std::ranges::move(worn, std::back_inserter(worn_));
}

void World::DestroyScene() {
  for (Object* root : std::vector<Object*>(roots_))
    if (!root->persistent_) Destroy(root);
  BuryAll();
}

void World::BuryAll() {
  while (!dead_.empty() || !worn_.empty()) Bury();
}

// Calls OnDestroy on everything that was destroyed, and frees it. What OnDestroy destroys in turn waits for
// the next call.
void World::Bury() {
  const auto dead = std::exchange(dead_, {});
  const auto worn = std::exchange(worn_, {});
  std::vector<Component*> components;
  const auto collect = [&](const Object& object) {
    for (const auto& c : object.components_)
      if (!c->Alive()) components.push_back(c.get());
  };
  for (const Ref<Object>& object : worn)
    if (object) collect(*object);  // else the whole object is among the dead
  for (std::vector<Object*> level = dead; !level.empty(); level = Below(level))
    for (const Object* object : level) collect(*object);
  // Sorting sets the order of OnDestroy and brings duplicates together for unique. Two components
  // destroyed on one object put it in worn_ twice, so each of them is collected twice.
  std::ranges::sort(components, {}, &Component::Serial);
  const auto twice = std::ranges::unique(components);
  components.erase(twice.begin(), twice.end());
  for (Component* c : components)
    if (std::exchange(c->created_, false)) c->Guarded([&] { c->OnDestroy(); });

  // Dead components leave both lists before anything is freed, since Alive reads the component. In
  // listed_ they become nulls instead of being erased, because EachRunning may be in the middle of
  // it by index.
  const auto isDead = [](const Component* c) { return c && !c->Alive(); };
  gaps_ = true;
  std::replace_if(listed_.begin(), listed_.end(), isDead, nullptr);
  std::erase_if(joining_, isDead);
  // A component destroyed by an OnDestroy above still has created_ set. It stays until the next
  // burial, so that its own OnDestroy is not skipped.
  for (const Ref<Object>& object : worn)
    if (object) std::erase_if(object->components_, [](const auto& c) { return !c->Alive() && !c->created_; });
  for (Object* object : dead) delete object;
}

// --- Looking

Object* World::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  // Searches level by level, so the match nearest the roots wins. For "Car/Wheel", each active
  // "Car" at any depth is asked for its child "Wheel", and the search goes on when it has none.
  for (std::vector<Object*> level = roots_; !level.empty(); level = Below(level))
    for (Object* object : level) {
      if (!object->active() || object->name != path.substr(0, slash)) continue;
      if (slash == path.npos) return object;
      Object* below = object->Child(path.substr(slash + 1));
      if (below && below->active()) return below;
    }
  return nullptr;
}

// Goes depth first, parents before their children, and skips everything below an inactive object.
std::vector<Object*> World::WithTag(std::string_view tag) const {
  std::vector<Object*> found;
  const auto look = [&](const auto& self, Object* object) -> void {
    if (!object->active()) return;
    if (object->tag == tag) found.push_back(object);
    for (Object* child : object->children()) self(self, child);
  };
  for (Object* root : roots_) look(look, root);
  return found;
}

// --- Application events

void World::Pause(bool paused) {
  for (Component* c : All<Component>()) c->Guarded([&] { c->OnPause(paused); });
}

void World::Quit() {
  // Set before the callbacks, so an OnQuit that calls Quit again returns at once.
  if (std::exchange(quitting_, true)) return;
  for (Component* c : All<Component>()) c->Guarded([&] { c->OnQuit(); });
}

}  // namespace engine
