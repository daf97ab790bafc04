// The application: the facade that connects the parts of the game, and the host of its subsystems. There is one
// subsystem of each class; they are updated in the order of their registration.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/core/object.h"
#include "engine/facade/facade.h"
#include "framework/event_types.h"
#include "framework/names.h"
#include "framework/sub_system.h"

namespace QVFw {

// The calls that a subsystem gets: addObject(std::make_unique<TaskSystem>(), {.update = true}).
struct Clocks {
  bool init = false;
  bool update = false;
  bool fixUpdate = false;
  bool lateUpdate = false;
};

class Game : public Record, public Facade {
 public:
  RECORD(Game)

  Game();
  ~Game() override;
  static Game* Get();  // null before there is one

  // --- Subsystems. The host owns them.
  // For addObjects: adds the subsystem at once. Returns null, logged, when there is one of that class.
  template <class T>
  T* addObject(std::unique_ptr<T> gameSubSystem, Clocks clocks) {
    T* added = gameSubSystem.get();
    return Register({typeName<T>(), std::move(gameSubSystem), clocks}) ? added : nullptr;
  }
  // While the game runs: initialises the subsystem at once, and adds it at the start of the next frame.
  template <class T>
  T* addObjToCreateList(std::unique_ptr<T> gameSubSystem, Clocks clocks) {
    T* added = gameSubSystem.get();
    addList_.push_back({typeName<T>(), std::move(gameSubSystem), clocks});
    if (clocks.init) added->init();
    return added;
  }
  // Returns the subsystem of exactly that class, otherwise the first of a derived class, otherwise null.
  template <class T>
  T* findObject() {
    if (SubSystemInfo* exact = Find(typeid(T))) return dynamic_cast<T*>(exact->subSystem.get());
    for (const SubSystemInfo& s : subSystems_)
      if (T* derived = dynamic_cast<T*>(s.subSystem.get())) return derived;
    return nullptr;
  }
  // Shuts the subsystem down at once. It is removed at the start of the next frame, and updated until then.
  template <class T>
  void removeObject() {
    if (SubSystemInfo* exact = Find(typeid(T))) Remove(*exact);
  }

  // --- Clocks, called by the boot component
  virtual void awake();
  virtual void init();
  virtual void update();  // subsystems get the frame time in whole milliseconds
  virtual void fixedUpdate();
  virtual void lateUpdate();
  bool IsPause() const { return isPause_; }
  void SetPause(bool pause);
  virtual void Dispose() { shutdown(); }

  // --- For subclasses
  virtual void addObjects() {}
  virtual void processMsg(Object* /*sender*/) {}
  virtual bool isReady() const { return false; }  // start-up is complete
  virtual void resetWhenBackToLogin();
  virtual void shutdown();
  virtual bool IsRunInBackGround() const { return true; }  // only phones stop applications in the background

  // --- Messages from the platform's side, "name:parameter". One is handled each frame.
  using NativeCallProcess = std::function<void(const std::string& para)>;
  void ReceiveNativeSendMessage(const char* para);  // from any thread
  void registerNativeCallProcess(const std::string& name, NativeCallProcess process);
  void unRegisterNativeCallProcess(const std::string& name);

 private:
  struct SubSystemInfo {
    std::string type;
    std::unique_ptr<IGameSubSystem> subSystem;
    Clocks clocks;
    bool removed = false;
  };

  bool Register(SubSystemInfo added);
  void Remove(SubSystemInfo& subSystem);
  SubSystemInfo* Find(const std::type_info& type);
  void HandleNativeMessage();

  std::vector<SubSystemInfo> subSystems_;
  std::vector<SubSystemInfo> addList_;
  std::vector<SubSystemInfo> ended_;  // shut down, but kept: others may still call them
  bool isPause_ = false;

  std::mutex nativeMutex_;
  std::deque<std::string> nativeMsgs_;
  std::map<std::string, NativeCallProcess> nativeCalls_;
};

}  // namespace QVFw

namespace QV {

// Sends a notification with the body that it is declared with. Does nothing while there is no game.
template <class... Body>
void Notify(const Notice<void(Body...)>& notice, const std::type_identity_t<Body>&... body) {
  if (!Game::Get()) return;
  if constexpr (sizeof...(Body) > 1)
    Game::Get()->SendNotification(notice, Value::List{Value(body)...});
  else
    Game::Get()->SendNotification(notice, body...);
}
inline void Notify(const Notice<void(bool, Reason)>& notice, bool shown, const Reason& why = {}) {
  if (Game::Get()) Game::Get()->SendNotification(notice, shown, why);
}

}  // namespace QV
