// Versions of the game and of its resources: "1.0.2.0".
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace QV {

// Returns a number that compares like the version, or 0 for an invalid text. A version has four numbers, the first
// three below 4096, the last below 2^28; further numbers are ignored.
std::uint64_t VersionNumber(std::string_view text);
std::string VersionText(std::uint64_t number);

}  // namespace QV
