// Framework objects with an asset that is loaded in the background, and with the scene object created from it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/resources/resource_mgr.h"
#include "models/objects/component_operation.h"

namespace Lodra {

using QV::AssetBundleInfo;
using QV::LoadAssetCompleteHandler;

// NONE: not requested; ERROR: the asset is missing or no scene object; WAIT: still loading.
NAMED_ENUM(ResStatus, NONE = 0, OK = 1, ERROR = 2, WAIT = 3)

class LDObjectResource : public ComponentOperation {
 public:
  LDObjectResource();
  ~LDObjectResource() override;  // cancels a load

  std::function<void()> OnResLoaded;  // called after each load, also after a failure
  Lodra::ResStatus ResStatus = Lodra::ResStatus::NONE;

  const std::shared_ptr<Asset>& GetObject() const;  // the asset
  const std::string& FileName() const;
  // After a change of the path, Load can be called again. The old asset stays until then.
  void SetFileName(const std::string& path);

  virtual void DestoryObject();
  virtual void Destroy();
  virtual bool IsLoaded();
  // Starts loading, which ends in a later frame. Returns false without a path, or when it was called already.
  virtual bool Load();
  virtual bool LoadRes(const std::string& name, LoadAssetCompleteHandler callback);
  virtual bool OnLoadRes(const std::string& name);  // called after each load, also after a failure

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
  // Replaces the scene object, as if this one had been loaded, and destroys the old one. When an asset is loaded, a new
  // object of that asset is used instead. Null and the same object change nothing.
  void SetSceneObject(Object* obj);

  // Components of the scene object, by class, such as "QV.Dagger". Null or empty before the object is loaded. After
  // AddEngineComponent, the object survives scene changes.
  Component* AddEngineComponent(const std::string& type);
  Component* GetEngineComponent(const std::string& type) const;
  std::vector<Component*> GetEngineComponentsInChildren(const std::string& type, bool includeInactive) const;

  using LDObjectResource::OnLoadRes;
  void DestoryObject() override;
  bool OnLoadRes(const std::string& name) override;
  virtual void SetSceneObjectState();

 protected:
  bool IsReady() const;

 private:
  Ref<Object> mSceneObject;
};

}  // namespace Lodra
