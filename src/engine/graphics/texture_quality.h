// How well the card draws: less on weak machines. Counts from the next frame drawn; sizes, for pictures that reach the
// card from then on.
#pragma once

namespace engine {

struct TextureQuality {
  static inline bool anisotropic = false;  // pictures seen at an angle stay sharp
  static inline bool halfSize = false;
  static inline float depthScale =
      1;  // of the width and height in which scenes with depth are drawn; screens stay sharp
};

}  // namespace engine
