// The game's own commands in the debug console.
#pragma once

#include <string>
#include <vector>

#include "engine/core/console.h"
#include "engine/core/run.h"
#include "engine/core/value.h"
#include "framework/names.h"

namespace QV {

class ConsoleCommands {
 public:
  using Words = std::vector<std::string>;  // of the line typed, the command first

  static void init();
  static void RegisterCommands();
  static Value BackHome(const Words& args);   // home: to the title
  static Value OpenUI(const Words& args);     // ui NAME: opens the screen
  static Value gmCommand(const Words& args);  // gm NAME …: what testers ask for; gm help lists it
  // One more of those. Its help begins with its name.
  static void AddGm(const std::string& help, const console::Handler& run);

  // A button for a task: runs "task" and the number. Each number once, until all are removed.
  static void RegisterButton(const std::string& taskName, int taskId);
  static void UnRegisterAllButton();

 private:
  static Value GmHelp(const Words& args);
  static Value OpenArena(const Words& args);
  static Value CallEnemy(const Words& args);
  static Value LeadCamera(const Words& args);
  static Dictionary<std::string, console::Command> gmCommands_;
  static inline Dictionary<int, std::string> buttonDic;  // the buttons' labels
  static const PerRun perRun_;
};

}  // namespace QV
