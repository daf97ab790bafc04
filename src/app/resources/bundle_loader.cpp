/*
 * Takes a bundle from request to a shared AssetBundleInfo. In the background, Start has the
 * dependencies loaded first, then queues the loader at the system, which later calls LoadBundle; a
 * routine reads the file and ends in Complete. LoadBundleSync loads without waiting and may
 * overtake a running routine. Complete and Error call the waiting handlers, then report to the
 * system. The state tells Start whether to load, wait or just report again.
 */
#include "app/resources/bundle_loader.h"

#include <filesystem>
#include <optional>

#include "app/host/main.h"
#include "app/resources/atlas_service.h"
#include "app/resources/bundle_system.h"

namespace QV {

// --- AssetBundleLoader

bool AssetBundleLoader::isComplete() const {
  return state == LoadState::State_Error || state == LoadState::State_Complete;
}

void AssetBundleLoader::Complete() {
  FireComplete();
  bundleManager->LoadComplete(*this);
}

void AssetBundleLoader::Error() {
  FireComplete();
  bundleManager->LoadError(*this);
}

void AssetBundleLoader::FireComplete() {
  // Handlers added while these run go into the fresh event and wait for the next completion.
  auto waiting = std::exchange(onComplete, {});
  waiting(bundleInfo);
  waiting.Clear();
}

int AssetBundleLoader::prority() const { return _prority; }

void AssetBundleLoader::setPrority(int prority) {
  if (prority == _prority) return;
  _prority = prority;
  // Dependencies are raised but not lowered: a change from 0 to 5 lifts one at 3 to 5 and leaves
  // one at 7.
  for (const auto& needed : depLoaders)
    if (needed->prority() < prority) needed->setPrority(prority);
}

bool AssetBundleLoader::IsBefore(const AssetBundleLoader& other) const {
  return _prority != other._prority ? _prority > other._prority : id < other.id;
}

// --- MobileAssetBundleLoader

void MobileAssetBundleLoader::Start() {
  switch (state) {
    case LoadState::State_Loading:
      return;
    case LoadState::State_Error:
      return Error();
    case LoadState::State_Complete:
      // Reports again, since handlers may have been added after the first completion.
      return Complete();
    case LoadState::State_None:
      break;
  }
  if (bundleManager->FindLoaded(bundleName)) return Complete();
  state = LoadState::State_Loading;
  LoadDependencies();
}

void MobileAssetBundleLoader::LoadDependencies() {
  if (depLoaders.empty()) {
    for (const std::string& needed : bundleData->dependencies)
      depLoaders.push_back(bundleManager->CreateLoader(needed));
    for (const auto& needed : depLoaders)
      if (needed->prority() < prority()) needed->setPrority(prority());
  }
  std::vector<std::shared_ptr<AssetBundleLoader>> missing;
  // A failed dependency counts as complete, so it does not stop this bundle.
  for (const auto& needed : depLoaders)
    if (!needed->isComplete()) missing.push_back(needed);
  if (missing.empty()) return bundleManager->Enqueue(shared_from_this());

  // Set before the first Start, which may complete at once. With two missing, counting up in the
  // loop would reach 0 after the first and queue this loader too early.
  _currentLoadingDepCount = static_cast<int>(missing.size());
  const auto self = std::static_pointer_cast<MobileAssetBundleLoader>(shared_from_this());
  for (const auto& needed : missing) {
    needed->onComplete.Add([weak = std::weak_ptr(self)](const auto&) {
      if (const auto loader = weak.lock()) loader->OnDepComplete();
    });
    needed->Start();
  }
}

void MobileAssetBundleLoader::OnDepComplete() {
  if (--_currentLoadingDepCount == 0) bundleManager->Enqueue(shared_from_this());
}

void MobileAssetBundleLoader::LoadBundle() {
  if (!std::filesystem::exists(AssetBundlePathResolver::NewestFile(bundleName))) return Error();
  Main::Get()->Run(LoadFromFile());
}

Routine MobileAssetBundleLoader::LoadFromFile() {
  const auto self = shared_from_this();  // the system may drop this loader meanwhile
  const auto bundle = Bundle::OpenNewest(bundleName);
  const auto names = bundle ? bundle->Names() : std::vector<std::string>();
  // A worker thread reads and decodes the asset: LoadLater opens the bundle once more. _decoded keeps the asset loaded
  // until mainObject() asks for it by name.
  const auto decoded = std::make_shared<std::optional<std::shared_ptr<Asset>>>();
  if (!names.empty()) {
    assets::LoadLater(names.front(),
                      [decoded](std::shared_ptr<Asset> asset) { *decoded = std::move(asset); });
    // A variable: g++ 12 destroys a temporary twice.
    const auto arrived = [decoded] { return decoded->has_value(); };
    co_await Until(arrived);
  }
  if (state != LoadState::State_Loading) co_return;  // loaded by LoadBundleSync meanwhile
  _bundle = bundle;
  _decoded = decoded->value_or(nullptr);
  Complete();
}

std::shared_ptr<AssetBundleInfo> MobileAssetBundleLoader::LoadBundleSync() {
  if (auto loaded = bundleManager->FindLoaded(bundleName)) return loaded;
  if (_hasError) return nullptr;
  for (const std::string& needed : bundleData->dependencies) bundleManager->LoadABSync(needed);
  // An info from this dictionary is returned as it is: no file is opened and Complete is not
  // called.
  if (const auto* known = AtlasService::Instance()->AssetBundleInfoDict.find(bundleName)) return *known;
  _bundle = Bundle::OpenNewest(bundleName);
  Complete();
  return bundleInfo;
}

void MobileAssetBundleLoader::Complete() {
  // Start can lead here again for a loaded bundle; the info is then kept and only the reports are
  // repeated.
  if (!bundleInfo) {
    state = LoadState::State_Complete;
    bundleInfo = bundleManager->FindLoaded(bundleName);
    if (!bundleInfo) bundleInfo = bundleManager->CreateBundleInfo(*this, std::move(_bundle));
    bundleInfo->setReady(true);
    // A weak pointer, so the info does not keep its loader alive.
    bundleInfo->onUnloaded = [weak = weak_from_this()] {
      if (const auto loader = weak.lock()) static_cast<MobileAssetBundleLoader&>(*loader).OnBundleUnload();
    };
    // The bundleInfo of a failed dependency is null, which AddDependency ignores.
    for (const auto& needed : depLoaders) bundleInfo->AddDependency(needed->bundleInfo);
    if (_decoded) bundleInfo->mainObject();  // finds it, and keeps it from now on
    _decoded = nullptr;
  }
  AssetBundleLoader::Complete();
}

void MobileAssetBundleLoader::Error() {
  _hasError = true;
  state = LoadState::State_Error;
  bundleInfo = nullptr;
  AssetBundleLoader::Error();
}

void MobileAssetBundleLoader::OnBundleUnload() {
  // Together with State_None, this lets the next Start read the file again.
  bundleInfo = nullptr;
  state = LoadState::State_None;
  setPrority(0);
}

// --- MissAssetBundleLoader

void MissAssetBundleLoader::Start() { Error(); }

// Not reached through the queue, as Start fails without calling Enqueue.
void MissAssetBundleLoader::LoadBundle() {}

std::shared_ptr<AssetBundleInfo> MissAssetBundleLoader::LoadBundleSync() { return nullptr; }

}  // namespace QV
