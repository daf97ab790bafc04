// The log functions of the application.
#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/core/console.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QVFw {

// Writes to the in-game console and, while Enable is true, to the engine's log. Can be called from any thread.
class QVLogger {
 public:
  static inline bool Enable = true;  // set before other threads start

  static void Log(std::string_view message) { Write(message, LogType::Plain); }
  static void LogWarning(std::string_view message) { Write(message, LogType::Warning); }
  static void LogError(std::string_view message) { Write(message, LogType::Error); }

  static void RegisterCommand(const std::string& name, console::Handler handler, std::string help);
  static void UnRegisterCommand(const std::string& name);
  static void RegisterButton(const std::string& label, std::string line);
  static void UnRegisterButton(const std::string& label);

 private:
  static void Write(std::string_view message, LogType type);
};

// The in-game console. Does nothing while EnableLog is false.
class BRDebuger {
 public:
  static inline bool EnableLog = true;

  static void Log(std::string_view message, std::string_view customType = {}) {
    Write(message, LogType::Plain, customType);
  }
  static void LogWarning(std::string_view message, std::string_view customType = {}) {
    Write(message, LogType::Warning, customType);
  }
  static void LogError(std::string_view message, std::string_view customType = {}) {
    Write(message, LogType::Error, customType);
  }
  static void Write(std::string_view message, LogType type, std::string_view customType = {});

  static void RegisterCommand(const std::string& name, console::Handler handler, std::string help);
  static void UnRegisterCommand(const std::string& name);
  static void RegisterButton(const std::string& label, std::string line);
  static void UnRegisterButton(const std::string& label);
  static void ProcessCmd(std::string_view line);
};

}  // namespace QVFw

namespace QV {

NAMED_ENUM(LoggerFile, LF_DEFAULT = 0, LF_GUI, LF_ANIMATION, LF_ENTITY, LF_EFFECT, LF_RES, LF_Count)

// The log of the model system's modules. The module has no effect so far.
class LDLog {
 public:
  static void LogMsg(std::string_view msg, LoggerFile file = LoggerFile::LF_DEFAULT);
  static void LogWarning(std::string_view warning, LoggerFile file = LoggerFile::LF_DEFAULT);
  static void LogError(std::string_view error, LoggerFile file = LoggerFile::LF_DEFAULT);
  static void LogException(const std::exception* ex,
                           LoggerFile file = LoggerFile::LF_DEFAULT);  // logs a plain entry
  static void LogErrorInEitorPack(std::string_view error,
                                  LoggerFile file = LoggerFile::LF_DEFAULT);  // for editors; does nothing
};

}  // namespace QV
