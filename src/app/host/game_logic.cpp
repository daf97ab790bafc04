/*
 * Creates the state machine in init; updates and events before that are ignored.
 */
#include "app/host/game_logic.h"

namespace QV {

void GameLogic::init() { fsm_ = std::make_unique<FSM_C>(); }

void GameLogic::update(float time) {
  if (fsm_) fsm_->update(time);
}

void GameLogic::postEvt(const FSMEvent_C& evt) {
  if (fsm_) fsm_->postEvent(evt);
}

}  // namespace QV
