// The application: the facade through which the parts of the game talk, and the host that drives its
// subsystems, each the only one of its class, in the order they were registered.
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
#include "framework/names.h"
#include "framework/sub_system.h"

namespace QVFw {

// Which clocks a subsystem follows: addObject(std::make_unique<TaskSystem>(), {.update = true}).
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
  // For addObjects: joins at once. Null, logged, when there is one of that class.
  template <class T>
  T* addObject(std::unique_ptr<T> gameSubSystem, Clocks clocks) {
    T* added = gameSubSystem.get();
    return Register({typeName<T>(), std::move(gameSubSystem), clocks}) ? added : nullptr;
  }
  // While the game runs: initialised at once, joins at the start of the next frame.
  template <class T>
  T* addObjToCreateList(std::unique_ptr<T> gameSubSystem, Clocks clocks) {
    T* added = gameSubSystem.get();
    addList_.push_back({typeName<T>(), std::move(gameSubSystem), clocks});
    if (clocks.init) added->init();
    return added;
  }
  // The one of exactly that class, else the first derived from it, else null.
  template <class T>
  T* findObject() const {
    if (SubSystemInfo* exact = Find(typeid(T))) return dynamic_cast<T*>(exact->subSystem.get());
    for (const SubSystemInfo& s : subSystems_)
      if (T* derived = dynamic_cast<T*>(s.subSystem.get())) return derived;
    return nullptr;
  }
  // Shut down at once; it leaves at the start of the next frame, and is ticked until then.
  template <class T>
  void removeObject() {
    if (SubSystemInfo* exact = Find(typeid(T))) Remove(*exact);
  }

  // --- Clocks, called by the boot component
  virtual void awake();
  virtual void init();
  virtual void update();  // subsystems get whole milliseconds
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
  virtual bool IsRunInBackGround() const { return true; }  // only phones stop what is behind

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
  SubSystemInfo* Find(const std::type_info& type) const;
  void HandleNativeMessage();

  std::vector<SubSystemInfo> subSystems_;
  std::vector<SubSystemInfo> addList_;
  std::vector<SubSystemInfo> ended_;  // shut down; others may still call them while they end
  bool isPause_ = false;

  std::mutex nativeMutex_;
  std::deque<std::string> nativeMsgs_;
  std::map<std::string, NativeCallProcess> nativeCalls_;
};

}  // namespace QVFw
