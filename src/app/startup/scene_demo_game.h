// An application for showing single scenes: with bundles, scenes, sound and tables, but without the start-up states.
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

  void GameInitComplte();  // called when the list of asset bundles has been read
  void loadConfig();

 private:
  bool _isReady = false;
};

// Called when the start is complete; does nothing.
class SceneDemoGameInitCompleteCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace QV
