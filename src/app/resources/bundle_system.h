// Finds, loads and keeps the asset bundles. Game code uses ResourceMgr instead.
//
// Background loads that overlap are one batch. While a batch runs, nothing is unloaded.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/resources/bundle_loader.h"
#include "app/resources/resource_mgr.h"
#include "framework/sub_system.h"

namespace QV {

struct AssetBundleLoadProgress {
  int total = 0, complete = 0;  // of the batch
  const AssetBundleLoader* loader = nullptr;
};
using LoadProgressHandler = std::function<void(const AssetBundleLoadProgress&)>;

class AssetBundleSystem : public IGameSubSystem {
 public:
  static inline AssetBundleSystem* Instance = nullptr;

  AssetBundleSystem();
  ~AssetBundleSystem() override;

  // --- The list of bundles
  void init() override;  // reads it in the next frame; called again after an update of the resources
  void setInitCallback(std::function<void()> callback);  // called once, after the next reading
  // Takes over the list in `depStream`. Ignores data that is not a list.
  void Init(std::string_view depStream);
  std::string GetAssetBundleFullName(const std::string& shortFileName) const;
  const AssetBundleDataReader& depInfoReader() const;
  // For missing files that the game needs: asks the player to install it again, and quits.
  static void EndDamaged();

  // --- Loading, by full paths such as "Assets\Main\AB\Atlas\UI"
  std::shared_ptr<AssetBundleInfo> LoadSync(const std::string& path);
  std::shared_ptr<AssetBundleInfo> LoadABSync(const std::string& abFileName);
  Token LoadAsync(const std::string& path, LoadAssetCompleteHandler handler, int prority = 0);
  bool isCurrentLoading() const;
  LoadProgressHandler onProgress;
  void update(float deltaTime) override;

  // --- What is loaded
  std::shared_ptr<AssetBundleInfo> GetBundleInfo(const std::string& key) const;  // by path
  void RemoveBundle(const std::string& key);
  void RemoveAll();
  // Unloads up to twenty unused bundles. Does nothing while a batch is loading, unless forced.
  void UnloadUnusedBundle(bool force = false);

  // --- For loaders
  // Returns the loader of that bundle; for an unlisted one, a new loader that fails.
  std::shared_ptr<AssetBundleLoader> CreateLoader(const std::string& abFileName,
                                                  const std::string& oriName = "");
  void Enqueue(std::shared_ptr<AssetBundleLoader> loader);
  void LoadComplete(AssetBundleLoader& loader);
  void LoadError(AssetBundleLoader& loader);
  std::shared_ptr<AssetBundleInfo> FindLoaded(const std::string& bundleName) const;
  std::shared_ptr<AssetBundleInfo> CreateBundleInfo(const AssetBundleLoader& loader,
                                                    std::shared_ptr<Bundle> assetBundle);

 private:
  using Loaders = std::vector<std::shared_ptr<AssetBundleLoader>>;

  Routine LoadDepInfo();
  std::shared_ptr<AssetBundleLoader> MakeLoader(const std::string& abFileName, const std::string& oriName);
  std::shared_ptr<AssetBundleInfo> LoadSync(const std::string& abFileName, const std::string& oriName);
  void StartNewLoaders();
  void LoadQueued();
  void RemoveBundleInfo(std::shared_ptr<AssetBundleInfo> abi);

  std::unique_ptr<AssetBundleDataReader> _depInfoReader = std::make_unique<AssetBundleDataReader>();
  std::function<void()> _initCallback;

  OrderedSet<std::shared_ptr<AssetBundleLoader>> _nonCompleteLoaderSet;  // asked for since the last frame
  OrderedSet<std::shared_ptr<AssetBundleLoader>> _thisTimeLoaderSet;     // asked for in this batch
  Loaders _currentLoadQueue;  // those of the batch that are not finished
  Loaders _requestQueue;      // waiting to read their own file
  int _requestRemain = 100;   // number of files that may still be read at the same time
  bool _isCurrentLoading = false;
  AssetBundleLoadProgress _progress;

  Dictionary<std::string, std::shared_ptr<AssetBundleLoader>> _loaderCache;
  Dictionary<std::string, std::shared_ptr<AssetBundleInfo>> _loadedAssetBundle;
  float _checkUnusedBundleTime = 0;
};

}  // namespace QV
