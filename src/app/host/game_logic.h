// The subsystem that runs the application's state machine. Subclasses add the states.
#pragma once

#include <memory>

#include "app/host/state_machine.h"
#include "framework/names.h"
#include "framework/sub_system.h"

namespace QV {

class GameLogic : public IGameSubSystem {
 public:
  void init() override;
  void update(float time) override;
  void postEvt(const FSMEvent_C& evt);

 protected:
  std::unique_ptr<FSM_C> fsm_;
};

}  // namespace QV
