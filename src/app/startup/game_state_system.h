// The subsystem that leads the application to its title.
#pragma once

#include "app/host/game_logic.h"

namespace QV {

class GameStateSystem : public GameLogic {
 public:
  void init() override;

  // Tells the start-up states that the title is wanted. None of them listens; scripts may make one.
  static void backToLogin();
};

}  // namespace QV
