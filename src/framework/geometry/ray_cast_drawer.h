// Debug outlines of casts: red for a hit, green for none, with a yellow line along the normal of each surface
// that was hit. They disappear after showTime.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/physics/physics.h"
#include "framework/names.h"

namespace QV {

class RayCastDrawer {
 public:
  // Corners of a box, named for a box that is not rotated: top left, top right, bottom right, bottom left.
  using Box = std::array<Vec2, 4>;

  static inline float showTime = 0.2f;  // seconds of game time

  static Box CreateOriginalBox(Vec2 origin, Vec2 size, float angle);
  static Box CreateShiftedBox(const Box& box, Vec2 distance);
  static Vec2 GetDistanceVector(float distance, Vec2 direction);  // infinity becomes five screen widths

  static void DrawLineInMap(Vec2 startPos, Vec2 endPos, const Color& color);  // at the map's depth
  static void DrawLine(const std::optional<Hit>& hitInfo, Vec3 startPos, Vec3 endPos);
  static void DrawBox(const Box& box, const Color& color);
  static void ConnectBoxes(const Box& firstBox, const Box& secondBox, const Color& color);

  static void DrawCircle(const std::optional<Hit>& hitInfo, Vec3 center, float Radius, float angleStart,
                         float angleEnd);
  // The outline of a shape that moves by that length in that direction
  static void DrawCircle(const std::optional<Hit>& hitInfo, Vec2 start, float Radius, float angle,
                         Vec2 direction, float len);
  static void DrawBox(const std::optional<Hit>& hitInfo, Vec2 origin, Vec2 size, float angle, Vec2 direction,
                      float distance);
  static void DrawBox(const std::vector<Hit>& hits, Vec2 origin, Vec2 size, float angle, Vec2 direction,
                      float distance);
};

}  // namespace QV
