/*
 * Loads an asset by path and turns it into a scene object. Load requests the asset; the callback
 * stores it, sets ResStatus and calls the virtual OnLoadRes with the name, where
 * SceneObjectResource creates the scene object. OnResLoaded comes last. SetSceneObject enters the
 * same path with an object that already exists. The component functions need IsReady and otherwise
 * return null or an empty list.
 */
#include "models/objects/object_resource.h"

#include "engine/assets/template.h"
#include "engine/core/world.h"

namespace Lodra {

// --- LDObjectResource

LDObjectResource::LDObjectResource() {}
// The load callback holds a plain this, so it must not run after destruction.
LDObjectResource::~LDObjectResource() { QV::ResourceMgr::CancelLoad(mLoader); }

const std::shared_ptr<Asset>& LDObjectResource::GetObject() const { return mObject; }

const std::string& LDObjectResource::FileName() const { return mPathName; }

void LDObjectResource::SetFileName(const std::string& path) {
  if (path != mPathName) {
    QV::ResourceMgr::CancelLoad(std::exchange(mLoader, {}));  // the old asset is not needed any more
    // Lets Load run again for the new path. An object that is already loaded stays until the next
    // asset arrives.
    ResStatus = Lodra::ResStatus::NONE;
  }
  mPathName = path;
}

bool LDObjectResource::Load() {
  // Any status but NONE means a load is running or has ended, so a second call does nothing.
  if (mPathName.empty() || ResStatus != Lodra::ResStatus::NONE) return false;
  ResStatus = Lodra::ResStatus::WAIT;
  return LoadRes(mPathName, [this](const auto& info) { OnLoadRes(info); });
}

bool LDObjectResource::LoadRes(const std::string& name, LoadAssetCompleteHandler callback) {
  mLoader = QV::ResourceMgr::LoadAsync(name, std::move(callback));
  return static_cast<bool>(mLoader);
}

void LDObjectResource::OnLoadRes(const std::shared_ptr<AssetBundleInfo>& info) {
  PATCHABLE_OVERLOAD(void(LDObjectResource::*)(const std::shared_ptr<AssetBundleInfo>&),
                     LDObjectResource::OnLoadRes, maybe(info));
  // DestoryObject is virtual, so this also removes the scene object made from the old asset.
  if (mObject) DestoryObject();
  mInfo = info;
  mObject = info ? info->mainObject() : nullptr;
  // Set before the call below, which may still turn it into ERROR.
  ResStatus = mObject ? Lodra::ResStatus::OK : Lodra::ResStatus::ERROR;
  OnLoadRes(info ? info->bundleName : mPathName);
  // Called after a failure as well, so the receiver has to check ResStatus. The copy stays valid
  // if the callback replaces OnResLoaded.
  if (const auto callback = OnResLoaded) callback();
}

bool LDObjectResource::OnLoadRes(const std::string& name) { return true; }

bool LDObjectResource::IsLoaded() { return true; }

void LDObjectResource::DestoryObject() {}

void LDObjectResource::Destroy() { DestoryObject(); }

// --- SceneObjectResource

SceneObjectResource::SceneObjectResource() {}

Object* SceneObjectResource::SceneObject() const { return mSceneObject.get(); }

Component* SceneObjectResource::AddEngineComponent(const std::string& type) {
  const RecordType* wanted = findType(type);
  if (!IsReady() || !wanted) return nullptr;
  Object* root = SceneObject();
  Component* added = root->Add(*wanted);
  while (root->parent()) root = root->parent();
  // Applies to the topmost ancestor, not just to the scene object.
  root->KeepAcrossScenes();
  return added;
}

Component* SceneObjectResource::GetEngineComponent(const std::string& type) const {
  const RecordType* wanted = findType(type);
  if (IsReady() && wanted)
    for (Component* component : SceneObject()->components())
      if (component->type().Is(*wanted)) return component;
  return nullptr;
}

std::vector<Component*> SceneObjectResource::GetEngineComponentsInChildren(const std::string& type,
                                                                           bool includeInactive) const {
  const RecordType* wanted = findType(type);
  if (!IsReady() || !wanted) return {};
  auto found = SceneObject()->InChildren<Component>(includeInactive);
  std::erase_if(found, [&](const Component* component) { return !component->type().Is(*wanted); });
  return found;
}

// The status alone is not enough, as DestoryObject drops the scene object without changing it.
bool SceneObjectResource::IsReady() const { return ResStatus == Lodra::ResStatus::OK && mSceneObject; }

void SceneObjectResource::SetSceneObject(Object* obj) {
  if (!obj || mSceneObject == obj) return;
  DestoryObject();
  ResStatus = Lodra::ResStatus::OK;
  mSceneObject = obj;
  OnLoadRes(obj->name);
}

void SceneObjectResource::DestoryObject() {
  // The member is emptied before the object is destroyed.
  if (Object* shown = std::exchange(mSceneObject, {}).get()) engine::Destroy(shown);
  LDObjectResource::DestoryObject();
}

bool SceneObjectResource::OnLoadRes(const std::string& name) {
  LDObjectResource::OnLoadRes(name);
  if (GetObject()) mSceneObject = mInfo->Instantiate();
  if (!mSceneObject) {
    ResStatus = Lodra::ResStatus::ERROR;
    return false;
  }
  mSceneObject->SetLocalPosition({});
  mSceneObject->SetLocalScale({1, 1, 1});
  mSceneObject->SetLocalRotation({});
  // An object named "tree" with the GUID 12 becomes "tree_12".
  mSceneObject->name += "_" + std::to_string(GUID());
  return true;
}

void SceneObjectResource::SetSceneObjectState() {}

}  // namespace Lodra
