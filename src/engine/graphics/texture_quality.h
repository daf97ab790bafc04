// Drawing quality, lower on weak machines. Changes apply from the next frame; halfSize applies to pictures
// that are uploaded afterwards.
#pragma once

namespace engine {

struct TextureQuality {
  static inline bool anisotropic = false;  // pictures seen at an angle stay sharp
  static inline bool halfSize = false;
  static inline float depthScale = 1;  // resolution of perspective cameras, 0..1; UI screens stay sharp
};

}  // namespace engine
