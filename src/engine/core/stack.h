// Call stacks. Taking the addresses is fast; finding the function names takes some hundred times as long, so
// only code that writes a report does that.
#pragma once

#include <string>

namespace engine {

// The addresses of the callers, one per line, innermost first. Leaves out the innermost `skipped` callers.
std::string Callers(int skipped);

// The call stack of the last exception that this thread threw.
std::string Throwers();

// Replaces each address by its function's name, if known. Lines without an address stay as they are.
std::string NameCallers(const std::string& callers);

}  // namespace engine
