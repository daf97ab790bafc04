// Framework objects with an asset, which is loaded later, and with the scene object made from it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/resources/resource_mgr.h"
#include "models/objects/component_operation.h"

namespace Lodra {

using QV::AssetBundleInfo;
using QV::LoadAssetCompleteHandler;

// NONE: not asked for; OK: loaded; ERROR: failed, or of no use; WAIT: still loading.
NAMED_ENUM(ResStatus, NONE = 0, OK = 1, ERROR = 2, WAIT = 3)

class LDObjectResource : public ComponentOperation {
 public:
  LDObjectResource();
  ~LDObjectResource() override;  // cancels a load

  std::function<void()> OnResLoaded;  // called after each load, also when it failed
  Lodra::ResStatus ResStatus = Lodra::ResStatus::NONE;

  const std::shared_ptr<Asset>& GetObject() const;  // the asset
  const std::string& FileName() const;
  // After another path, Load can be called again. What is loaded stays until then.
  void SetFileName(const std::string& path);

  virtual void DestoryObject();
  virtual void Destroy();
  virtual bool IsLoaded();
  // Starts loading; the asset comes in a later frame. False without a path, or when it was called already.
  virtual bool Load();
  virtual bool LoadRes(const std::string& name, LoadAssetCompleteHandler callback);
  virtual bool OnLoadRes(const std::string& name);  // called when the asset is loaded or has failed

 protected:
  void OnLoadRes(const std::shared_ptr<AssetBundleInfo>& info);
  std::shared_ptr<AssetBundleInfo> mInfo;  // where the asset came from

 private:
  std::shared_ptr<Asset> mObject;
  std::string mPathName;
  Token mLoader;
};

class SceneObjectResource : public LDObjectResource {
 public:
  SceneObjectResource();

  Object* SceneObject() const;
  // Takes over an object as if it had been loaded, and destroys the old one. When an asset was loaded too, a new copy
  // of that is shown instead. Null, or the same object, changes nothing.
  void SetSceneObject(Object* obj);

  // Components of the scene object, by class: "QV.Dagger". Null or empty before the object is loaded.
  // AddEngineComponent also lets the object survive changes of the scene.
  Component* AddEngineComponent(const std::string& type);
  Component* GetEngineComponent(const std::string& type) const;
  std::vector<Component*> GetEngineComponentsInChildren(const std::string& type, bool includeInactive) const;

  using LDObjectResource::OnLoadRes;
  void DestoryObject() override;
  bool OnLoadRes(const std::string& name) override;
  virtual void SetSceneObjectState();

 protected:
  bool Ready() const;

 private:
  Ref<Object> mSceneObject;
};

}  // namespace Lodra
