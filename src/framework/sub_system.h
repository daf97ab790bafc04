// What the application host drives. Override what the subsystem needs; all is empty.
#pragma once

namespace QVFw {

class IGameSubSystem {
 public:
  virtual ~IGameSubSystem() = default;

  virtual void fixUpdate(float /*deltaTime*/) {}
  virtual void init() {}
  virtual void lateUpdate(float /*deltaTime*/) {}
  virtual void regEvent() {}     // for the subsystem's own use: begin and
  virtual void removeEvent() {}  // end listening
  virtual void resetWhenBackToLogin() {}
  virtual void shutdown() {}
  virtual void update(float /*deltaTime*/) {}
  virtual void onPause() {}
  virtual void onResume() {}
};

// Listens from init to shutdown.
class GameSubSystem : public IGameSubSystem {
 public:
  void init() override { regEvent(); }
  void shutdown() override { removeEvent(); }
};

}  // namespace QVFw
