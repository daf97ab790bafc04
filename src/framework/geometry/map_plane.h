// The plane in which all characters of a map stand.
#pragma once

namespace QV {

struct MapPlane {
  static inline float mapZ = 0;  // its z; each room sets it
  // Sorting order of a picture in the plane, from its order among the others there.
  static int Order(int order);
  // Ranges in the plane are ovals. Ratios of their length to their width, and of the scale of their picture
  // to their radius:
  static constexpr float ovalLWTextureRatio = 1.5f, ovalLWColliderRatio = 1.35f;
  static constexpr float range2spiteRatio = 0.462f;
};

}  // namespace QV
