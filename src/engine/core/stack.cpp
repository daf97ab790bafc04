#include "engine/core/stack.h"

#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

namespace engine {

[[gnu::noinline]] std::string Callers(int skipped) {
  constexpr int kDepth = 32;
  void* frames[kDepth];
  const int count = backtrace(frames, kDepth);
  std::string callers;
  for (int i = skipped + 1; i < count; ++i) {
    char line[24];
    std::snprintf(line, sizeof line, "%p\n", frames[i]);
    callers += line;
  }
  return callers;
}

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
