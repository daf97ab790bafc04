// The game's own commands in the debug console.
#pragma once

#include <string>
#include <vector>

#include "engine/core/run.h"
#include "engine/core/value.h"
#include "engine/types/dictionary.h"
#include "framework/names.h"

namespace QV {

class ConsoleCommands {
 public:
  using Words = std::vector<std::string>;  // of the line typed, the command first

  static void init();
  static void RegisterCommands();
  static Value BackHome(const Words& args);  // home: to the title
  static Value OpenUI(const Words& args);    // ui NAME: opens the screen
  // gm arena: to an empty room, from the title too. gm enemy NUMBER: one to fight, beside the hero. Scripts know more.
  // gm camera: to the scene where cameras are tuned; there gm camera GAME changes the one that leads.
  static Value gmCommand(const Words& args);

  // A button for a task: runs "task" and the number. Each number once, until all are removed.
  static void RegisterButton(const std::string& taskName, int taskId);
  static void UnRegisterAllButton();

 private:
  static Value OpenArena();
  static Value CallEnemy(const std::string& number);
  static Value LeadCamera(const std::string& kind);
  static inline Dictionary<int, std::string> buttonDic;  // the buttons' labels
  static const PerRun perRun_;
};

}  // namespace QV
