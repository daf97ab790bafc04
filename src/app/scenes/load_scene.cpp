/*
 * Changes scenes in two stages: load() enters an empty scene, whose loaded event starts the
 * requested one, and OnUpdate polls that load until it is done and then calls the end callbacks.
 * The callbacks are static, so all objects share them.
 */
#include "app/scenes/load_scene.h"

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/core/run.h"
#include "framework/logger.h"

namespace QVFw {

static const PerRun perRun(LoadScene::_loadingScene, LoadScene::_loadingEndPreCallBack,
                           LoadScene::_loadingEndCallBack, LoadScene::_hideLoadingCallBack);

static constexpr const char* kEmptyScene = "Scenes/empty";

void LoadScene::load(const std::string& ScenePath) {
  // A second load() before the event arrives must not leave two listeners.
  sceneLoaded_.Remove();
  sceneLoaded_ = SceneLoaded().Add([this](const std::string& path) { OnSceneLoaded(path); });
  engine::LoadScene(kEmptyScene);
  _scenePath = NormalPath(ScenePath);
  _loadingScene = std::filesystem::path(_scenePath).stem();
  _isLoading = true;
}

void LoadScene::OnSceneLoaded(const std::string& path) {
  sceneLoaded_.Remove();
  // After resetWhenBackToLogin the flag is false, so the requested scene is not started.
  if (path == kEmptyScene && _isLoading) async = engine::LoadScene(_scenePath);
}

void LoadScene::OnUpdate() {
  if (!_isLoading || !async || !async->done()) return;
  async = nullptr;
  // Each callback is taken out before it is called, so it cannot run twice. isLoading() is still
  // true inside both.
  if (const auto call = std::exchange(_loadingEndPreCallBack, nullptr)) call();
  if (const auto call = std::exchange(_loadingEndCallBack, nullptr)) call();
  _isLoading = false;
}

void LoadScene::SceneHideLoading() {
  if (!_hideLoadingCallBack) return;
  QVLogger::Log("SceneHideLoading _hideLoadingCallBack -> only for test clime");
  std::exchange(_hideLoadingCallBack, nullptr)();
}

void LoadScene::resetWhenBackToLogin() {
  QVLogger::Log("loading resetWhenBackToLogin");
  _isLoading = false;
  async = nullptr;
  _loadingEndPreCallBack = _loadingEndCallBack = nullptr;
}

}  // namespace QVFw
