#include "app/diagnostics/crash_report.h"

#include <filesystem>

#include "app/host/main.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/stack.h"
#include "engine/platform/http.h"

namespace QV {

std::string CrashNote() { return assets::SaveFolder() + "/crash.txt"; }

// Sends a crash note and deletes it. If the service cannot be reached, the note stays for the next start.
static Routine SendFile(std::string file, std::string address, std::string form) {
  const auto request = HttpRequest::Post(std::move(address), std::move(form));
  const auto done = [request] { return request->done(); };
  co_await Until{done};
  std::error_code ignored;
  if (request->error().empty()) std::filesystem::remove(file, ignored);
}

// --- Agent

void QVCrashAgent::init(const CrashInitInfo& info) {
  if (info._address.empty()) return;
  address_ = info._address;
  app_ = info._appId_Android;
  SendNote();
  listening_ = LogWritten().Add([this](const LogEntry& entry) {
    // An exception that repeats every frame is reported once.
    if (entry.type != LogType::Exception || entry.stackTrace == lastStack_) return;
    lastStack_ = entry.stackTrace;
    Report(entry.message, NameCallers(entry.stackTrace));
  });
}

void QVCrashAgent::reportException(const std::exception* e, const std::string& desc) {
  if (e) Report(desc + ": " + e->what(), "");
}

void QVCrashAgent::setUserId(const std::string& userId) { user_ = userId; }

std::string QVCrashAgent::Form(const std::string& message, const std::string& stack) const {
  return "app=" + UrlEscape(app_) + "&user=" + UrlEscape(user_) + "&message=" + UrlEscape(message) +
         "&stack=" + UrlEscape(stack);
}

void QVCrashAgent::Report(const std::string& message, const std::string& stack) {
  if (!address_.empty()) HttpRequest::Report(address_, Form(message, stack));
}

void QVCrashAgent::SendNote() {
  std::string note;
  // A link may have come with somebody's saved games, and lead to any file of the player's.
  if (std::filesystem::is_symlink(CrashNote()) || !ReadFile(CrashNote(), note)) return;
  const std::size_t line = std::min(note.find('\n'), note.size());
  Main::Get()->Run(SendFile(CrashNote(), address_, Form(note.substr(0, line), note.substr(line))));
}

// --- QVCrashReport

const PerRun QVCrashReport::perRun_(crashAgent);

void QVCrashReport::initCrashAgent(const CrashInitInfo& info) {
  if (crashAgent) return;
  crashAgent = std::make_shared<QVCrashAgent>();
  crashAgent->init(info);
}

void QVCrashReport::setUserId(const std::string& userId) {
  if (crashAgent) crashAgent->setUserId(userId);
}

void QVCrashReport::reportException(const std::exception* e, const std::string& desc) {
  if (crashAgent) crashAgent->reportException(e, desc);
}

}  // namespace QV
