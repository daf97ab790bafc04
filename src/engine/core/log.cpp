#include "engine/core/log.h"

#include <poll.h>

#include <csignal>
#include <cstdio>
#include <mutex>
#include <thread>
#include <unordered_set>
#include <vector>

#include "engine/core/run.h"
#include "engine/core/stack.h"

namespace engine {
namespace {

struct State {
  State() {
    // Each line is written at once, also into a file: a crash would lose the last ones.
    std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
    std::signal(SIGPIPE, SIG_IGN);  // the game goes on when the program that reads its output ends
  }

  std::mutex mutex;
  std::vector<LogEntry> waiting;  // written by other threads, not yet delivered
  std::unordered_set<std::string> once;
  Event<const LogEntry&> written;
  std::unordered_set<std::FILE*> unread;  // outputs that had no room the last time
  const std::thread::id mainThread = std::this_thread::get_id();
  LogEcho echo = LogEcho::Full;
};

State& state() {
  static State s;
  return s;
}

const State& startsOnMainThread = state();
const PerRun forgetOnce([] {
  const std::lock_guard lock(state().mutex);
  state().once.clear();
});

// Whether the output has room for a line. It gets a second to make room, unless it had none the last time.
bool IsRead(State& s, std::FILE* output) {
  constexpr int kPatience = 1000;  // milliseconds
  pollfd room{fileno(output), POLLOUT, 0};
  const bool read = poll(&room, 1, s.unread.contains(output) ? 0 : kPatience) > 0;
  if (read)
    s.unread.erase(output);
  else
    s.unread.insert(output);
  return read;
}

// Texts of somebody else's saved game could otherwise give commands to the terminal.
std::string WithoutControls(std::string text) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    const auto byte = static_cast<unsigned char>(text[i]);
    if ((byte < ' ' && byte != '\n' && byte != '\t') || byte == 0x7F) text[i] = ' ';
    if (i > 0 && text[i - 1] == '\xC2' && byte < 0xA0) text[i] = '\xA0';  // U+0080 to U+009F
  }
  return text;
}

}  // namespace

void Log(std::string_view message, LogType type) {
  const bool fault = type == LogType::Error || type == LogType::Assert || type == LogType::Exception;
  const bool thrown = type == LogType::Exception && std::current_exception();
  LogEntry entry{type, std::string(message), thrown ? Throwers() : fault ? Callers(1) : std::string()};
  State& s = state();
  {
    const std::lock_guard lock(s.mutex);
    std::FILE* const output = fault ? stderr : stdout;
    if (s.echo == LogEcho::Full || (s.echo == LogEcho::WhileRead && IsRead(s, output))) {
      const char* label = fault ? "error: " : type == LogType::Warning ? "warning: " : "";
      std::fprintf(output, "%s%s\n", label, WithoutControls(entry.message).c_str());
    }
    if (std::this_thread::get_id() != s.mainThread) {
      s.waiting.push_back(std::move(entry));
      return;
    }
  }
  static int depth = 0;  // a listener may log, too, but not in an endless recursion
  if (depth > 4) return;
  ++depth;
  s.written(entry);
  --depth;
}

void LogException(std::string_view where) {
  std::string what = "unknown error";
  try {
    throw;
  } catch (const std::exception& error) {
    what = error.what();
  } catch (...) {
  }
  Log(std::string(where) + ": " + what, LogType::Exception);
}

void LogOnce(std::string_view message) {
  {
    const std::lock_guard lock(state().mutex);
    if (!state().once.emplace(message).second) return;
  }
  LogError(message);
}

Event<const LogEntry&>& LogWritten() { return state().written; }

void DeliverLog() {
  std::vector<LogEntry> waiting;
  {
    const std::lock_guard lock(state().mutex);
    waiting.swap(state().waiting);
  }
  for (const LogEntry& entry : waiting) state().written(entry);
}

void SetLogEcho(LogEcho echo) {
  const std::lock_guard lock(state().mutex);
  state().echo = echo;
}

}  // namespace engine
