// Shows the debug console: a line to type commands, its buttons, and what was written, the newest first. The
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
