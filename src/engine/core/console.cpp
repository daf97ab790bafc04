/*
 * Keeps the log entries, commands and buttons of the debug console. Write and Entries take the
 * mutex and so work from any thread; the tables of commands and buttons have no lock. Run splits a
 * typed line into words, looks up the first as a command, and adds the reply or the error to the
 * entries through Write.
 */
#include "engine/core/console.h"

#include <deque>
#include <mutex>
#include <sstream>

#include "engine/core/run.h"

namespace engine::console {
namespace {

constexpr std::size_t kMaxEntries = 1000;

std::mutex mutex;  // guards entries
std::deque<Entry> entries;
Dictionary<std::string, Command> commands;
Dictionary<std::string, std::string> buttons;

const PerRun perRun(entries, commands, buttons);

}  // namespace

void Write(std::string_view text, LogType type, std::string_view customType) {
  const std::lock_guard lock(mutex);
  entries.push_back({type, std::string(text), std::string(customType)});
  // Each call adds one entry, so dropping one is enough: the 1001st pushes out the oldest.
  if (entries.size() > kMaxEntries) entries.pop_front();
}

std::vector<Entry> Entries() {
  const std::lock_guard lock(mutex);
  return {entries.begin(), entries.end()};
}

void RegisterCommand(const std::string& name, Handler handler, std::string help) {
  commands[name] = {std::move(handler), std::move(help)};
}
void UnRegisterCommand(const std::string& name) { commands.erase(name); }

void RegisterButton(const std::string& label, std::string line) { buttons[label] = std::move(line); }
void UnRegisterButton(const std::string& label) { buttons.erase(label); }
const Dictionary<std::string, std::string>& Buttons() { return buttons; }

void Run(std::string_view line) {
  std::istringstream typed{std::string(line)};
  std::vector<std::string> words;
  // Words end at white space, and quotes have no meaning: say "a b" gives three words.
  for (std::string word; typed >> word;) words.push_back(word);
  if (words.empty()) return;

  const Command* command = commands.find(words[0]);
  if (!command) return Write("Unknown command: " + words[0], LogType::Error);
  try {
    const Handler handler = command->handler;  // a copy, since the command may unregister itself
    const Value reply = handler(words);
    if (!reply.Empty()) Write(reply.ToText());
  } catch (const std::exception& error) {
    Write(words[0] + ": " + error.what(), LogType::Error);
  }
}

}  // namespace engine::console
