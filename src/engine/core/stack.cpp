#include "engine/core/stack.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>
#include <typeinfo>

namespace engine {
namespace {

struct Stack {
  void* frames[32];
  int count = 0;
  [[gnu::noinline]] void Take() { count = backtrace(frames, std::size(frames)); }
  std::string Text(int skipped) const {
    std::string lines;
    for (int i = skipped; i < count; ++i) {
      char line[24];
      std::snprintf(line, sizeof line, "%p\n", frames[i]);
      lines += line;
    }
    return lines;
  }
};

thread_local Stack thrown;

}  // namespace

[[gnu::noinline]] std::string Callers(int skipped) {
  Stack now;
  now.Take();
  return now.Text(skipped + 2);
}

std::string Throwers() { return thrown.Text(2); }

std::string NameCallers(const std::string& callers) {
  std::string named;
  std::istringstream lines(callers);
  for (std::string line; std::getline(lines, line); named += "\n") {
    void* address = nullptr;
    const bool isAddress = line.starts_with("0x") && std::sscanf(line.c_str(), "%p", &address) == 1;
    char** names = isAddress ? backtrace_symbols(&address, 1) : nullptr;
    named += names ? names[0] : line;
    std::free(names);
  }
  return named;
}

}  // namespace engine

// A catch block cannot tell where the exception was thrown. So this function replaces the C++ runtime's own,
// and notes the call stack before each throw.
extern "C" [[noreturn]] void __cxa_throw(void* thing, std::type_info* type, void (*destroy)(void*)) {
  engine::thrown.Take();
  using Throw = void (*)(void*, std::type_info*, void (*)(void*));
  static const auto next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  next(thing, type, destroy);
  __builtin_unreachable();
}
