// The running scene: its objects, its clocks and the order of a frame.
#pragma once

#include <array>
#include <functional>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

inline constexpr float kFixedStep = 0.02f;

// Where a module joins the frame, in this order. Fixed… run once for every fixed step that is due.
enum class Phase {
  Input,         // input snapshot; work handed over from other threads
  FixedAnimate,  // after fixed callbacks: animators that run in physics time
  Physics,
  Triggers,  // trigger callbacks, from a queue
  Animate,   // after frame callbacks and routines, before late callbacks
  Draw,      // after destruction
  Gui,       // developer panels
  Count,
};

class World {
 public:
  // The world of this run. ResetWorld starts afresh.
  static World& Get();

  // --- Time. Everything follows from the frame times handed to Step, so tests only need to call it.
  float FrameTime() const { return frameTime_; }  // scaled; 0 while paused
  float RealFrameTime() const { return realFrameTime_; }
  double GameTime() const { return gameTime_ * 1e-9; }  // scaled, since the start
  double RealTime() const { return realTime_ * 1e-9; }
  std::uint64_t FrameCount() const { return frame_; }
  std::uint64_t StepCount() const { return step_; }
  float timeScale() const { return timeScale_; }
  void SetTimeScale(float scale) { timeScale_ = std::max(scale, 0.0f); }

  // One frame. Scaled time that does not fill a fixed step is kept for the next one.
  void Step(double realSeconds);

  // Modules run their part of the frame in the order they joined.
  Token Join(Phase phase, std::function<void()> run);

  // --- Objects
  Object* Create(std::string name, Object* parent = nullptr, bool active = true);
  // A copy of the object with all below it: same components, listed fields copied, references inside the
  // copied tree led to the copies. Callbacks run before the call returns when the copy is active.
  Object* Clone(const Object& source, Object* parent, bool active);

  // Takes effect at once for everybody else; memory and OnDestroy wait for the end of the frame, so a method
  // may finish after destroying its own object.
  void Destroy(Object* object);
  void Destroy(Component* component);
  void Destroy(Ref<Object> object, float afterSeconds);  // game time
  // Memory too. Not from a callback of the object itself.
  void DestroyNow(Object* object);
  // Every object without a parent that does not survive scene changes, memory too. Not from a callback of one
  // of them.
  void DestroyScene();

  // An inactive object outside the scene. What stands below it serves as a pattern for Clone and is found by
  // nobody.
  Object* Backstage() { return backstage_; }

  const std::vector<Object*>& roots() const { return roots_; }
  // The first active object with this name or path, outermost first.
  Object* Find(std::string_view path) const;
  std::vector<Object*> WithTag(std::string_view tag) const;  // active ones
  template <class T>
  std::vector<T*> All(bool includeInactive = false) const {
    std::vector<T*> found;
    for (const Object* root : roots_) {
      const auto below = root->InChildren<T>(includeInactive);
      found.insert(found.end(), below.begin(), below.end());
    }
    return found;
  }

  // --- Application events
  void Pause(bool paused);
  void Quit();  // OnQuit to everybody; the loop ends after this frame
  bool quitting() const { return quitting_; }

  Routines& routines() { return routines_; }

 private:
  friend class Object;
  friend class Component;
  friend void ResetWorld();
  World();
  ~World();
  static World*& Current();

  template <class Call>
  void EachRunning(std::uint16_t callback, Call call);
  void List(Component& component);
  void FixedSteps(std::int64_t scaled);
  void Bury(), BuryAll();
  void Run(Phase phase) { phases_[static_cast<std::size_t>(phase)](); }

  std::int64_t gameTime_ = 0, realTime_ = 0, stepRest_ = 0;  // nanoseconds
  float frameTime_ = 0, realFrameTime_ = 0, timeScale_ = 1;
  std::uint64_t frame_ = 0, step_ = 0;
  bool quitting_ = false;

  std::vector<Object*> roots_;
  Object* backstage_;
  std::vector<Object*> dead_;        // heads of destroyed subtrees, until the end of the frame
  std::vector<Ref<Object>> worn_;    // objects that lost a component
  std::vector<Component*> listed_;   // with frame callbacks, in creation order
  bool gaps_ = false;                // listed_ has nulls
  std::vector<Component*> joining_;  // listed from the next pass on
  std::vector<std::pair<std::int64_t, Ref<Object>>> later_;
  std::array<Event<>, static_cast<std::size_t>(Phase::Count)> phases_;
  Routines routines_;
};

// Hands work over from any thread; it runs at the beginning of the next frame. Dropped when the world ends.
void RunOnMainThread(std::function<void()> work);

// Destroys everything and starts a new world: for tests, and at the end of the program.
void ResetWorld();

inline Object* NewObject(std::string name, Object* parent = nullptr) {
  return World::Get().Create(std::move(name), parent);
}
inline void Destroy(Object* object) { World::Get().Destroy(object); }
inline void Destroy(Component* component) { World::Get().Destroy(component); }
inline float FrameTime() { return World::Get().FrameTime(); }

}  // namespace engine
