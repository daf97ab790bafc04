// A behaviour of a scene object. Override the callbacks you need; all are empty.
#pragma once

#include <string_view>

#include "engine/core/entity.h"
#include "engine/core/routine.h"

namespace engine {

class Collider;
class Object;

namespace detail {

// What As<T> knows about each class, by class number: 1 when it is a T, -1 when not, 0 when unknown.
inline constexpr std::size_t kMaxClasses = 1024;
template <class T>
inline signed char isA[kMaxClasses];
std::uint16_t newClassNumber();  // counts from 1; 0 when no number is left

}  // namespace detail

class Component : public Entity {
 public:
  RECORD(Component)

  // Called once, when all objects and fields of the template are in place; on an inactive object, with its
  // first activation. Parents are called before children.
  virtual void OnCreate() {}
  virtual void OnEnable() {}       // every time it becomes active and enabled
  virtual void OnStart() {}        // once, just before its first fixed or frame callback
  virtual void OnFixedUpdate() {}  // every fixed step of 0.02 s
  virtual void OnUpdate() {}       // every frame
  virtual void OnLateUpdate() {}   // every frame, after all OnUpdate and routines
  virtual void OnGui() {}          // developer panels
  virtual void OnDisable() {}
  // The object's place in the world changed, for the first time since LocalToWorld was last read. Only set a
  // flag here: other objects may not be up to date yet.
  virtual void OnMoved() {}
  virtual void OnDestroy() {}  // at the end of the frame in which it was destroyed
  virtual void OnTriggerEnter(Collider&) {}
  virtual void OnTriggerStay(Collider&) {}
  virtual void OnTriggerExit(Collider&) {}
  virtual void OnPause(bool /*paused*/) {}  // when the application, not the game, is paused or resumed
  virtual void OnQuit() {}
  // Receives messages by name, with at most one argument: animation events and broadcasts such as
  // "OnLocalize". Not called when the class has an operation of that name (patch.h).
  virtual void OnMessage(std::string_view /*name*/, const Value& /*argument*/) {}

  Object& object() const { return *object_; }

  // A dynamic_cast that remembers its result for each class, since searches call it for every component.
  template <class T>
  T* As() {
    signed char& known = detail::isA<T>[class_];
    if (known < 0) return nullptr;
    if constexpr (requires { static_cast<T*>(this); })
      if (known > 0) return static_cast<T*>(this);
    T* cast = dynamic_cast<T*>(this);
    if (class_ != 0) known = cast ? 1 : -1;
    return cast;
  }

  bool enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Alive, enabled, and its object active in the scene.
  bool Active() const { return running_; }

  // Starts a routine and runs it up to its first wait. On an inactive object, only logs an error.
  Running Run(Routine routine);
  void StopRoutines();

  // Calls the operation named `message`, with the argument if it takes one; without such an operation,
  // OnMessage.
  void Receive(std::string_view message, const Value& argument);

 protected:
  // Calls a callback. An error in it is logged, and the frame goes on.
  template <class Call>
  void Guarded(Call call) {
    try {
      call();
    } catch (...) {
      LogFault();
    }
  }

 private:
  friend class Object;
  friend class World;
  void LogFault() const;
  template <class T>
  friend Component* detail::newComponent();

  Object* object_ = nullptr;
  std::uint16_t callbacks_ = 0;  // the detail::Callback flags of what the class overrides
  std::uint16_t class_ = 0;
  bool enabled_ = true;
  bool running_ = false;
  bool created_ = false;
  bool started_ = false;
  bool hasRoutines_ = false;
  bool listed_ = false;  // in the world's list of components with frame callbacks
};

namespace detail {

enum Callback : std::uint16_t {
  kStart = 1,
  kFixed = 2,
  kUpdate = 4,
  kLate = 8,
  kGui = 16,
  kMoved = 32,
  kTriggerEnter = 64,
  kTriggerStay = 128,
  kTriggerExit = 256,
  kOfFrames = kStart | kFixed | kUpdate | kLate | kGui,
};

template <class T>
Component* newComponent() {
  static const std::uint16_t number = newClassNumber();
  T* component = new T;
  component->Component::class_ = number;
  const auto overrides = []<class Owner, class... Args>(void (Owner::*)(Args...), Callback flag) {
    return std::is_same_v<Owner, Component> ? std::uint16_t{0} : static_cast<std::uint16_t>(flag);
  };
  component->Component::callbacks_ =
      overrides(&T::OnStart, kStart) | overrides(&T::OnFixedUpdate, kFixed) |
      overrides(&T::OnUpdate, kUpdate) | overrides(&T::OnLateUpdate, kLate) | overrides(&T::OnGui, kGui) |
      overrides(&T::OnMoved, kMoved) | overrides(&T::OnTriggerEnter, kTriggerEnter) |
      overrides(&T::OnTriggerStay, kTriggerStay) | overrides(&T::OnTriggerExit, kTriggerExit);
  return component;
}

}  // namespace detail
}  // namespace engine
