// Who called. The addresses are quickly taken; finding their names takes some hundred times as long, so that is left
// to whoever writes a report.
#pragma once

#include <string>

namespace engine {

// The addresses of the callers, one a line, the innermost first. Skips that many of them, itself not counted.
std::string Callers(int skipped);

// The same of whoever threw the exception that this thread threw last.
std::string Throwers();

// The same with the names that the program knows. Lines that are no addresses stay as they are.
std::string NameCallers(const std::string& callers);

}  // namespace engine
