/*
 * Carries out the application's commands. StartupCommand registers the proxies and the command for
 * BACK_TO_LOGIN, so neither is available from here until it has run. The other two commands only
 * pass a notification on: one to the Game's reset, the other to its GameLogic as an event.
 */
#include "app/startup/commands.h"

#include "app/host/game.h"
#include "app/host/game_logic.h"
#include "engine/platform/application.h"
#include "framework/event_types.h"
#include "screens/misc/ui_loading.h"
#include "story/world/scene_proxy.h"
#include "ui/tips/global_proxy.h"

namespace QV {

void StartupCommand::Execute(const Notification& notification) {
  setScreen();
  registerProxy();
  registerCommand();
  application::SetFrameRate(60);
}

void StartupCommand::setScreen() {
  // Nothing to do: only phones have to be kept in landscape.
}

void StartupCommand::registerProxy() {
  Game::Get()->RegisterProxy(std::make_unique<UILoadingProxy>());
  Game::Get()->RegisterProxy(std::make_unique<SceneProxy>());
  Game::Get()->RegisterProxy(std::make_unique<UIGlobalProxy>());
}

void StartupCommand::registerCommand() {
  Game::Get()->RegisterCommand<BacktoLoginCommand>(QVEventType::BACK_TO_LOGIN);
}

void BacktoLoginCommand::Execute(const Notification& notification) { Game::Get()->resetWhenBackToLogin(); }

void SendMsgToGameLogicCommand::Execute(const Notification& notification) {
  // The message is dropped when the Game holds no GameLogic.
  if (auto* logic = Game::Get()->findObject<GameLogic>())
    logic->postEvt({notification.body.As<std::string>()});
}

}  // namespace QV
