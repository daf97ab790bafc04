// Ticks framework objects once a frame. Objects are added and removed with the next update.
#pragma once

#include <memory>
#include <vector>

#include "framework/singleton.h"
#include "framework/sub_system.h"
#include "models/objects/ld_object.h"

namespace Lodra {

class LDObjectMgr : public SingletonNewFirst<LDObjectMgr>, public IGameSubSystem {
 public:
  LDObjectMgr();

  // Every object gets Tick and LateUpdate; the flags have no effect. An object that is added twice is ticked twice.
  void addObject(std::shared_ptr<LDObject> obj, bool isUpdate = true, bool isLateUpdate = true);
  void removeObject(std::shared_ptr<LDObject> obj);
  // Called during an update, the object may still be ticked once.
  void removeObjectImmediate(const std::shared_ptr<LDObject>& obj);
  void clear();  // calls Release of all objects, and removes them

  // Seconds; the objects get whole milliseconds.
  void update(float deltaTime) override;
  void lateUpdate(float deltaTime) override;

 private:
  std::vector<std::shared_ptr<LDObject>> _objects, _objectsAddList_, _objectsRemoveList;
};

}  // namespace Lodra
