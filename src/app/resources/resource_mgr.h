// Loads assets for game code, by path below the bundles' root. Scenes, templates and the assets that they refer to are
// loaded by engine::assets instead.
//
//   if (auto sound = ResourceMgr::Load<Sound>("Audio\\Effect\\" + name)) Play(*sound);
//   load = ResourceMgr::LoadAsync("Prefabs\\Map\\" + name, [this](const auto& info) { … });
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/resources/bundle_info.h"
#include "engine/core/event.h"
#include "engine/core/run.h"

namespace QV {

using LoadAssetCompleteHandler = std::function<void(const std::shared_ptr<AssetBundleInfo>& info)>;

class ResourceMgr {
 public:
  // These return null when there is no such asset.
  static std::shared_ptr<AssetBundleInfo> LoadSync(const std::string& FilePath);
  static std::shared_ptr<AssetBundleInfo> LoadSyncWithFullPath(const std::string& FilePath);
  template <class T>
  static std::shared_ptr<T> Load(const std::string& FilePath) {
    const auto info = LoadSync(FilePath);
    return info ? AssetAs<T>(info->mainObject()) : nullptr;
  }
  // Makes an object from a template, below the parent; null when either is missing.
  static Object* Make(const std::string& path, Object* parent, Vec3 place = {}, float size = 1);

  // Calls `Handler` in a later frame, or earlier when the same asset is loaded by LoadSync; with null when there is
  // none. Returns an empty token when nothing was started.
  static Token LoadAsync(const std::string& FilePath, LoadAssetCompleteHandler Handler);
  // Keeps the handler from being called. Returns false when it was called or cancelled before.
  static bool CancelLoad(Token load);

  // Called when a scene begins: restarts the count of loads after which unused assets are released.
  static void ResetUnloadRes();

 private:
  static inline int _loadABCount = 0;
  static inline double _clearTime = 0;
  static const PerRun perRun_;
};

}  // namespace QV
