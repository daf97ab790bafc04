// Bytes that stay where they are as long as somebody keeps them.
#pragma once

#include <memory>
#include <string_view>

namespace engine {

struct Bytes : std::string_view {
  std::shared_ptr<const void> kept;
};

}  // namespace engine
