// The in-game debug console: log entries, typed commands, and buttons that run commands. The developer panels
// show it, but it also works without them.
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
  std::string customType;  // a name for this kind of entry, chosen by the writer; may be empty
};

// Adds an entry; callable from any thread. The newest thousand are kept.
void Write(std::string_view text, LogType type = LogType::Plain, std::string_view customType = {});
std::vector<Entry> Entries();  // oldest first

// Takes the words of the line, the command's name first. Returns the reply, or an empty value for none.
using Handler = std::function<Value(const std::vector<std::string>& words)>;
struct Command {
  Handler handler;
  std::string help;
};

void RegisterCommand(const std::string& name, Handler handler, std::string help);  // replaces an older one
void UnRegisterCommand(const std::string& name);

// Adds a button that runs a line.
void RegisterButton(const std::string& label, std::string line);
void UnRegisterButton(const std::string& label);
const Dictionary<std::string, std::string>& Buttons();

// Runs a line as if typed, and writes the reply or the error as an entry.
void Run(std::string_view line);

}  // namespace engine::console
