// The plane that everybody on a map stands on.
#pragma once

namespace QV {

struct MapPlane {
  static inline float mapZ = 0;  // where it is; each room sets it
  static int Order(
      int order);  // the sorting order of a picture there, given its order among all that stand there
  // Ranges on it are ovals. Their length to width, and the radius to the size of its picture:
  static constexpr float ovalLWTextureRatio = 1.5f, ovalLWColliderRatio = 1.35f;
  static constexpr float range2spiteRatio = 0.462f;
};

}  // namespace QV
