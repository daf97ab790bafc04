/*
 * Builds the start-up state machine on top of GameLogic. Each state is added under a name, with
 * its parent's name last, and the machine begins at Start. Events from outside reach it through
 * postEvt.
 */
#include "app/startup/game_state_system.h"

#include "app/host/game.h"
#include "app/startup/commands.h"
#include "app/startup/start_states.h"
#include "app/startup/update_res_state.h"
#include "framework/event_types.h"

namespace QV {

void GameStateSystem::init() {
  GameLogic::init();
  using Names = DIZeveStateNames;
  fsm_->addState(Names::Game, std::make_shared<DIZeveState>());
  // Parents are added before their children: Game before Start and Init, Init before its three
  // steps.
  fsm_->addState(Names::Start, std::make_shared<QVStartState>(), Names::Game);
  fsm_->addState(Names::Init, std::make_shared<QVInitState>(), Names::Game);
  fsm_->addState(Names::Init_UpdateRes, std::make_shared<QVInit_UpdateResState>(), Names::Init);
  fsm_->addState(Names::Init_Load, std::make_shared<QVInit_LoadState>(), Names::Init);
  fsm_->addState(Names::Login, std::make_shared<QVLoginState>(), Names::Init);
  Game::Get()->RegisterCommand<SendMsgToGameLogicCommand>(QVEventType::SEND_MSG_TO_GAME_LOGIC);
  fsm_->init(Names::Start);
}

void GameStateSystem::backToLogin() {
  if (auto* logic = Game::Get()->findObject<GameLogic>()) logic->postEvt({DIZeveStateNames::Login});
}

}  // namespace QV
