/*
 * Packs a dotted version into one 64-bit integer, the first number in the highest bits, and
 * unpacks it again.
 */
#include "app/resources/version.h"

#include "framework/helper/text.h"

namespace QV {

std::uint64_t VersionNumber(std::string_view text) {
  constexpr int kBits[] = {12, 12, 12, 28};
  const auto parts = Split(text, '.');
  if (parts.size() < std::size(kBits)) return 0;
  std::uint64_t version = 0;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const auto number = ParseNumber<std::uint32_t>(parts[i]);
    if (!number) return 0;
    if (i >= std::size(kBits)) continue;  // ignored, but still a number: the text becomes a file name
    if (*number >> kBits[i]) return 0;
    version = version << kBits[i] | *number;
  }
  return version;
}

std::string VersionText(std::uint64_t number) {
  const auto part = [&](int shift, std::uint64_t mask) { return std::to_string(number >> shift & mask); };
  // Each shift is the total width of the numbers after it.
  return part(52, 0xFFF) + "." + part(40, 0xFFF) + "." + part(28, 0xFFF) + "." + part(0, 0xFFFFFFF);
}

}  // namespace QV
