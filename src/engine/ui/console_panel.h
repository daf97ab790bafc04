// Shows the debug console: an input line for commands, its buttons, and the log, the newest entry first. The
// key below Escape opens and closes it.
#pragma once

#include <string>

#include "engine/core/component.h"

namespace engine {

class ConsolePanel : public Component {
 public:
  bool open = false;
  RECORD(ConsolePanel, open)

  void OnUpdate() override;
  void OnGui() override;

 private:
  std::string line_;  // being typed
};

}  // namespace engine
