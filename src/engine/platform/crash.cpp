#include "engine/platform/crash.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <climits>
#include <csignal>
#include <cstring>
#include <exception>
#include <iterator>
#include <utility>

namespace engine::crash {
namespace {

constexpr int kSignals[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};

char notePath[PATH_MAX];
thread_local char uncaught[500];  // message of the thread's uncaught exception
struct sigaction before[std::size(kSignals)];
std::terminate_handler terminateBefore;

// --- Signal handlers: nothing here may allocate memory or lock

void Write(int file, const char* text) {
  [[maybe_unused]] const auto written = write(file, text, std::strlen(text));
}

void WriteNote(int signal) {
  unlink(notePath);  // a link could lead to any file of the player's
  const int file = open(notePath, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
  if (file < 0) return;
  const char* description = sigdescr_np(signal);
  Write(file, *uncaught ? uncaught : description ? description : "Unknown signal");
  Write(file, "\n");
  void* frames[64];
  backtrace_symbols_fd(frames, backtrace(frames, std::size(frames)), file);
  close(file);
}

void OnSignal(int signal, siginfo_t* about, void*) {
  // The first thread that crashes writes the note and ends the program. Any other would cut off the note.
  static std::atomic_flag begun;
  static thread_local bool hasCrashed = false;  // already true if writing the note crashes, too
  if (!std::exchange(hasCrashed, true)) {
    while (begun.test_and_set()) pause();
    WriteNote(signal);
  }
  for (std::size_t i = 0; i < std::size(kSignals); ++i) sigaction(kSignals[i], &before[i], nullptr);
  // When this returns, the earlier handler ends the program: a faulty instruction runs again, and a signal that a
  // program sent comes again.
  if (about->si_code <= 0) raise(signal);
}

// ---

void OnTerminate() {
  try {
    if (std::current_exception()) throw;
  } catch (const std::exception& error) {
    std::strncpy(uncaught, error.what(), sizeof uncaught - 1);
    for (char& c : uncaught)
      if (c == '\n') c = ' ';
  } catch (...) {
  }
  terminateBefore();
}

// Gives the signal handler its own stack, as there is no room on one that has overflowed.
void GiveHandlerAStack() {
  alignas(16) static char room[1 << 16];
  stack_t present{};
  sigaltstack(nullptr, &present);
  if (!(present.ss_flags & SS_DISABLE)) return;
  const stack_t own{.ss_sp = room, .ss_flags = 0, .ss_size = sizeof room};
  sigaltstack(&own, nullptr);
}

void CatchCrashes() {
  void* frame[1];
  backtrace(frame, 1);  // loads the library it needs, which a crash handler cannot
  GiveHandlerAStack();
  terminateBefore = std::set_terminate(OnTerminate);
  struct sigaction action {};
  action.sa_sigaction = OnSignal;
  action.sa_flags = SA_ONSTACK | SA_SIGINFO;
  for (std::size_t i = 0; i < std::size(kSignals); ++i) sigaction(kSignals[i], &action, &before[i]);
}

}  // namespace

void WriteNoteTo(const std::string& file) {
  std::strncpy(notePath, file.c_str(), sizeof notePath - 1);
  [[maybe_unused]] static const bool once = (CatchCrashes(), true);
}

}  // namespace engine::crash
