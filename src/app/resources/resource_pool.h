// Copies assets by path, for scripts. Recently used assets stay loaded:
//
//   request = ResourcePoolSystem::Get()->requestResource("Prefabs\\Effect\\Smoke", [](Value copy) { … });
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/resources/resource_mgr.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QV {

// Called with a copy made by spawn, or with nothing when there is no such asset.
using ResourceHandler = std::function<void(const Value& object)>;

// A request that is being loaded.
struct LoadInfo {
  Token load;
  ResourceHandler callback;
};

// The asset of one path. It is released some time after the latest request.
class ResourcePool : public std::enable_shared_from_this<ResourcePool> {
 public:
  std::shared_ptr<Asset> Resource;
  std::string Path;
  float ExistTime = 15;

  // Returns null when the asset is loaded: the callback then runs in the next frame and cannot be cancelled.
  std::shared_ptr<LoadInfo> request(ResourceHandler callback);
  void nextFrameCallback(const ResourceHandler& callback);
  void cancelLoad(LoadInfo& loadInfo);
  bool update(float deltaTime);  // false when ExistTime is over

 private:
  void loadComplete(LoadInfo& loadInfo, const std::shared_ptr<AssetBundleInfo>& info);
  float _curTime = 0;
};

class LDResourceRequest {
 public:
  LDResourceRequest(std::shared_ptr<ResourcePool> resourcePool, ResourceHandler callback);
  void cancelRequest();

 private:
  std::shared_ptr<ResourcePool> _resourcePool;
  std::shared_ptr<LoadInfo> _loadInfo;
};

class ResourcePoolSystem : public SingletonNewFirst<ResourcePoolSystem>, public IGameSubSystem {
 public:
  // Returns a copy of the asset immediately; nothing, logged, when there is no such asset.
  Value getObject(const std::string& name);
  std::shared_ptr<LDResourceRequest> requestResource(const std::string& name, ResourceHandler callback);
  // Returns a new object for a template, and any other asset itself.
  static Value spawn(const std::shared_ptr<Asset>& obj);

  void init() override;  // creates _root
  void update(float deltaTime) override;

 private:
  Ref<Object> _root;  // inactive; the copies are created elsewhere
  Dictionary<std::string, std::shared_ptr<ResourcePool>> _pool;
};

}  // namespace QV
