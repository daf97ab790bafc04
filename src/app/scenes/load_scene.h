// An older way to change scenes, for scripts. Its object must survive scene changes.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/assets/template.h"
#include "engine/core/component.h"
#include "framework/names.h"

namespace QVFw {

class LoadScene : public Component {
 public:
  RECORD(LoadScene)

  static inline std::string _loadingScene;  // name of the scene being loaded
  // Called once when the scene is loaded, in this order.
  static inline std::function<void()> _loadingEndPreCallBack, _loadingEndCallBack;
  static inline std::function<void()> _hideLoadingCallBack;  // called by SceneHideLoading

  void load(const std::string& ScenePath);
  void beginload(const std::string& ScenePath) { load(ScenePath); }
  void SceneHideLoading();
  bool isLoading() const { return _isLoading; }
  void resetWhenBackToLogin();

  void OnUpdate() override;
  void OnDestroy() override { sceneLoaded_.Remove(); }

 private:
  void OnSceneLoaded(const std::string& path);

  std::shared_ptr<SceneLoad> async;
  bool _isLoading = false;
  std::string _scenePath;
  Token sceneLoaded_;
};

}  // namespace QVFw
