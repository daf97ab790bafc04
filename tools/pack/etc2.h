// Pictures as the cards of phones keep them: in ETC2, a quarter of the memory, or an eighth where nothing shines through.
#pragma once

#include <cstdint>
#include <vector>

namespace pack {

// Blocks of four by four pixels, a row of them after the other. Each takes four numbers, or two in a picture without
// alpha.
std::vector<std::uint32_t> EncodeBlocks(const std::vector<std::uint32_t>& pixels, int width, int height);

}  // namespace pack
