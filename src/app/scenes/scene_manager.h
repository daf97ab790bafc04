// Prepares the services that a scene needs, and ends them with the scene. Created by the scene's GameManager.
#pragma once

#include <memory>

#include "engine/facade/facade.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(SceneType, Main = 0, Game, TypeMax)

class SceneManager : public Mediator {
 public:
  static constexpr const char* NAME = "SceneManager";  // there is one at a time
  explicit SceneManager(Component* viewComponent = nullptr);

  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const Notification& notification) override;
  virtual void Init();
  virtual void ShutDown();
};

// For the title: ends the pause, starts the music and uncovers the screen.
class MainSceneManager : public SceneManager {
 public:
  using SceneManager::SceneManager;
  void Init() override;
};

class GameSceneManager : public SceneManager {
 public:
  using SceneManager::SceneManager;
  Ref<Object> goCacheParent;  // parent of the pooled effects
  void Init() override;
  void ShutDown() override;
};

struct SceneManagerFactory {
  static std::shared_ptr<SceneManager> CreateSceneManager(SceneType sceneType);  // null for TypeMax
};

// Names the kind of its scene, and owns the scene's SceneManager.
class GameManager : public Component {
 public:
  SceneType _sceneType = SceneType::Main;
  RECORD(GameManager, _sceneType)

  void OnStart() override;
  void OnDestroy() override;

 private:
  std::shared_ptr<SceneManager> _sceneManger;
};

}  // namespace QV
