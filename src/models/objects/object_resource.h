// Framework objects that stand on an asset, which comes later, and on the scene object made from it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/resources/resource_mgr.h"
#include "models/objects/component_operation.h"

namespace Lodra {

using QV::AssetBundleInfo;
using QV::LoadAssetCompleteHandler;

// Nothing was asked for; it is there; it came, and is of no use; it is on its way.
NAMED_ENUM(ResStatus, NONE = 0, OK = 1, ERROR = 2, WAIT = 3)

class LDObjectResource : public ComponentOperation {
 public:
  LDObjectResource();
  ~LDObjectResource() override;  // an asset still on its way is not waited for

  std::function<void()> OnResLoaded;  // after each load, however it went
  Lodra::ResStatus ResStatus = Lodra::ResStatus::NONE;

  const std::shared_ptr<Asset>& GetObject() const;  // the asset
  const std::string& FileName() const;
  // Another path lets Load begin anew. What is loaded stays until then.
  void SetFileName(const std::string& path);

  virtual void DestoryObject();
  virtual void Destroy();
  virtual bool IsLoaded();
  // False when there is no path, or it was asked for already. Answers in a later frame.
  virtual bool Load();
  virtual bool LoadRes(const std::string& name, LoadAssetCompleteHandler callback);
  virtual bool OnLoadRes(const std::string& name);  // the asset is there, or is known not to be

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
  // Takes over an object as if it had been loaded; the one it had goes. When an asset was loaded too, a new copy of
  // that is shown instead. None, or the same again, changes nothing.
  void SetSceneObject(Object* obj);

  // On the scene object, by the component's class: "QV.Dagger". None before it is there.
  Component* AddEngineComponent(const std::string& type);  // from then on it survives changes of the scene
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
