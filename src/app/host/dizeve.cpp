/*
 * Builds the concrete application on top of Game. awake prepares logging, configuration and input;
 * init then lets Game::init register and initialise the subsystems before the start-up
 * notification goes out. The bundle system reports back through a callback to GameInitComplete,
 * which starts the services and then makes isReady true.
 */
#include "app/host/dizeve.h"

#include "app/audio/audio_system.h"
#include "app/config/qv_config.h"
#include "app/host/commands.h"
#include "app/resources/bundle_system.h"
#include "app/resources/resource_pool.h"
#include "app/save/save_service.h"
#include "app/scenes/scene_loader.h"
#include "app/startup/game_state_system.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/input/input.h"
#include "framework/logger.h"
#include "framework/task_system.h"
#include "fx/flip_service.h"
#include "ui/screen/ui_service.h"

namespace QV {
namespace {

#ifdef DEVELOPMENT
constexpr bool kDevelopmentBuild = true;
#else
constexpr bool kDevelopmentBuild = false;
#endif

constexpr const char* kStartup = "STARTUP";

// Without the file, the bindings stay as they are.
void LoadInputBindings() {
  if (const auto bindings = assets::Load<TextAsset>("input.json")) input::LoadBindings(bindings->bytes);
}

}  // namespace

REGISTER(DIZeve)

void DIZeve::awake() {
  PATCHABLE(DIZeve::awake);
  Game::awake();
  RegisterCommand<StartupCommand>(kStartup);
  QVLogger::Log("LoggerInit");
  QVLogger::Enable = kDevelopmentBuild;
  NotBuilt("ConsoleCommands::init");
  QVConfig::Init();
  LoadInputBindings();
}

void DIZeve::init() {
  PATCHABLE(DIZeve::init);
  Game::init();
  // Sent after Game::init, so that the command finds the subsystems in place. It is removed
  // afterwards because start-up runs once.
  SendNotification(kStartup);
  RemoveCommand(kStartup);
}

void DIZeve::addObjects() {
  PATCHABLE(DIZeve::addObjects);
  // The order of these calls is also the order of initialisation and of the updates within a
  // frame.
  addObject(std::make_unique<TaskSystem>(), {.update = true});
  // The rest is initialised, and ticked every frame.
  addObject(std::make_unique<GameStateSystem>(), {.init = true, .update = true});
  NotBuilt("LuaSystem");  // only with openHotfix
  auto* bundles = addObject(std::make_unique<AssetBundleSystem>(), {.init = true, .update = true});
  // Game::init initialises subsystems only after addObjects has returned, so the callback is set
  // before the bundle system can need it.
  bundles->setInitCallback([this] { GameInitComplete(); });
  NotBuilt("NetSystem");
  addObject(std::make_unique<SceneLoader>(), {.init = true, .update = true});
  addObject(std::make_unique<AudioSystem>(), {.init = true, .update = true});
  addObject(std::make_unique<ResourcePoolSystem>(), {.update = true});
  NotBuilt("UpdateSystem");
}

void DIZeve::GameInitComplete() {
  PATCHABLE(DIZeve::GameInitComplete);
  NotBuilt(
      "LuaSystem::loadMain");  // only with openHotfix; before the services below, so that it can change them
  NotBuilt("LogOutputService::Init");
  if (QVConfig::IsTouchMode()) InitCrashReport();
  UIService::Instance()->Init();
  FlipService::Instance()->Init();
  SaveService::Instance()->Init();
  // Set last: whoever waits for isReady may then use the services above.
  _isReady = true;
}

void DIZeve::InitCrashReport() {
  PATCHABLE(DIZeve::InitCrashReport);
  NotBuilt("QVCrashReport::initCrashAgent");
}

bool DIZeve::isReady() const {
  PATCHABLE(DIZeve::isReady);
  return _isReady;
}

}  // namespace QV
