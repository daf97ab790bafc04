// The application for scenes that are shown on their own: bundles, scenes, sound and tables, and nothing of the
// game's start.
#pragma once

#include "app/host/game.h"

namespace QV {

class SceneDemoGame : public Game {
 public:
  RECORD(SceneDemoGame)

  void awake() override;
  void init() override;
  void addObjects() override;
  bool isReady() const override;

  void GameInitComplte();  // once the list of asset bundles has been read
  void loadConfig();

 private:
  bool _isReady = false;
};

// Hears that the start is complete: nothing is left to do.
class SceneDemoGameInitCompleteCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace QV
