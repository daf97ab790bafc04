// The engine's log. Any thread may write; listeners are called on the main thread.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/event.h"

namespace engine {

enum class LogType { Error = 0, Assert = 1, Warning = 2, Plain = 3, Exception = 4 };

struct LogEntry {
  LogType type = LogType::Plain;
  std::string message;
  std::string stackTrace;  // the call stack of errors, asserts and exceptions, as stack.h writes it
};

// Writes one entry. Errors and exceptions carry the caller's stack.
void Log(std::string_view message, LogType type = LogType::Plain);
inline void LogWarning(std::string_view message) { Log(message, LogType::Warning); }
inline void LogError(std::string_view message) { Log(message, LogType::Error); }

// Call it inside a catch block: writes the caught error, preceded by `where`.
void LogException(std::string_view where);

// Like LogError, but a run of the game writes the same text only once: for faults in data that a frame meets again and
// again.
void LogOnce(std::string_view message);

// Called with every entry, in order. Entries from other threads arrive with the next DeliverLog.
Event<const LogEntry&>& LogWritten();

// Hands entries that other threads wrote to the listeners. The frame loop calls it.
void DeliverLog();

// Which entries are also written to the terminal. All of them reach the listeners.
enum class LogEcho {
  Off,
  Full,       // stands still while nobody reads them, as behind a pager or in a stopped terminal
  WhileRead,  // leaves out what nobody reads, and goes on
};
void SetLogEcho(LogEcho echo);

}  // namespace engine
