// Changes scenes by way of an empty one, so that the old scene is unloaded before the new one is loaded.
//
//   SceneLoader::Get()->ChangeScene(std::make_shared<GameScene>());
#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/scenes/scene_state.h"
#include "engine/assets/template.h"
#include "engine/types/enum.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QV {

NAMED_ENUM(ScreenState, Vertical = 0, Horizontal)

class SceneLoader : public SingletonNewFirst<SceneLoader>, public IGameSubSystem {
 public:
  using Scene = std::shared_ptr<ISceneState>;

  Scene CurrentScene;                                // being loaded or entered; null before loading begins
  ScreenState SceenState = ScreenState::Horizontal;  // how screens are laid out
  bool HidingLoading = false;                        // as in the latest ChangeScene
  std::vector<Scene> SceneList;                      // every scene changed to, the newest last
  int SceneIndex = 0;                                // how many changes there were

  // `end` is called when the scene has been entered. A later call replaces a change that is still under way.
  void ChangeScene(Scene scene, std::function<void()> end = {}, bool HidingLoading = false);
  void LoadScene(const std::string& nextSceneName);
  void LoadNextScene(const Scene& scene);
  void BackLastScene();  // calls OnReqEnter of the previous scene
  void update(float deltaTime) override;

 private:
  void Enter();

  enum class Step {
    Leaving,   // the empty scene replaces the old one
    Fetching,  // loads the next scene's bundle
    Loading,
    Entered
  } step = Step::Entered;
  std::shared_ptr<SceneLoad> _async;
  Scene nextState;
  std::function<void()> end;
  std::chrono::steady_clock::time_point timeMark;  // when the change began
};

}  // namespace QV
