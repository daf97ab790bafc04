// The running scene: its objects, its clocks and the order of a frame.
#pragma once

#include <array>
#include <functional>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

inline constexpr float kFixedStep = 0.02f;

// The points of a frame where modules can join, in this order. FixedAnimate, Physics and Triggers run once
// for every fixed step that is due.
enum class Phase {
  Input,         // input snapshot; work from other threads has run just before
  FixedAnimate,  // animators that run in physics time, after the fixed callbacks
  Physics,
  Triggers,  // trigger callbacks, from a queue
  Animate,   // after frame callbacks and routines, before late callbacks
  Draw,      // after destroyed objects were freed
  Gui,       // developer panels
  Count,
};

class World {
 public:
  // The current world. ResetWorld replaces it.
  static World& Get();

  // --- Time. All clocks advance only in Step, by the given frame time, so tests only need to call that.
  float FrameTime() const { return frameTime_; }  // scaled; 0 while paused
  float RealFrameTime() const { return realFrameTime_; }
  // How many frames of 1/60 s this frame took, at least 1. Counters of frames add this; on slow machines they would count
  // too slowly.
  int FramesPassed() const { return std::max(static_cast<int>(std::lrint(realFrameTime_ * 60)), 1); }
  double GameTime() const { return gameTime_ * 1e-9; }  // scaled, since the start
  double RealTime() const { return realTime_ * 1e-9; }
  std::uint64_t FrameCount() const { return frame_; }
  std::uint64_t StepCount() const { return step_; }
  float timeScale() const { return timeScale_; }
  void SetTimeScale(float scale) { timeScale_ = std::max(scale, 0.0f); }

  // Runs one frame. Scaled time that does not fill a fixed step is kept for the next frame.
  void Step(double realSeconds);

  // Adds a function to a phase of every frame. Functions of the same phase run in the order they joined.
  Token Join(Phase phase, std::function<void()> run);

  // --- Objects
  Object* Create(std::string name, Object* parent = nullptr, bool active = true);
  // Copies the object and everything below it, with all components and their listed fields. References
  // between copied objects lead to the copies. When the copy is active, its callbacks have run before the
  // call returns.
  Object* Clone(const Object& source, Object* parent, bool active);

  // References and searches no longer find the target, but OnDestroy and the freeing of its memory wait for
  // the end of the frame, so a method may finish after destroying its own object.
  void Destroy(Object* object);
  void Destroy(Component* component);
  void Destroy(Ref<Object> object, float afterSeconds);  // game time
  // Calls OnDestroy and frees the memory at once. Must not be called from a callback of the object itself.
  void DestroyNow(Object* object);
  // Destroys and frees every root object, except those kept across scenes. Must not be called from a callback
  // of one of them.
  void DestroyScene();

  // An inactive object outside the scene. Its children are patterns for Clone, and no search finds them.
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
  void Quit();  // calls OnQuit on all active components; the program ends after this frame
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
  std::vector<Object*> dead_;        // the roots of destroyed subtrees
  std::vector<Ref<Object>> worn_;    // objects that lost a component
  std::vector<Component*> listed_;   // components with frame callbacks, in creation order
  bool gaps_ = false;                // listed_ has nulls
  std::vector<Component*> joining_;  // added to listed_ before the next pass
  std::vector<std::pair<std::int64_t, Ref<Object>>> later_;
  std::array<Event<>, static_cast<std::size_t>(Phase::Count)> phases_;
  Routines routines_;
};

// Runs `work` on the main thread at the beginning of the next frame; callable from any thread. Work that has
// not run when the world ends is dropped.
void RunOnMainThread(std::function<void()> work);

// Destroys everything and starts a new world: for tests, and at the end of the program.
void ResetWorld();

inline Object* NewObject(std::string name, Object* parent = nullptr) {
  return World::Get().Create(std::move(name), parent);
}
inline void Destroy(Object* object) { World::Get().Destroy(object); }
inline void Destroy(Component* component) { World::Get().Destroy(component); }
inline float FrameTime() { return World::Get().FrameTime(); }
inline int FramesPassed() { return World::Get().FramesPassed(); }

}  // namespace engine
