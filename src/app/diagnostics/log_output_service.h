// Reports errors to a log service, with their stack and data of the device, if the setup configuration names a service.
#pragma once

#include <string>

#include "engine/core/log.h"
#include "framework/singleton.h"

namespace QV {

class LogOutputService : public SingletonComponent<LogOutputService> {
 public:
  RECORD(LogOutputService)

  void Init();  // starts reporting; it ends when the component is disabled
  // Reports errors and exceptions, unless their stack equals that of the last report or is a part of it. Names are
  // added to the stack's addresses.
  void HandleLog(const std::string& logString, const std::string& stackTrace, LogType type);
  // Writes an error, a warning or a plain entry to the engine's log; ignores other types.
  void LogInfo(const std::string& info, LogType logType);
  void OnDisable() override;

 private:
  void SendData(const std::string& url);  // ignores the answer

  std::string project = "quva-log", logstore = "ovin-do-logs", serviceAddr;
  std::string lastStack;
  Token listening;
};
extern template class SingletonComponent<LogOutputService>;

}  // namespace QV
