// The in-game debug console: entries to read, commands to type, buttons that type them. The developer panels
// show it; it works without them.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/value.h"
#include "engine/types/dictionary.h"

namespace engine::console {

struct Entry {
  LogType type = LogType::Plain;
  std::string text;
  std::string customType;  // what the writer calls this kind of entry; may be empty
};

// From any thread. The newest thousand entries are kept.
void Write(std::string_view text, LogType type = LogType::Plain, std::string_view customType = {});
std::vector<Entry> Entries();  // oldest first

// Gets the words of the line, the command's own name first; answers what to reply, or nothing.
using Handler = std::function<Value(const std::vector<std::string>& words)>;
struct Command {
  Handler handler;
  std::string help;
};

void RegisterCommand(const std::string& name, Handler handler, std::string help);  // replaces
void UnRegisterCommand(const std::string& name);

// A button that runs a line.
void RegisterButton(const std::string& label, std::string line);
void UnRegisterButton(const std::string& label);
const Dictionary<std::string, std::string>& Buttons();

// Runs a line as if typed. The reply, or what went wrong, becomes an entry.
void Run(std::string_view line);

}  // namespace engine::console
