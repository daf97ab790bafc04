// Reports errors, each with its stack and what the game runs on, to a log service: if the setup configuration
// names one.
#pragma once

#include <string>

#include "engine/core/log.h"
#include "framework/singleton.h"

namespace QV {

class LogOutputService : public SingletonComponent<LogOutputService> {
 public:
  RECORD(LogOutputService)

  void Init();  // reports from now on, until it is disabled
  // Errors and exceptions are reported, unless their stack is that of the last report or a part of it. The report
  // names the stack's addresses.
  void HandleLog(const std::string& logString, const std::string& stackTrace, LogType type);
  // Writes to the engine's log: an error, a warning or a plain entry, nothing else.
  void LogInfo(const std::string& info, LogType logType);
  void OnDisable() override;

 private:
  void SendData(const std::string& url);  // whatever the answer

  std::string project = "quva-log", logstore = "ovin-do-logs", serviceAddr;
  std::string lastStack;
  Token listening;
};

}  // namespace QV
