/*
 * Keeps shared pointers to objects in three lists: ticked, waiting to join and waiting to leave.
 * An update takes out the leaving ones, lets in the joining ones, and then ticks.
 */
#include "models/objects/ld_object_mgr.h"

#include "engine/core/patch.h"

namespace Lodra {

LDObjectMgr::LDObjectMgr() {}

void LDObjectMgr::addObject(std::shared_ptr<LDObject> obj, bool isUpdate, bool isLateUpdate) {
  if (obj) _objectsAddList_.push_back(std::move(obj));
}

void LDObjectMgr::removeObject(std::shared_ptr<LDObject> obj) {
  _objectsRemoveList.push_back(std::move(obj));
}

void LDObjectMgr::removeObjectImmediate(const std::shared_ptr<LDObject>& obj) {
  // Erases one entry, so an object added twice needs two removals.
  const auto found = std::find(_objects.begin(), _objects.end(), obj);
  if (found != _objects.end()) _objects.erase(found);
}

void LDObjectMgr::clear() {
  for (auto* list : {&_objects, &_objectsAddList_})
    for (const auto& object : std::exchange(*list, {})) object->Release();
  _objectsRemoveList.clear();
}

void LDObjectMgr::update(float deltaTime) {
  for (const auto& leaving : std::exchange(_objectsRemoveList, {})) removeObjectImmediate(leaving);
  for (auto& joining : std::exchange(_objectsAddList_, {})) _objects.push_back(std::move(joining));
  // Walks a copy, so a Tick may remove objects at once without breaking the loop, and the copy
  // keeps them alive until it ends.
  for (const auto& object : std::vector(_objects)) object->Tick(Milliseconds(deltaTime));
}

void LDObjectMgr::lateUpdate(float deltaTime) {
  for (const auto& object : std::vector(_objects)) object->LateUpdate(Milliseconds(deltaTime));
}

}  // namespace Lodra
