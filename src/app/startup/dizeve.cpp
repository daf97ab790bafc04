/*
 * Brings the full application up in stages. awake reads the configuration and sets up logging and
 * input, init runs the start-up command, and addObjects registers the subsystems. The bundle
 * system then calls GameInitComplete, which starts the remaining services and loads the saves.
 * isReady turns true when LoadSaves calls back, and QVStartState polls it before it moves on.
 */
#include "app/startup/dizeve.h"

#include "app/audio/audio_system.h"
#include "app/diagnostics/console_commands.h"
#include "app/diagnostics/crash_report.h"
#include "app/diagnostics/log_output_service.h"
#include "app/host/lua_system.h"
#include "app/host/main.h"
#include "app/resources/bundle_system.h"
#include "app/resources/installation.h"
#include "app/resources/resource_pool.h"
#include "app/resources/update_system.h"
#include "app/scenes/scene_loader.h"
#include "app/startup/commands.h"
#include "app/startup/game_state_system.h"
#include "data/config/qv_config.h"
#include "data/save/save_service.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/input/devices.h"
#include "engine/input/input.h"
#include "engine/ui/console_panel.h"
#include "framework/logger.h"
#include "framework/task_system.h"
#include "fx/flip_service.h"
#include "menus/save/load_saves.h"
#include "net/net_system.h"
#include "ui/screen/ui_service.h"

namespace QV {
namespace {

#ifdef DEVELOPMENT
constexpr bool kDevelopmentBuild = true;
#else
constexpr bool kDevelopmentBuild = false;
#endif

void LoadInputBindings() {
  // Without input.json the bindings stay as they are.
  if (const auto bindings = assets::Load<TextAsset>("input.json")) input::LoadBindings(bindings->bytes);
}

}  // namespace

void DIZeve::awake() {
  Game::awake();
  RegisterCommand<StartupCommand>(StartupCommand::NAME);
  // Logged before Enable is set, so whether this line appears depends on the logger's initial
  // setting and not on kDevelopmentBuild.
  QVLogger::Log("LoggerInit");
  QVLogger::Enable = kDevelopmentBuild;
  installation::Recover();
  ConsoleCommands::init();
  // Must come before the uses of IsTouchMode and setupConfig below; addObjects and
  // GameInitComplete read setupConfig too.
  QVConfig::Init();
  SaveService::ChooseFirstScreen();
  input::UseFingerAsMouse(!QVConfig::IsTouchMode());
  if (QVConfig::setupConfig->allowDebug) Main::Get()->object().Add<ConsolePanel>();
  LoadInputBindings();
}

void DIZeve::init() {
  Game::init();
  SendNotification(StartupCommand::NAME);
  // With the command gone, a later STARTUP cannot register the proxies a second time.
  RemoveCommand(StartupCommand::NAME);
}

void DIZeve::addObjects() {
  addObject(std::make_unique<TaskSystem>(), {.update = true});
  // All others are initialised, and updated every frame.
  addObject(std::make_unique<GameStateSystem>(), {.init = true, .update = true});
  // GameInitComplete tests the same switch before it calls LuaSystem::Get()->RunMain(), so the two
  // conditions must stay alike.
  if (QVConfig::setupConfig->openHotfix)
    addObject(std::make_unique<LuaSystem>(), {.init = true, .update = true});
  auto* bundles = addObject(std::make_unique<AssetBundleSystem>(), {.init = true, .update = true});
  // The callback captures this, so the application has to exist for as long as the bundle system
  // may call it.
  bundles->setInitCallback([this] { GameInitComplete(); });
  addObject(std::make_unique<NetSystem>(), {.init = true, .update = true});
  addObject(std::make_unique<SceneLoader>(), {.init = true, .update = true});
  addObject(std::make_unique<AudioSystem>(), {.init = true, .update = true});
  addObject(std::make_unique<ResourcePoolSystem>(), {.init = true, .update = true});
  addObject(std::make_unique<UpdateSystem>(), {.init = true, .update = true});
}

void DIZeve::GameInitComplete() {
  // Scripts can change the services below.
  if (QVConfig::setupConfig->openHotfix) LuaSystem::Get()->RunMain();
  LogOutputService::Instance()->Init();
  if (QVConfig::IsTouchMode()) InitCrashReport();
  UIService::Instance()->Init();
  FlipService::Instance()->Init();
  // The flag is set in the callback and not after the call, so the start-up states wait until
  // LoadSaves reports back.
  LoadSaves([this] { _isReady = true; });
}

void DIZeve::InitCrashReport() {
  const SetupConfig& setup = *QVConfig::setupConfig;
  CrashInitInfo info;
  info._ver = setup.versionId;
  info._appId_IOS = setup.crashAppIdIOS;
  info._appId_Android = setup.crashAppIdAndroid;
  info._address = setup.crashReportAddr;
  QVCrashReport::initCrashAgent(info);
}

bool DIZeve::isReady() const { return _isReady; }

}  // namespace QV
