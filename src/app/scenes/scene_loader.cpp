#include "app/scenes/scene_loader.h"

#include "app/resources/resource_mgr.h"
#include "engine/core/world.h"

namespace QV {

static constexpr const char* emptyScene = "empty";

void SceneLoader::ChangeScene(Scene scene, std::function<void()> end, bool HidingLoading) {
  PATCHABLE(SceneLoader::ChangeScene, scene, end, HidingLoading);
  timeMark = World::Get().RealTime();
  if (const Scene last = std::exchange(CurrentScene, nullptr)) last->OnExit();
  nextState = scene;
  this->end = std::move(end);
  this->HidingLoading = HidingLoading;
  SceneList.push_back(std::move(scene));
  ++SceneIndex;
  LoadScene(emptyScene);
}

void SceneLoader::LoadScene(const std::string& nextSceneName) {
  PATCHABLE(SceneLoader::LoadScene, nextSceneName);
  _async = engine::LoadScene("Scenes/" + nextSceneName);
  _curSceneName = nextSceneName;
  QVLogger::Log("切换场景:" + nextSceneName);
}

void SceneLoader::LoadNextScene(const Scene& scene) {
  PATCHABLE(SceneLoader::LoadNextScene, scene);
  _curSceneBegin = false;
  const auto load = [this, scene] {
    LoadScene(scene->SceneName);
    CurrentScene = scene;
  };
  if (scene->SceneResource.empty()) return load();
  ResourceMgr::LoadAsync(scene->SceneResource, [load, scene](const std::shared_ptr<AssetBundleInfo>& info) {
    const bool wanted = haveInstance() && Get()->nextState == scene;  // still
    if (wanted && info && info->mainObject()) load();
  });
}

void SceneLoader::BackLastScene() {
  PATCHABLE(SceneLoader::BackLastScene);
  if (!SceneList.empty()) SceneList.pop_back();
  if (SceneList.empty()) return;
  const Scene last = SceneList.back();
  SceneList.pop_back();
  last->OnReqEnter();
}

void SceneLoader::update(float deltaTime) {
  PATCHABLE(SceneLoader::update, deltaTime);
  if (!_async || !_async->done()) return;
  if (!CurrentScene) {
    if (std::exchange(_curSceneName, "") == emptyScene) LoadNextScene(nextState);
    return;
  }
  if (!_curSceneBegin) Enter();
  if (CurrentScene) CurrentScene->OnUpdate();
}

void SceneLoader::Enter() {
  PATCHABLE(SceneLoader::Enter);
  const Scene entered = CurrentScene;
  _curSceneBegin = true;
  entered->OnEnter();
  if (const auto action = std::exchange(end, nullptr)) action();
  entered->OnLoadEnd();
  const auto cost = static_cast<int>((World::Get().RealTime() - timeMark) * 1000);
  Log("资源加载时间：" + std::to_string(cost));
}

}  // namespace QV
