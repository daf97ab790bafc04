/*
 * Drives a change of scenes as a sequence of steps. ChangeScene exits the old scene and starts
 * loading the empty one; update() then polls the current load and moves on: fetch the next scene's
 * bundle if it names one, load the scene, enter it, and from then on pass it each update.
 * nextState holds the latest request, by which a late bundle is recognized.
 */
#include "app/scenes/scene_loader.h"

#include "app/resources/bundle_system.h"
#include "app/resources/resource_mgr.h"

namespace QV {

void SceneLoader::ChangeScene(Scene scene, std::function<void()> end, bool HidingLoading) {
  timeMark = std::chrono::steady_clock::now();
  // CurrentScene is already null while OnExit runs, so a change of scenes made there does not exit
  // the old scene twice.
  if (const Scene last = std::exchange(CurrentScene, nullptr)) last->OnExit();
  nextState = scene;
  this->end = std::move(end);
  this->HidingLoading = HidingLoading;
  SceneList.push_back(std::move(scene));
  ++SceneIndex;
  step = Step::Leaving;
  LoadScene("empty");
}

void SceneLoader::LoadScene(const std::string& nextSceneName) {
  _async = engine::LoadScene("Scenes/" + nextSceneName);
  QVLogger::Log("切换场景:" + nextSceneName);
}

void SceneLoader::LoadNextScene(const Scene& scene) {
  step = Step::Fetching;
  const auto load = [this, scene] {
    step = Step::Loading;
    LoadScene(scene->SceneName);
    CurrentScene = scene;
  };
  if (scene->SceneResource.empty()) return load();
  ResourceMgr::LoadAsync(scene->SceneResource, [load, scene](const std::shared_ptr<AssetBundleInfo>& info) {
    // The loader itself may be gone by now, so this is checked before `load` uses it.
    const bool wanted = haveInstance() && Get()->nextState == scene;  // not after another change of scenes
    if (!wanted) return;
    info && info->mainObject() ? load() : AssetBundleSystem::EndDamaged();
  });
}

void SceneLoader::BackLastScene() {
  // From A, B, C both C and B are removed and B is asked to enter; a ChangeScene to B then appends
  // it again. With a single scene the list just becomes empty.
  if (!SceneList.empty()) SceneList.pop_back();
  if (SceneList.empty()) return;
  const Scene last = SceneList.back();
  SceneList.pop_back();
  last->OnReqEnter();
}

void SceneLoader::update(float deltaTime) {
  if (_async && _async->failed()) {
    _async = nullptr;
    return AssetBundleSystem::EndDamaged();
  }
  if (!_async || !_async->done()) return;
  // While a bundle is fetched, _async is still the finished empty scene, and none of these steps
  // applies.
  if (step == Step::Leaving) return LoadNextScene(nextState);
  if (step == Step::Loading) Enter();
  if (step == Step::Entered && CurrentScene) CurrentScene->OnUpdate();
}

void SceneLoader::Enter() {
  // The copy keeps the scene alive if a callback below changes scenes, which clears CurrentScene.
  const Scene entered = CurrentScene;
  // Set before OnEnter, because a ChangeScene made there sets the step to Leaving, which must not
  // be overwritten.
  step = Step::Entered;
  entered->OnEnter();
  if (const auto action = std::exchange(end, nullptr)) action();
  entered->OnLoadEnd();
  // Real time, since frame times are capped at 0.1 seconds.
  const auto cost = std::chrono::steady_clock::now() - timeMark;
  Log("资源加载时间：" + std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(cost).count()));
}

}  // namespace QV
