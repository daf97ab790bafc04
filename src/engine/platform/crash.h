// Crash notes. A crashing program can only write a short file; its next start can send it.
#pragma once

#include <string>

namespace engine::crash {

// From now on a crash overwrites this file with a line that describes it, followed by the call stack.
void WriteNoteTo(const std::string& file);

}  // namespace engine::crash
