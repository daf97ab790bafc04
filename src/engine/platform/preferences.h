// Small values that the game remembers on this machine. Names are told apart by case: "language" is not
// "Language". Each change is on disk when the call returns.
#pragma once

#include <string>
#include <string_view>

namespace engine::preferences {

bool Has(std::string_view name);
// The other value when there is none of that name and kind.
int Int(std::string_view name, int otherwise = 0);
std::string Text(std::string_view name, std::string otherwise = {});

// False, logged, when the file cannot be written; then it is remembered until the program ends.
bool Set(std::string_view name, int value);
bool Set(std::string_view name, std::string_view value);
void Delete(std::string_view name);

}  // namespace engine::preferences
