// Base of the subsystems that the application host drives. All functions are empty by default.
#pragma once

namespace QVFw {

class IGameSubSystem {
 public:
  virtual ~IGameSubSystem() = default;

  virtual void fixUpdate(float /*deltaTime*/) {}
  virtual void init() {}
  virtual void lateUpdate(float /*deltaTime*/) {}
  virtual void regEvent() {}     // for subclasses: start listening to events
  virtual void removeEvent() {}  // stop listening
  virtual void resetWhenBackToLogin() {}
  virtual void shutdown() {}
  virtual void update(float /*deltaTime*/) {}
  virtual void onPause() {}
  virtual void onResume() {}
};

// Listens to events from init to shutdown.
class GameSubSystem : public IGameSubSystem {
 public:
  void init() override { regEvent(); }
  void shutdown() override { removeEvent(); }
};

}  // namespace QVFw
