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
  static Value gmCommand(const Words& args);  // gm NAME …: a command for testers; gm help lists them
  // Adds a gm command. `help` begins with its name.
  static void AddGm(const std::string& help, const console::Handler& run);

  // Adds a button that runs "task" with the number. Use a number only once until all buttons are removed.
  static void RegisterButton(const std::string& taskName, int taskId);
  static void UnRegisterAllButton();

 private:
  static Value GmHelp(const Words& args);
  static Value OpenArena(const Words& args);
  static Value AddEnemy(const Words& args);
  static Value SelectCamera(const Words& args);
  static Dictionary<std::string, console::Command> gmCommands_;
  static inline Dictionary<int, std::string> buttonDic;  // the buttons' labels
  static const PerRun perRun_;
};

}  // namespace QV
