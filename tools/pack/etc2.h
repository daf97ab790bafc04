// Compresses pictures to ETC2, the format of phones' graphics cards. They take a quarter of the memory, opaque ones an
// eighth.
#pragma once

#include <cstdint>
#include <vector>

namespace pack {

// Returns the blocks of 4 by 4 pixels, row by row. A block takes four numbers, or two if the whole picture is opaque.
std::vector<std::uint32_t> EncodeBlocks(const std::vector<std::uint32_t>& pixels, int width, int height);

}  // namespace pack
