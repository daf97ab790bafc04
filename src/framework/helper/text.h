// Numbers out of texts, values into texts, and texts as other systems write them.
#pragma once

#include <charconv>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/value.h"
#include "framework/names.h"

namespace QV {

// Nothing but a number, blanks around it allowed, with a decimal point whatever the player's country; else
// nothing.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  text = text.substr(0, text.find_last_not_of(kBlanks) + 1);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

// "{0}" is the first value, "{1}" the second; "{{" is one brace. Translators write these texts: a place
// without a value stays as it stands.
std::string FormatText(std::string_view text, std::span<const Value> values);
inline std::string FormatText(std::string_view text, std::initializer_list<Value> values) {
  return FormatText(text, std::span(values.begin(), values.size()));
}

std::vector<std::string_view> Split(std::string_view text, char separator);

// Text in another encoding ("GB2312"); '?' for each letter that it lacks.
std::string Encode(std::string_view utf8, const char* encoding);
// The game counts letters in these units.
std::u16string Utf16(std::string_view utf8);
std::u16string Utf16Units(std::string_view bytes);  // as files have them, the low byte first
std::string Utf8(std::u16string_view units);        // U+FFFD for half a letter

}  // namespace QV
