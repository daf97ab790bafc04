// How well the card draws pictures: less on weak machines. Counts from the next frame drawn; sizes, for pictures that
// reach the card from then on.
#pragma once

namespace engine {

struct TextureQuality {
  static inline bool anisotropic = false;  // pictures seen at an angle stay sharp
  static inline bool halfSize = false;
};

}  // namespace engine
