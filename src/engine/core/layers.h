// Names for the layer numbers of objects. Cameras and queries choose layers by mask.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// The number of a layer. A new name takes the next free one; "Default" is 0, "UI" is 5.
int Layer(std::string_view name);
inline std::uint32_t LayerMask(std::string_view name) { return std::uint32_t{1} << Layer(name); }

inline constexpr std::uint32_t kAllLayers = ~std::uint32_t{0};

}  // namespace engine
