// A loaded asset bundle, shared by all its users:
//
//   if (const auto info = ResourceMgr::LoadSync("Prefabs\\UI\\UIMain")) Object* screen = info->Instantiate();
//
// It is unloaded when it had no owner for a while. Handles and assets that are still held then remain usable.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/resources/bundle_list.h"
#include "engine/assets/assets.h"
#include "engine/core/object.h"

namespace QV {

class AssetBundleInfo : public Record {
 public:
  std::string bundleName;
  float minLifeTime = 5;                 // seconds without a use before it is unloaded
  std::vector<std::string> depChildren;  // the names of those that depend on this one
  RECORD(AssetBundleInfo, bundleName, minLifeTime, depChildren)

  std::function<void()> onUnloaded;
  std::shared_ptr<Bundle> bundle;  // null when the file could not be opened, and once it was closed
  std::shared_ptr<AssetBundleData> data;

  // --- Its asset, the first one in the file. Null when there is none.
  std::shared_ptr<Asset> mainObject();
  std::shared_ptr<Asset> Require(Entity* user);  // the same; keeps the bundle while `user` exists

  // Creates an object from the bundle's template, and keeps the bundle while the object exists. Null when the asset is
  // no template.
  Object* Instantiate(bool enable = true);
  Object* Instantiate(Vec3 position, const Quat& rotation, bool enable = true);

  // --- Owners
  void Retain(Entity* owner);  // keeps the bundle while `owner` exists
  void Retain();               // keeps it until Release is called as often
  void Release();
  int refCount() const;
  // Keeps `target` until this one is disposed.
  void AddDependency(const std::shared_ptr<AssetBundleInfo>& target);
  // Returns the number of existing owners.
  int UpdateReference();
  void ResetLifeTime();
  bool isUnused();

  bool isReady() const;
  void setReady(bool ready);

  void UnloadBundle();  // closes the file
  void Dispose();

 private:
  double _readyTime = 0;
  bool _isReady = false;
  int _refCount = 0;
  std::shared_ptr<Asset> _mainObject;
  OrderedSet<std::shared_ptr<AssetBundleInfo>> deps;
  std::vector<Ref<Entity>> references;
};

}  // namespace QV
