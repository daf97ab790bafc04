/*
 * Fills numbered placeholders, cuts texts into parts and converts between encodings. Utf16 chains
 * two of the functions: Encode turns UTF-8 into UTF-16LE bytes, and Utf16Units packs these into
 * units. Utf8 goes the other way without iconv. Unreadable characters are replaced, while an
 * unknown encoding name throws.
 */
#include "framework/helper/text.h"

#include <iconv.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>

namespace QV {
namespace {

// The length in bytes of the invalid or unknown character at the beginning.
std::size_t LetterLength(std::string_view utf8) {
  // Counts the bytes of the form 10xxxxxx that follow, so the three bytes E2 82 AC are skipped
  // together and give one '?', not three.
  std::size_t length = 1;
  while (length < utf8.size() && (utf8[length] & 0xC0) == 0x80) ++length;
  return length;
}

}  // namespace

std::string FormatText(std::string_view text, std::span<const Value> values) {
  std::string result;
  while (!text.empty()) {
    const std::size_t close = text.find('}');
    const bool opens = text[0] == '{' && close != text.npos;
    const auto index = opens ? ParseNumber<std::size_t>(text.substr(1, close - 1)) : std::nullopt;
    if (index && *index < values.size()) {
      result += values[*index].ToText();
      text.remove_prefix(close + 1);
    } else {
      result += text[0];
      // "{{0}}" gets here because "{0" is not a number: "{{" gives "{", then "0" is copied and
      // "}}" gives "}".
      text.remove_prefix(text.starts_with("{{") || text.starts_with("}}") ? 2 : 1);
    }
  }
  return result;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  // The rest is a part even when it is empty: "a," gives "a" and "", and an empty text gives one
  // empty part.
  parts.push_back(text);
  return parts;
}

std::string Encode(std::string_view utf8, const char* encoding) {
  const iconv_t converter = iconv_open(encoding, "UTF-8");
  if (converter == reinterpret_cast<iconv_t>(-1))
    throw std::invalid_argument("unknown encoding " + std::string(encoding));
  std::string result;
  while (!utf8.empty()) {
    char piece[256];
    char *from = const_cast<char*>(utf8.data()), *to = piece;
    std::size_t left = utf8.size(), room = sizeof piece;
    // E2BIG only means that piece is full; the next round goes on with the bytes that are left.
    const bool stuck =
        iconv(converter, &from, &left, &to, &room) == static_cast<std::size_t>(-1) && errno != E2BIG;
    result.append(piece, to);
    utf8.remove_prefix(utf8.size() - left);
    if (!stuck) continue;
    utf8.remove_prefix(LetterLength(utf8));
    result += Encode("?", encoding);
  }
  iconv_close(converter);
  return result;
}

std::u16string Utf16(std::string_view utf8) { return Utf16Units(Encode(utf8, "UTF-16LE")); }

std::u16string Utf16Units(std::string_view bytes) {
  // An odd last byte is dropped. Copying the bytes as they are needs a little-endian machine.
  std::u16string units(bytes.size() / 2, u'\0');
  std::memcpy(units.data(), bytes.data(), units.size() * 2);
  return units;
}

std::string Utf8(std::u16string_view units) {
  std::string text;
  const auto add = [&](char32_t lead, char32_t rest) { text += static_cast<char>(lead | rest); };
  const auto more = [&](char32_t code, int shift) { add(0x80, code >> shift & 0x3F); };
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t code = units[i];
    if (code >> 11 == 0x1B) {  // a surrogate
      const bool whole = code < 0xDC00 && i + 1 < units.size() && units[i + 1] >> 10 == 0x37;
      // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600; ++i consumes the second half.
      code = whole ? 0x10000 + ((code & 0x3FF) << 10) + (units[++i] & 0x3FF) : 0xFFFD;
    }
    if (code < 0x80)
      add(0, code);
    else if (code < 0x800)
      add(0xC0, code >> 6), more(code, 0);
    else if (code < 0x10000)
      add(0xE0, code >> 12), more(code, 6), more(code, 0);
    else
      add(0xF0, code >> 18), more(code, 12), more(code, 6), more(code, 0);
  }
  return text;
}

}  // namespace QV
