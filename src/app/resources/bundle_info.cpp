/*
 * Tracks who still uses a loaded bundle, and takes its main asset out of the file on demand. Two
 * kinds of owner keep it: counted ones, through Retain() and Release(), and entities, which drop
 * out once they no longer exist. A bundle that depends on this one is a counted owner, from
 * AddDependency until its Dispose. isUnused weighs both kinds together with the life time.
 */
#include "app/resources/bundle_info.h"

#include <algorithm>

#include "engine/assets/template.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"

namespace QV {

// --- Its asset

std::shared_ptr<Asset> AssetBundleInfo::mainObject() {
  if (_mainObject || !_isReady || !bundle) return _mainObject;
  const auto names = bundle->Names();
  if (!names.empty()) _mainObject = bundle->Load(names.front());
  if (data && data->compositeType == AssetBundleExportType::Root) UnloadBundle();
  return _mainObject;
}

std::shared_ptr<Asset> AssetBundleInfo::Require(Entity* user) {
  Retain(user);
  return mainObject();
}

Object* AssetBundleInfo::Instantiate(bool enable) {
  const auto pattern = AssetAs<Template>(mainObject());
  Object* made = pattern ? pattern->Make(nullptr, enable) : nullptr;
  if (made) Retain(made);
  return made;
}

Object* AssetBundleInfo::Instantiate(Vec3 position, const Quat& rotation, bool enable) {
  // Starts inactive, so that the object is enabled only at its final place.
  Object* made = Instantiate(false);
  if (!made) return nullptr;
  made->SetPosition(position);
  made->SetRotation(rotation);
  made->SetActive(enable);
  return made;
}

// --- Owners

void AssetBundleInfo::Retain(Entity* owner) {
  if (!owner) return LogError("Please set the user!");
  if (std::find(references.begin(), references.end(), owner) == references.end()) references.push_back(owner);
}

void AssetBundleInfo::Retain() { ++_refCount; }

void AssetBundleInfo::Release() { --_refCount; }

int AssetBundleInfo::refCount() const { return _refCount; }

void AssetBundleInfo::AddDependency(const std::shared_ptr<AssetBundleInfo>& target) {
  PATCHABLE(AssetBundleInfo::AddDependency, maybe(target));
  // A repeated target stops here: Dispose releases each one just once, so a second Retain would
  // keep it for ever.
  if (!target || !deps.insert(target)) return;
  target->Retain();
  target->depChildren.push_back(bundleName);
}

int AssetBundleInfo::UpdateReference() {
  std::erase_if(references, [](const Ref<Entity>& owner) { return !owner; });
  return static_cast<int>(references.size());
}

void AssetBundleInfo::ResetLifeTime() {
  if (_isReady) _readyTime = World::Get().GameTime();
}

// The life time must be exceeded: with _readyTime 10 and minLifeTime 5, the bundle still counts as
// used at 15 and as unused just after.
bool AssetBundleInfo::isUnused() {
  return _isReady && _refCount <= 0 && UpdateReference() == 0 &&
         World::Get().GameTime() - _readyTime > minLifeTime;
}

bool AssetBundleInfo::isReady() const { return _isReady; }

void AssetBundleInfo::setReady(bool ready) { _isReady = ready; }

// --- Unloading

void AssetBundleInfo::UnloadBundle() {
  if (bundle) std::exchange(bundle, nullptr)->Close();
}

void AssetBundleInfo::Dispose() {
  UnloadBundle();
  // deps and onUnloaded are emptied as they are used, so a second Dispose releases nothing twice.
  for (const auto& needed : std::exchange(deps, {})) {
    std::erase(needed->depChildren, bundleName);
    needed->Release();
  }
  if (onUnloaded) std::exchange(onUnloaded, nullptr)();
}

}  // namespace QV
