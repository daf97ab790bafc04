// The game's application: sets the program up and registers its subsystems.
#pragma once

#include "app/host/game.h"
#include "framework/names.h"

namespace QV {

class DIZeve : public Game {
 public:
  RECORD(DIZeve)

  void awake() override;
  void init() override;
  void addObjects() override;
  bool isReady() const override;  // true when the start-up states may go on

  // Called when the list of asset bundles has been read: starts the services that need assets.
  void GameInitComplete();
  void InitCrashReport();

 private:
  bool _isReady = false;
};

}  // namespace QV
