// A loader loads one bundle: first the bundles that it depends on, then its own file. The system keeps a loader for
// every bundle that was ever loaded in the background.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/resources/bundle_info.h"
#include "engine/core/event.h"
#include "engine/core/routine.h"

namespace QV {

class AssetBundleSystem;

NAMED_ENUM(LoadState, State_None = 0, State_Loading, State_Error, State_Complete)

// Paths of bundles: in the player's own folder when an update installed them, otherwise in the game's.
class AssetBundlePathResolver {
 public:
  static constexpr const char* BundleSaveDirName = "AssetBundles";
  static constexpr const char* DependFileName = "dep.all";
  static std::string BundleCacheDir() { return assets::SaveFolder() + "/" + BundleSaveDirName; }
  static std::string GetBundleSourceFile(const std::string& bundleName) {
    return assets::DataFolder() + "/" + BundleSaveDirName + "/" + bundleName;
  }
  static std::string NewestFile(const std::string& bundleName) {
    return assets::Newest(std::string(BundleSaveDirName) + "/" + bundleName);
  }
};

class AssetBundleLoader : public std::enable_shared_from_this<AssetBundleLoader>, public Lent {
 public:
  const int id = idCounter++;
  std::string bundleName;
  std::shared_ptr<AssetBundleData> bundleData;
  std::shared_ptr<AssetBundleInfo> bundleInfo;  // null until it is loaded
  AssetBundleSystem* bundleManager = nullptr;
  Event<const std::shared_ptr<AssetBundleInfo>&> onComplete;  // called once, with null after a failure
  std::vector<std::shared_ptr<AssetBundleLoader>> depLoaders;

  virtual ~AssetBundleLoader() = default;
  virtual void Start() = 0;       // loads the dependencies, then queues its own file
  virtual void LoadBundle() = 0;  // reads the file in the background
  virtual std::shared_ptr<AssetBundleInfo> LoadBundleSync() = 0;  // loads everything immediately

  virtual bool isComplete() const;  // true after a failure, too
  virtual void Complete();
  virtual void Error();

  // Dependencies get at least the same priority.
  int prority() const;
  void setPrority(int prority);
  // Orders by priority, then by age.
  virtual bool IsBefore(const AssetBundleLoader& other) const;

 protected:
  LoadState state = LoadState::State_None;

 private:
  void FireComplete();
  static inline int idCounter = 0;
  int _prority = 0;
};

// For listed bundles.
class MobileAssetBundleLoader : public AssetBundleLoader {
 public:
  void Start() override;
  void LoadBundle() override;
  std::shared_ptr<AssetBundleInfo> LoadBundleSync() override;
  void Complete() override;
  void Error() override;

 private:
  Routine LoadFromFile();
  void LoadDependencies();
  void OnDepComplete();
  void OnBundleUnload();

  int _currentLoadingDepCount = 0;
  bool _hasError = false;  // never reset
  std::shared_ptr<Bundle> _bundle;
  std::shared_ptr<Asset> _decoded;  // its main asset, until bundleInfo takes it over
};

// For bundles that are not listed: fails at once.
class MissAssetBundleLoader : public AssetBundleLoader {
 public:
  void Start() override;
  void LoadBundle() override;
  std::shared_ptr<AssetBundleInfo> LoadBundleSync() override;
};

}  // namespace QV
