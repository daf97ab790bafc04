/*
 * Copies the log's warnings and errors into the debug console and, while open, draws that console
 * as a window. Typed lines and buttons both end in console::Run, and the entries are read anew for
 * each drawing.
 */
#include "engine/ui/console_panel.h"

#include <ranges>

#include "engine/core/console.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/gui.h"

namespace engine {

namespace {

constexpr const char* kKey = "`";
constexpr Vec2 kPosition{20, 20}, kSize{0.6f, 0.5f};  // pixels; shares of the screen

Color ColorOf(LogType type) {
  switch (type) {
    case LogType::Plain:
      return {1, 1, 1, 1};
    case LogType::Warning:
      return {1, 0.8f, 0.3f, 1};
    default:
      return {1, 0.4f, 0.4f, 1};
  }
}

}  // namespace

void ConsolePanel::OnCreate() {
  // The token is kept because OnDestroy needs it to end the subscription.
  log_ = LogWritten().Add([](const LogEntry& entry) {
    if (entry.type != LogType::Plain) console::Write(entry.message, entry.type);
  });
}

void ConsolePanel::OnUpdate() {
  if (input::KeyPressed(kKey)) open = !open;
}

void ConsolePanel::OnGui() {
  if (!open) return;
  const gui::Window window("Console", kPosition, kSize * ScreenSize());
  // The exchange empties the input before the command runs, so the line is clear whatever the
  // command does.
  if (gui::Command("##line", line_)) console::Run(std::exchange(line_, {}));
  const auto buttons = console::Buttons();  // a command may change them
  for (const auto& [label, line] : buttons) {
    gui::SameLine();
    if (gui::Button(label)) console::Run(line);
  }
  const gui::List list("entries");
  for (const console::Entry& entry : console::Entries() | std::views::reverse)
    gui::Text(entry.text, ColorOf(entry.type));
}

}  // namespace engine
