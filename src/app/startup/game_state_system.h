// The subsystem that runs the start-up states.
#pragma once

#include "app/host/game_logic.h"

namespace QV {

class GameStateSystem : public GameLogic {
 public:
  void init() override;

  // Asks the start-up states for the title. None of them reacts; scripts may add one that does.
  static void backToLogin();
};

}  // namespace QV
