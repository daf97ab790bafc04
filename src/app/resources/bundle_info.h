// A loaded asset bundle, shared by everybody who uses it:
//
//   if (const auto info = ResourceMgr::LoadSync("Prefabs\\UI\\UIMain")) Object* screen = info->Instantiate();
//
// It is unloaded when nobody has needed it for a while. Whoever still holds the handle then, or an asset of it,
// may go on using it.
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
  std::shared_ptr<Asset> Require(Entity* user);  // the same, and the user needs it while it lives

  // A copy of the template that it holds, which needs it while it lives. Null when it holds something else.
  Object* Instantiate(bool enable = true);
  Object* Instantiate(Vec3 position, const Quat& rotation, bool enable = true);

  // --- Who needs it
  void Retain(Entity* owner);  // while the owner lives
  void Retain();               // until as many calls of Release
  void Release();
  int refCount() const;
  void AddDependency(const std::shared_ptr<AssetBundleInfo>& target);  // once, until this one is disposed
  int UpdateReference();                                               // how many owners live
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
