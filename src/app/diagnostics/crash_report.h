// Reports unhandled exceptions to a crash-reporting service, and at the next start the crash that ended the program. A
// report is a posted form with the fields app, user, message and stack.
#pragma once

#include <exception>
#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/core/patch.h"
#include "engine/core/run.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

std::string CrashNote();  // the file that a crash leaves for the next start

NAMED_ENUM(CrashReportPlatform, CrashService = 0, MonitorService)

// The agent uses only _address and _appId_Android.
struct CrashInitInfo {
  CrashReportPlatform _crashReportPlatform = CrashReportPlatform::CrashService;
  bool _debug = false;
  std::string _ver, _appId_IOS, _appId_Android, _channel, _user;
  std::string _address;  // empty: nothing is reported
};

class QVCrashAgent {
 public:
  QVCrashAgent() { PATCHABLE_NEW(QVCrashAgent); }
  QVCrashAgent(const QVCrashAgent&) = delete;
  ~QVCrashAgent() { listening_.Remove(); }

  void init(const CrashInitInfo& info);
  void reportException(const std::exception* e, const std::string& desc);
  void setUserId(const std::string& userId);  // for later reports

 private:
  std::string Form(const std::string& message, const std::string& stack) const;
  void Report(const std::string& message, const std::string& stack);
  void SendNote();

  std::string address_, app_, user_;
  std::string lastStack_;
  Token listening_;
};

// Does nothing before initCrashAgent. Only the first call of that counts in a run.
class QVCrashReport {
 public:
  static void initCrashAgent(const CrashInitInfo& info);
  static void setUserId(const std::string& userId);
  static void reportException(const std::exception* e, const std::string& desc);

 private:
  static inline std::shared_ptr<QVCrashAgent> crashAgent;
  static const PerRun perRun_;
};

}  // namespace QV
