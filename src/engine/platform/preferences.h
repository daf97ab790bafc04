// Small values that are stored on this machine. Names are case-sensitive: "language" is not "Language". Each
// change is on disk when the call returns.
#pragma once

#include <string>
#include <string_view>

namespace engine::preferences {

bool Has(std::string_view name);
// Returns `otherwise` when nothing of that name and type is stored.
int Int(std::string_view name, int otherwise = 0);
std::string Text(std::string_view name, std::string otherwise = {});

// Returns false and logs an error when the file cannot be written; the value is then kept until the program ends.
bool Set(std::string_view name, int value);
bool Set(std::string_view name, std::string_view value);
void Delete(std::string_view name);

}  // namespace engine::preferences
