// Outlines of casts, for developers: red when something was met, green when not, and a yellow stroke away from
// each surface that was met. They vanish on their own.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/physics/physics.h"
#include "framework/names.h"

namespace QV {

class RayCastDrawer {
 public:
  // Corners of a box as it stands unturned: top left, top right, bottom right, bottom left.
  using Box = std::array<Vec2, 4>;

  static inline float showTime = 0.2f;  // seconds of game time

  static Box CreateOriginalBox(Vec2 origin, Vec2 size, float angle);
  static Box CreateShiftedBox(const Box& box, Vec2 distance);
  static Vec2 GetDistanceVector(float distance, Vec2 direction);  // an endless one becomes five screens long

  static void DrawLineInMap(Vec2 startPos, Vec2 endPos, const Color& color);  // at the map's depth
  static void DrawLine(const std::optional<Hit>& hitInfo, Vec3 startPos, Vec3 endPos);
  static void DrawBox(const Box& box, const Color& color);
  static void ConnectBoxes(const Box& firstBox, const Box& secondBox, const Color& color);

  static void DrawCircle(const std::optional<Hit>& hitInfo, Vec3 center, float Radius, float angleStart,
                         float angleEnd);
  // What moved along the direction over that length
  static void DrawCircle(const std::optional<Hit>& hitInfo, Vec2 start, float Radius, float angle,
                         Vec2 direction, float len);
  static void DrawBox(const std::optional<Hit>& hitInfo, Vec2 origin, Vec2 size, float angle, Vec2 direction,
                      float distance);
  static void DrawBox(const std::vector<Hit>& hits, Vec2 origin, Vec2 size, float angle, Vec2 direction,
                      float distance);
};

}  // namespace QV
