// Copies of assets by path, for scripts. What was used a moment ago is kept at hand:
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

// Called with a copy as spawn makes it, or with nothing when there is no such asset.
using ResourceHandler = std::function<void(const Value& object)>;

// A request that is being loaded.
struct LoadInfo {
  Token load;
  ResourceHandler callback;
};

// The asset of one path. It is forgotten some time after it was asked for last.
class ResourcePool : public std::enable_shared_from_this<ResourcePool> {
 public:
  std::shared_ptr<Asset> Resource;
  std::string Path;
  float ExistTime = 15;

  // Null when the resource was there: then the callback runs in the next frame whatever happens.
  std::shared_ptr<LoadInfo> request(ResourceHandler callback);
  void nextFrameCallback(const ResourceHandler& callback);
  void cancelLoad(LoadInfo& loadInfo);
  bool update(float deltaTime);  // false when its time is over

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
  // A copy of the asset, made at once. Nothing, logged, when there is none.
  Value getObject(const std::string& name);
  std::shared_ptr<LDResourceRequest> requestResource(const std::string& name, ResourceHandler callback);
  // A new object from a template. Other assets never change, and are their own copies.
  static Value spawn(const std::shared_ptr<Asset>& obj);

  void init() override;  // makes the root
  void update(float deltaTime) override;

 private:
  Ref<Object> _root;  // inactive; copies stand elsewhere
  Dictionary<std::string, std::shared_ptr<ResourcePool>> _pool;
};

}  // namespace QV
