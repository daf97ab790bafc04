// What is left of a crash. The program that crashes can only write a note; its next start can send it.
#pragma once

#include <string>

namespace engine::crash {

// From now on a crash writes into this file, in place of what it holds: a line that says what happened, then
// the stack.
void WriteNoteTo(const std::string& file);

}  // namespace engine::crash
