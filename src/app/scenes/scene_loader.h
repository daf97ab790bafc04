// Goes from one scene to the next, by way of an empty one: the old scene is gone before the new one is loaded.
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

  Scene CurrentScene;                                // entered or being loaded; null on the way there
  ScreenState SceenState = ScreenState::Horizontal;  // how screens are laid out
  bool HidingLoading = false;                        // as the last change asked
  std::vector<Scene> SceneList;                      // every scene changed to, the newest last
  int SceneIndex = 0;                                // how many changes there were

  // The end is called once the scene was entered. A change that is asked for meanwhile takes its place.
  void ChangeScene(Scene scene, std::function<void()> end = {}, bool HidingLoading = false);
  void LoadScene(const std::string& nextSceneName);
  void LoadNextScene(const Scene& scene);
  void BackLastScene();  // tells the scene before this one that it is wanted
  void update(float deltaTime) override;

 private:
  void Enter();

  enum class Step {
    Leaving,   // the empty scene takes the place of the old one
    Fetching,  // what the next one needs
    Loading,
    Entered
  } step = Step::Entered;
  std::shared_ptr<SceneLoad> _async;
  Scene nextState;
  std::function<void()> end;
  std::chrono::steady_clock::time_point timeMark;  // when the change began
};

}  // namespace QV
