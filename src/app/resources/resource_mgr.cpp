/*
 * Passes loads by path to the AssetBundleSystem and has unused assets released from time to time.
 * Synchronous and asynchronous loads raise the same counter, but the release happens in
 * LoadSyncWithFullPath, which LoadSync, Load and Make go through. Without a bundle system, loads
 * log an error and return nothing.
 */
#include "app/resources/resource_mgr.h"

#include "app/resources/bundle_system.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "framework/logger.h"

namespace QV {
namespace {

// Unused assets are released after this many loads or seconds.
constexpr int kMaxLoads = 200;
constexpr double kMaxSeconds = 120;

AssetBundleSystem* Bundles() {
  if (!AssetBundleSystem::Instance) QVLogger::LogError("AssetBundleManager haven't init");
  return AssetBundleSystem::Instance;
}

}  // namespace

const PerRun ResourceMgr::perRun_(_loadABCount, _clearTime);

std::shared_ptr<AssetBundleInfo> ResourceMgr::LoadSync(const std::string& FilePath) {
  return LoadSyncWithFullPath(std::string(assets::kRoot) + FilePath);
}

std::shared_ptr<AssetBundleInfo> ResourceMgr::LoadSyncWithFullPath(const std::string& FilePath) {
  AssetBundleSystem* bundles = Bundles();
  if (!bundles) return nullptr;
  // True for a load that is the 201st or later since the last reset, or comes more than 120
  // seconds after it. The release precedes the load, so it cannot catch the asset that is about to
  // be returned.
  if (++_loadABCount > kMaxLoads || World::Get().GameTime() - _clearTime > kMaxSeconds) {
    ResetUnloadRes();
    assets::ReleaseUnused();
    QVLogger::Log("release unused assets after many loads");
  }
  return bundles->LoadSync(FilePath);
}

Object* ResourceMgr::Make(const std::string& path, Object* parent, Vec3 place, float size) {
  // Without a parent nothing is loaded.
  const auto pattern = parent ? Load<engine::Template>(path) : nullptr;
  if (!pattern) return nullptr;
  Object* made = pattern->Make(parent);
  made->SetLocalPosition(place);
  made->SetLocalScale({size, size, size});
  return made;
}

Token ResourceMgr::LoadAsync(const std::string& FilePath, LoadAssetCompleteHandler Handler) {
  AssetBundleSystem* bundles = Bundles();
  if (!bundles) return {};
  ++_loadABCount;
  return bundles->LoadAsync(std::string(assets::kRoot) + FilePath, std::move(Handler));
}

bool ResourceMgr::CancelLoad(Token load) {
  // Asked before Remove, since the result tells the state up to now.
  const bool waiting(load);
  load.Remove();
  return waiting;
}

void ResourceMgr::ResetUnloadRes() {
  _loadABCount = 0;
  _clearTime = World::Get().GameTime();
}

}  // namespace QV
