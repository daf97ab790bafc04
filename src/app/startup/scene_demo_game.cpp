/*
 * Does in one callback what the full application spreads over its start-up states. When the bundle
 * system calls back, GameInitComplte marks the application ready, loads the tables and sends
 * kComplete. awake has to run first, because it registers the two commands that init and the
 * callback send and then remove.
 */
#include "app/startup/scene_demo_game.h"

#include "app/audio/audio_system.h"
#include "app/resources/bundle_system.h"
#include "app/resources/resource_pool.h"
#include "app/scenes/scene_loader.h"
#include "app/startup/commands.h"
#include "data/config/qv_config.h"
#include "data/tables/config_collect.h"
#include "data/tables/config_data.h"
#include "framework/logger.h"

namespace QV {

static constexpr const char* kComplete = "GAME_INIT_COMPLETE";

void SceneDemoGame::awake() {
  Game::awake();
  QVConfig::Init();  // needed by the bundle system
  RegisterCommand<StartupCommand>(StartupCommand::NAME);
  RegisterCommand<SceneDemoGameInitCompleteCommand>(kComplete);
}

void SceneDemoGame::init() {
  Game::init();
  SendNotification(StartupCommand::NAME);
  RemoveCommand(StartupCommand::NAME);
}

void SceneDemoGame::addObjects() {
  constexpr Clocks kEveryFrame{.init = true, .update = true};
  auto* bundles = addObject(std::make_unique<AssetBundleSystem>(), kEveryFrame);
  bundles->setInitCallback([this] { GameInitComplte(); });
  addObject(std::make_unique<SceneLoader>(), kEveryFrame);
  addObject(std::make_unique<AudioSystem>(), kEveryFrame);
  addObject(std::make_unique<ResourcePoolSystem>(), kEveryFrame);
}

bool SceneDemoGame::isReady() const { return _isReady; }

void SceneDemoGame::GameInitComplte() {
  // The tables are loaded within this same call, so code that polls isReady after it has returned
  // finds them loaded.
  _isReady = true;
  loadConfig();
  SendNotification(kComplete);
  RemoveCommand(kComplete);
}

void SceneDemoGame::loadConfig() {
  // The same loop as in QVInit_LoadState::start, a state that this application does not have.
  for (const RecordType* table : ConfigCollect::CONFIG_ARRAY) LoadConfig(table).load();
  QVLogger::Log("load All Config Complete!");
}

void SceneDemoGameInitCompleteCommand::Execute(const Notification& notification) {}

}  // namespace QV
