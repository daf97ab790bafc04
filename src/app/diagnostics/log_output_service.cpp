#include "app/diagnostics/log_output_service.h"

#include "data/config/qv_config.h"
#include "engine/core/stack.h"
#include "engine/platform/http.h"
#include "engine/platform/machine.h"

namespace QV {

namespace {

std::string Megabytes(int count) { return std::to_string(count) + "M"; }

std::string Query(const std::string& message, const std::string& stackTrace) {
  const machine::Facts& facts = machine::Get();
  const std::pair<const char*, std::string> fields[] = {
      {"GPU_Name_", facts.graphics},
      {"GPU_Memory", Megabytes(facts.graphicsMemory)},
      {"CPU_Count", std::to_string(facts.processors)},
      {"Device_Name", facts.name},
      {"Device_Type", QVConfig::IsTouchMode() ? "Handheld" : "Desktop"},
      {"Device_OS", facts.system},
      {"Device_Memory", Megabytes(facts.memory)},
      {"A_StackTrace", stackTrace},
      {"A_Message", message},
      {"A_Package", QVConfig::setupConfig->packageName},
  };
  std::string query;
  for (const auto& [name, value] : fields)
    query.append("&").append(name).append("=").append(UrlEscape(value));
  return query;
}

}  // namespace

void LogOutputService::Init() {
  serviceAddr = QVConfig::setupConfig->logServiceAddr;
  listening.Remove();
  if (serviceAddr.empty()) return;
  listening = LogWritten().Add(
      [this](const LogEntry& entry) { HandleLog(entry.message, entry.stackTrace, entry.type); });
}

void LogOutputService::OnDisable() { listening.Remove(); }

void LogOutputService::HandleLog(const std::string& logString, const std::string& stackTrace, LogType type) {
  if (type != LogType::Error && type != LogType::Exception) return;
  if (stackTrace.empty() || lastStack.find(stackTrace) != std::string::npos) return;
  lastStack = stackTrace;
  SendData(WebHost(project, serviceAddr) + "/logstores/" + logstore + "/track?APIVersion=0.6.0" +
           Query(logString, NameCallers(stackTrace)));
}

void LogOutputService::SendData(const std::string& url) { HttpRequest::Report(url); }

void LogOutputService::LogInfo(const std::string& info, LogType logType) {
  if (logType == LogType::Error || logType == LogType::Warning || logType == LogType::Plain)
    Log(info, logType);
}

}  // namespace QV
