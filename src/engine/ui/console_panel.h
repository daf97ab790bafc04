// Shows the debug console: an input line for commands, its buttons, and their replies, the newest first, with the log's
// warnings and errors. The key below Escape opens and closes it.
#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/event.h"

namespace engine {

class ConsolePanel : public Component {
 public:
  bool open = false;
  RECORD(ConsolePanel, open)

  void OnCreate() override;
  void OnDestroy() override { log_.Remove(); }
  void OnUpdate() override;
  void OnGui() override;

 private:
  std::string line_;  // being typed
  Token log_;
};

}  // namespace engine
