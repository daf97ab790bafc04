// Ticks framework objects once a frame. Whoever joins or leaves does so with the next update.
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

  // Everybody gets Tick and LateUpdate, whatever the flags say. Who is added twice is ticked twice.
  void addObject(std::shared_ptr<LDObject> obj, bool isUpdate = true, bool isLateUpdate = true);
  void removeObject(std::shared_ptr<LDObject> obj);
  void removeObjectImmediate(const std::shared_ptr<LDObject>& obj);  // not from a Tick
  void clear();                                                      // releases them all

  // Seconds; the objects get whole milliseconds.
  void update(float deltaTime) override;
  void lateUpdate(float deltaTime) override;

 private:
  std::vector<std::shared_ptr<LDObject>> _objects, _objectsAddList_, _objectsRemoveList;
};

}  // namespace Lodra
