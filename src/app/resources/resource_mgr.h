// Assets for the game's own code, by path below the bundles' root. AssetBundleSystem works for it and for
// updates; scenes, templates and what they refer to come through engine::assets.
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
  // Null when there is none.
  static std::shared_ptr<AssetBundleInfo> LoadSync(const std::string& FilePath);
  static std::shared_ptr<AssetBundleInfo> LoadSyncWithFullPath(const std::string& FilePath);
  template <class T>
  static std::shared_ptr<T> Load(const std::string& FilePath) {
    const auto info = LoadSync(FilePath);
    return info ? AssetAs<T>(info->mainObject()) : nullptr;
  }

  // Answers in a later frame, or when somebody loads the same at once before that; with null when there is
  // none. The token is false when nothing was started.
  static Token LoadAsync(const std::string& FilePath, LoadAssetCompleteHandler Handler);
  // The handler will not be called. False when it was already, or was cancelled before.
  static bool CancelLoad(Token load);

  // A scene begins: counts loads from here.
  static void ResetUnloadRes();

 private:
  static inline int _loadABCount = 0;
  static inline double _clearTime = 0;
  static const PerRun perRun_;
};

}  // namespace QV
