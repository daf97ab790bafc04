/*
 * Owns the list of bundles, the loaders and the infos of loaded bundles, and drives background
 * loading from update. LoadAsync only notes a loader; the next update starts it, loaders whose
 * dependencies are done come back through Enqueue, and LoadQueued has them read by priority. Each
 * ends in LoadComplete, failed or not, which closes the round once nothing asked for is left.
 * LoadSync bypasses the queue but shares the same infos. The list must be read by Init before
 * loaders are made.
 */
#include "app/resources/bundle_system.h"

#include <algorithm>

#include "app/host/main.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "framework/logger.h"
#include "framework/pools.h"

namespace QV {
namespace {

constexpr float kSecondsBetweenChecks = 5;
constexpr int kMaxUnloaded = 20;

// Returns a reader for the list's format, or null for data that is not a list.
std::unique_ptr<AssetBundleDataReader> MakeReader(std::string_view list) {
  if (list.size() <= 4 || !list.starts_with("ABD")) return nullptr;
  if (list[3] == 'T') return std::make_unique<AssetBundleDataReader>();
  return std::make_unique<AssetBundleDataBinaryReader>();
}

void ThrowUnlessSound(std::string_view list) {
  // Reads into a reader that is thrown away: only the exception for a damaged list matters.
  const auto reader = MakeReader(list);
  if (!reader) throw std::runtime_error("it is not a list of bundles");
  reader->Read(list);
}

}  // namespace

AssetBundleSystem::AssetBundleSystem() { Instance = this; }

AssetBundleSystem::~AssetBundleSystem() {
  if (Instance == this) Instance = nullptr;
}

// --- The list of bundles

void AssetBundleSystem::init() { Main::Get()->Run(LoadDepInfo()); }

// The callback runs once, after Init, and not at all when LoadDepInfo gives up.
void AssetBundleSystem::setInitCallback(std::function<void()> callback) {
  _initCallback = std::move(callback);
}

void AssetBundleSystem::EndDamaged() {
  application::ShowMessage(
      "游戏文件已损坏，请重新安装。\nThe game's files are damaged. Please install it again.");
  World::Get().Quit();
}

Routine AssetBundleSystem::LoadDepInfo() {
  co_await NextFrame{};  // later subsystems are initialised first
  const std::string cached =
      AssetBundlePathResolver::BundleCacheDir() + "/" + AssetBundlePathResolver::DependFileName;
  std::string list;
  const auto read = [&](const std::string& file) {
    const bool updated = file == cached;
    Log((updated ? "depFile = " : "depURL = ") + file);
    const auto bytes = ReadIfThere(file);
    if (!bytes) throw std::runtime_error(file + " not exist!");
    // Checked before the assignment, so a damaged update leaves the list variable unchanged.
    if (updated) ThrowUnlessSound(*bytes);
    list = *bytes;
    if (updated) return;
    // A link could lead to any file of the player's.
    const bool isFree = std::remove(cached.c_str()) == 0 || errno == ENOENT;
    // A failed write is only logged: this run goes on with the list in memory.
    if (!isFree || !WriteFile(cached, list)) LogError(cached + " cannot be written");
  };
  try {
    assets::ReadNewest(std::string(AssetBundlePathResolver::BundleSaveDirName) + "/" +
                           AssetBundlePathResolver::DependFileName,
                       read);
    // The game's own list was not checked in the lambda, so it is checked here.
    ThrowUnlessSound(list);
  } catch (const std::exception& error) {
    LogError(error.what());
    EndDamaged();  // no screen could ever open
    co_return;
  }
  Init(list);
  if (const auto callback = std::exchange(_initCallback, nullptr)) callback();
}

void AssetBundleSystem::Init(std::string_view depStream) {
  auto reader = MakeReader(depStream);
  if (!reader) return;
  _depInfoReader = std::move(reader);
  try {
    _depInfoReader->Read(depStream);
  } catch (const std::exception& error) {
    LogError(std::string("The list of bundles is damaged: ") + error.what());
  }
  // Has to come before loaders are made: two bundles that need each other would each wait for the
  // other to complete.
  _depInfoReader->Analyze();
  _loaderCache.clear();  // they belong to the old list; what failed then may exist now
}

std::string AssetBundleSystem::GetAssetBundleFullName(const std::string& shortFileName) const {
  return _depInfoReader->GetFullName(shortFileName);
}

const AssetBundleDataReader& AssetBundleSystem::depInfoReader() const { return *_depInfoReader; }

// --- Loaders

std::shared_ptr<AssetBundleLoader> AssetBundleSystem::CreateLoader(const std::string& abFileName,
                                                                   const std::string& oriName) {
  if (const auto* cached = _loaderCache.find(abFileName)) return *cached;
  auto loader = MakeLoader(abFileName, oriName);
  // Loaders for unlisted bundles are not kept. The key is the name asked for, which can differ
  // from bundleName after a search by oriName.
  if (loader->bundleData) _loaderCache[abFileName] = loader;
  return loader;
}

std::shared_ptr<AssetBundleLoader> AssetBundleSystem::MakeLoader(const std::string& abFileName,
                                                                 const std::string& oriName) {
  auto abd = _depInfoReader->GetAssetBundleInfo(abFileName);
  if (!abd && !oriName.empty())
    abd = _depInfoReader->GetAssetBundleInfoByShortName(assets::ShortName(oriName));
  std::shared_ptr<AssetBundleLoader> loader;
  if (abd)
    loader = std::make_shared<MobileAssetBundleLoader>();
  else
    loader = std::make_shared<MissAssetBundleLoader>();
  loader->bundleManager = this;
  loader->bundleData = abd;
  if (abd) loader->bundleName = abd->fullName;
  return loader;
}

std::shared_ptr<AssetBundleInfo> AssetBundleSystem::CreateBundleInfo(const AssetBundleLoader& loader,
                                                                     std::shared_ptr<Bundle> assetBundle) {
  auto abi = std::make_shared<AssetBundleInfo>();
  abi->bundle = std::move(assetBundle);
  abi->bundleName = loader.bundleName;
  abi->data = loader.bundleData;
  return _loadedAssetBundle[abi->bundleName] = abi;
}

// --- Loading at once

std::shared_ptr<AssetBundleInfo> AssetBundleSystem::LoadSync(const std::string& path) {
  return LoadSync(assets::BundleName(path), path);
}

std::shared_ptr<AssetBundleInfo> AssetBundleSystem::LoadABSync(const std::string& abFileName) {
  return LoadSync(abFileName, "");
}

std::shared_ptr<AssetBundleInfo> AssetBundleSystem::LoadSync(const std::string& abFileName,
                                                             const std::string& oriName) {
  if (auto loaded = FindLoaded(abFileName)) return loaded;
  const auto* cached = _loaderCache.find(abFileName);
  if (cached) QVLogger::Log("CreateLoaderSync have a loader" + abFileName);
  // With a loader from the cache, handlers waiting for the background load are called too. A new
  // one is not cached.
  const auto loader = cached ? *cached : MakeLoader(abFileName, oriName);
  return loader->LoadBundleSync();
}

// --- Loading in the background

Token AssetBundleSystem::LoadAsync(const std::string& path, LoadAssetCompleteHandler handler, int prority) {
  const auto loader = CreateLoader(assets::BundleName(path), path);
  loader->setPrority(prority);
  _isCurrentLoading = true;
  _nonCompleteLoaderSet.insert(loader);
  _thisTimeLoaderSet.insert(loader);
  // Even for a loaded bundle the handler is not called here, but after update has started the
  // loader.
  return loader->onComplete.Add(std::move(handler));
}

bool AssetBundleSystem::isCurrentLoading() const { return _isCurrentLoading; }

void AssetBundleSystem::update(float deltaTime) {
  if (_isCurrentLoading) {
    StartNewLoaders();
    LoadQueued();
  }
  _checkUnusedBundleTime += deltaTime;
  if (_checkUnusedBundleTime <= kSecondsBetweenChecks) return;
  _checkUnusedBundleTime = 0;
  UnloadUnusedBundle();
}

void AssetBundleSystem::StartNewLoaders() {
  if (_nonCompleteLoaderSet.empty()) return;
  const Borrowed<Loaders> added;
  // Copied and cleared before any Start: a bundle that completes at once calls its handlers, and
  // these may add to the set through LoadAsync.
  added->assign(_nonCompleteLoaderSet.begin(), _nonCompleteLoaderSet.end());
  _nonCompleteLoaderSet.clear();
  // All are queued before the first one starts. Otherwise a bundle that completes at once could
  // find the queue empty and end the round early.
  for (const auto& loader : *added)
    if (std::find(_currentLoadQueue.begin(), _currentLoadQueue.end(), loader) == _currentLoadQueue.end())
      _currentLoadQueue.push_back(loader);
  // Counts anew: with 3 still loading and 2 added, the total is 5, and the next completion reports
  // 1.
  _progress = {.total = static_cast<int>(_currentLoadQueue.size())};
  for (const auto& loader : *added) loader->Start();
}

void AssetBundleSystem::Enqueue(std::shared_ptr<AssetBundleLoader> loader) {
  _requestQueue.push_back(std::move(loader));
}

void AssetBundleSystem::LoadQueued() {
  std::sort(_requestQueue.begin(), _requestQueue.end(),
            [](const auto& a, const auto& b) { return a->IsBefore(*b); });
  while (_requestRemain > 0 && !_requestQueue.empty()) {
    // A copy, taken off the queue before LoadBundle: a missing file fails at once, and dependent
    // loaders may then append to the queue.
    const auto loader = _requestQueue.front();
    _requestQueue.erase(_requestQueue.begin());
    if (loader->isComplete()) continue;
    --_requestRemain;
    loader->LoadBundle();
  }
}

void AssetBundleSystem::LoadComplete(AssetBundleLoader& loader) {
  ++_requestRemain;
  // A loader that was started only as a dependency is not in this queue, so it does not count as
  // progress.
  std::erase_if(_currentLoadQueue, [&](const auto& current) { return current.get() == &loader; });
  if (onProgress) {
    _progress.loader = &loader;
    _progress.complete = _progress.total - static_cast<int>(_currentLoadQueue.size());
    onProgress(_progress);
  }
  // The handlers have already run, so bundles they newly asked for are in _nonCompleteLoaderSet
  // and keep the round open.
  if (!_currentLoadQueue.empty() || !_nonCompleteLoaderSet.empty()) return;
  _isCurrentLoading = false;
  // Life times start together at the end: with minLifeTime 5, a bundle loaded at 10 in a round
  // that ends at 18 is not unused before 23.
  for (const auto& asked : std::exchange(_thisTimeLoaderSet, {}))
    if (asked->bundleInfo) asked->bundleInfo->ResetLifeTime();
}

void AssetBundleSystem::LoadError(AssetBundleLoader& loader) {
  LogWarning("Cant load AB : " + loader.bundleName);
  LoadComplete(loader);
}

// --- What is loaded

std::shared_ptr<AssetBundleInfo> AssetBundleSystem::FindLoaded(const std::string& bundleName) const {
  const auto* abi = _loadedAssetBundle.find(bundleName);
  return abi ? *abi : nullptr;
}

std::shared_ptr<AssetBundleInfo> AssetBundleSystem::GetBundleInfo(const std::string& key) const {
  return FindLoaded(assets::BundleName(key));
}

void AssetBundleSystem::RemoveBundle(const std::string& key) {
  if (const auto abi = GetBundleInfo(key)) RemoveBundleInfo(abi);
}

void AssetBundleSystem::RemoveBundleInfo(std::shared_ptr<AssetBundleInfo> abi) {
  // Dispose resets the loader through onUnloaded, so a later request reads the file again. The
  // parameter is a copy and keeps the info alive past the erase.
  abi->Dispose();
  _loadedAssetBundle.erase(abi->bundleName);
}

void AssetBundleSystem::RemoveAll() {
  _currentLoadQueue.clear();
  _requestQueue.clear();
  // Requests that update has not started yet survive, and the next update starts them.
  _isCurrentLoading = !_nonCompleteLoaderSet.empty();
  for (const auto& [bundleName, abi] : std::exchange(_loadedAssetBundle, {})) abi->Dispose();
  _loaderCache.clear();
  assets::ReadAnew();
}

void AssetBundleSystem::UnloadUnusedBundle(bool force) {
  int unloaded = 0;
  // If B comes before A, which alone needs it, the first pass unloads A, the second B, and the
  // third finds nothing and ends the loop.
  for (int before = -1; before != unloaded;) {  // unloading a bundle can make others unused
    before = unloaded;
    const Borrowed<std::vector<std::shared_ptr<AssetBundleInfo>>> all;
    for (const auto& [bundleName, abi] : _loadedAssetBundle) all->push_back(abi);
    for (const auto& abi : *all) {
      // During a round, new bundles have not had ResetLifeTime yet and could look expired.
      if (unloaded == kMaxUnloaded || (_isCurrentLoading && !force)) return;
      if (!abi->isUnused()) continue;
      RemoveBundleInfo(abi);
      ++unloaded;
    }
  }
}

}  // namespace QV
