/*
 * Hands out copies of assets and keeps the assets by path for a while. A request finds or makes
 * the pool of its path; the pool answers in the next frame when it has the asset, and loads it
 * otherwise. Both ways end in spawn. ResourcePoolSystem::update lets the pools age and drops the
 * old ones, while a load or callback still under way holds its own pointer to its pool.
 */
#include "app/resources/resource_pool.h"

#include "app/host/main.h"
#include "engine/assets/template.h"
#include "framework/task_system.h"

namespace QV {

// --- ResourcePool

std::shared_ptr<LoadInfo> ResourcePool::request(ResourceHandler callback) {
  _curTime = 0;
  const auto self = shared_from_this();  // keeps the pool until the callback has run
  if (callback && Resource) {
    // Even a loaded asset is handed over later, so the callback does not run before the caller has
    // received its request.
    TaskSystem::Get()->addTask(
        std::make_shared<NextFrameTask>([self, callback] { self->nextFrameCallback(callback); }));
    return nullptr;
  }
  auto loadInfo = std::make_shared<LoadInfo>();
  loadInfo->callback = std::move(callback);
  // The handler captures loadInfo, which therefore exists before LoadAsync returns the token to
  // store in it.
  loadInfo->load = ResourceMgr::LoadAsync(
      Path, [self, loadInfo](const auto& info) { self->loadComplete(*loadInfo, info); });
  return loadInfo;
}

void ResourcePool::nextFrameCallback(const ResourceHandler& callback) {
  callback(ResourcePoolSystem::spawn(Resource));
}

void ResourcePool::loadComplete(LoadInfo& loadInfo, const std::shared_ptr<AssetBundleInfo>& info) {
  PATCHABLE(ResourcePool::loadComplete, &loadInfo, maybe(info));
  // A failed load leaves this null, so the next request loads again.
  Resource = info ? info->mainObject() : nullptr;
  if (loadInfo.callback) loadInfo.callback(ResourcePoolSystem::spawn(Resource));
}

void ResourcePool::cancelLoad(LoadInfo& loadInfo) { ResourceMgr::CancelLoad(loadInfo.load); }

bool ResourcePool::update(float deltaTime) {
  // The time counts from the latest request, which sets it to 0. With an ExistTime of 15, the
  // update that brings the sum to 15 seconds ends the pool.
  _curTime += deltaTime;
  return _curTime < ExistTime;
}

// --- LDResourceRequest

LDResourceRequest::LDResourceRequest(std::shared_ptr<ResourcePool> resourcePool, ResourceHandler callback)
    : _resourcePool(std::move(resourcePool)), _loadInfo(_resourcePool->request(callback)) {
  // _resourcePool is declared before _loadInfo, so it is already set when request is called on it.
  PATCHABLE_NEW(LDResourceRequest, _resourcePool, callback);
}

void LDResourceRequest::cancelRequest() {
  if (_loadInfo) _resourcePool->cancelLoad(*_loadInfo);
}

// --- ResourcePoolSystem

Value ResourcePoolSystem::getObject(const std::string& name) {
  if (const auto* known = _pool.find(name)) return spawn((*known)->Resource);
  const auto info = ResourceMgr::LoadSync(name);
  if (!info) {
    QVLogger::LogError("can't load " + name);
    return {};
  }
  auto pool = std::make_shared<ResourcePool>();
  pool->Path = name;
  pool->Resource = info->mainObject();
  _pool[name] = pool;
  return spawn(pool->Resource);
}

std::shared_ptr<LDResourceRequest> ResourcePoolSystem::requestResource(const std::string& name,
                                                                       ResourceHandler callback) {
  auto& pool = _pool[name];
  if (!pool) pool = std::make_shared<ResourcePool>();
  pool->Path = name;
  return std::make_shared<LDResourceRequest>(pool, std::move(callback));
}

Value ResourcePoolSystem::spawn(const std::shared_ptr<Asset>& obj) {
  if (const auto pattern = AssetAs<Template>(obj)) return pattern->Make();
  return obj;
}

void ResourcePoolSystem::init() {
  Main* main = Main::Get();
  _root = NewObject("ResourcePoolMgr", main ? &main->object() : nullptr);
  if (!main) _root->KeepAcrossScenes();
  _root->SetActive(false);
}

void ResourcePoolSystem::update(float deltaTime) {
  // The names are collected first, since erasing inside the loop would change the dictionary while
  // it is read.
  std::vector<std::string> over;
  for (const auto& [name, pool] : _pool)
    if (!pool->update(deltaTime)) over.push_back(name);
  for (const std::string& name : over) _pool.erase(name);
}

}  // namespace QV
