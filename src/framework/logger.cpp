/*
 * Passes log entries, commands and buttons on to the console and the engine's log, depending on
 * two switches. LDLog calls QVLogger, which calls BRDebuger, which calls the console.
 * BRDebuger::EnableLog guards each step into the console, whereas QVLogger::Enable guards only the
 * engine's log.
 */
#include "framework/logger.h"

#include "engine/core/run.h"

namespace QVFw {

// Both switches have constant initial values, so they are already true when this object is
// constructed.
static const PerRun switchesPerRun(QVLogger::Enable, BRDebuger::EnableLog);

void QVLogger::Write(std::string_view message, LogType type) {
  BRDebuger::Write(message, type);
  // With Enable false a message still reaches the console, as long as EnableLog is true.
  if (Enable) engine::Log(message, type);
}

void QVLogger::RegisterCommand(const std::string& name, console::Handler handler, std::string help) {
  BRDebuger::RegisterCommand(name, std::move(handler), std::move(help));
}
void QVLogger::UnRegisterCommand(const std::string& name) { BRDebuger::UnRegisterCommand(name); }
void QVLogger::RegisterButton(const std::string& label, std::string line) {
  BRDebuger::RegisterButton(label, std::move(line));
}
void QVLogger::UnRegisterButton(const std::string& label) { BRDebuger::UnRegisterButton(label); }

void BRDebuger::Write(std::string_view message, LogType type, std::string_view customType) {
  if (EnableLog) console::Write(message, type, customType);
}
void BRDebuger::RegisterCommand(const std::string& name, console::Handler handler, std::string help) {
  // A command registered while EnableLog is false is dropped, not kept for later.
  if (EnableLog) console::RegisterCommand(name, std::move(handler), std::move(help));
}
void BRDebuger::UnRegisterCommand(const std::string& name) {
  // Unregister before clearing EnableLog; afterwards the call no longer reaches the console.
  if (EnableLog) console::UnRegisterCommand(name);
}
void BRDebuger::RegisterButton(const std::string& label, std::string line) {
  if (EnableLog) console::RegisterButton(label, std::move(line));
}
void BRDebuger::UnRegisterButton(const std::string& label) {
  if (EnableLog) console::UnRegisterButton(label);
}
void BRDebuger::ProcessCmd(std::string_view line) {
  if (EnableLog) console::Run(line);
}

}  // namespace QVFw

namespace QV {

void LDLog::LogMsg(std::string_view msg, LoggerFile file) { QVLogger::Log(msg); }

void LDLog::LogWarning(std::string_view warning, LoggerFile file) { QVLogger::LogWarning(warning); }

void LDLog::LogError(std::string_view error, LoggerFile file) { QVLogger::LogError(error); }

void LDLog::LogException(const std::exception* ex, LoggerFile file) {
  // A null exception is skipped because what() needs an object.
  if (ex) QVLogger::Log(ex->what());
}

void LDLog::LogErrorInEitorPack(std::string_view error, LoggerFile file) {}

}  // namespace QV
