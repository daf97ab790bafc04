// Reads numbers from texts, formats texts, and converts their encoding.
#pragma once

#include <charconv>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/value.h"
#include "framework/names.h"

namespace QV {

// Reads a text that is a single number, with a decimal point in every locale. Blanks around it are allowed.
// Returns no value for anything else.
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

// "{0}" is the first value, "{1}" the second; "{{" gives one brace. A placeholder without a value stays as it
// is, because translators write these texts.
std::string FormatText(std::string_view text, std::span<const Value> values);
inline std::string FormatText(std::string_view text, std::initializer_list<Value> values) {
  return FormatText(text, std::span(values.begin(), values.size()));
}

std::vector<std::string_view> Split(std::string_view text, char separator);

// Converts a text to another encoding ("GB2312"); '?' replaces each character that it lacks.
std::string Encode(std::string_view utf8, const char* encoding);
// Converts to UTF-16. The game counts the length of texts in its units.
std::u16string Utf16(std::string_view utf8);
std::u16string Utf16Units(std::string_view bytes);  // from bytes of a file, the low byte first
std::string Utf8(std::u16string_view units);        // U+FFFD for a single surrogate

}  // namespace QV
