/*
 * Draws physics casts as debug lines: red when something was hit, green when not, with a yellow
 * mark along the normal of a hit. A swept box is drawn at its start and its end with lines between
 * the corners; a swept circle is two half circles and a box between them. Everything ends in Line,
 * which gives all of them the same showTime.
 */
#include "framework/geometry/ray_cast_drawer.h"

#include "engine/core/run.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/debug_lines.h"
#include "framework/geometry/map_plane.h"

namespace QV {
namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kGrey{0.5f, 0.5f, 0.5f, 1};
constexpr Color kYellow{1, 0.92156863f, 0.015686275f, 1};
// In radians, unlike the angles that the functions take; about 50 steps make a full turn.
constexpr float kArcStep = 7.2f * kDegrees;

const PerRun perRun(RayCastDrawer::showTime);

void Line(Vec3 from, Vec3 to, const Color& color) { DrawDebugLine(from, to, color, RayCastDrawer::showTime); }

void DrawNormal(const Hit& hit) {
  // Normalized first, so that the mark is 0.2 long whatever the normal's length.
  RayCastDrawer::DrawLineInMap(hit.point, hit.point + hit.normal.Normalized() * 0.2f, kYellow);
}

void DrawSweptBox(Vec2 origin, Vec2 size, float angle, Vec2 way, const Color& color, const Color& between) {
  const auto first = RayCastDrawer::CreateOriginalBox(origin, size, angle);
  const auto last = RayCastDrawer::CreateShiftedBox(first, way);
  RayCastDrawer::DrawBox(first, color);
  RayCastDrawer::DrawBox(last, color);
  RayCastDrawer::ConnectBoxes(first, last, between);
}

}  // namespace

RayCastDrawer::Box RayCastDrawer::CreateOriginalBox(Vec2 origin, Vec2 size, float angle) {
  const Vec2 x = Direction(angle) * (size.x / 2), y = Direction(angle + 90) * (size.y / 2);
  // The corners go round the box, which DrawBox needs to join neighbours. Size (4, 2) at angle 0
  // around the origin gives (-2, 1), (2, 1), (2, -1) and (-2, -1).
  return {origin - x + y, origin + x + y, origin + x - y, origin - x - y};
}

RayCastDrawer::Box RayCastDrawer::CreateShiftedBox(const Box& box, Vec2 distance) {
  // Keeps the order of the corners, since ConnectBoxes joins those with equal index.
  Box shifted = box;
  for (Vec2& corner : shifted) corner += distance;
  return shifted;
}

Vec2 RayCastDrawer::GetDistanceVector(float distance, Vec2 direction) {
  // An endless cast has no end to draw to, so it gets a finite length from the camera: size 5 and
  // aspect 1.6 give 80. Without a camera it shrinks to 0 and both boxes coincide.
  if (std::isinf(distance)) {
    const Camera* camera = Camera::Main();
    distance = camera ? camera->size * camera->Aspect() * 2 * 5 : 0;
  }
  return direction.Normalized() * distance;
}

void RayCastDrawer::DrawLineInMap(Vec2 startPos, Vec2 endPos, const Color& color) {
  Line({startPos, MapPlane::mapZ}, {endPos, MapPlane::mapZ}, color);
}

void RayCastDrawer::DrawLine(const std::optional<Hit>& hitInfo, Vec3 startPos, Vec3 endPos) {
  Line(startPos, endPos, hitInfo ? kRed : kGreen);
}

void RayCastDrawer::DrawBox(const Box& box, const Color& color) {
  // The remainder leads from the last corner back to the first and closes the outline.
  for (std::size_t i = 0; i < 4; ++i) DrawLineInMap(box[i], box[(i + 1) % 4], color);
}

void RayCastDrawer::ConnectBoxes(const Box& firstBox, const Box& secondBox, const Color& color) {
  for (std::size_t i = 0; i < 4; ++i) DrawLineInMap(firstBox[i], secondBox[i], color);
}

void RayCastDrawer::DrawCircle(const std::optional<Hit>& hitInfo, Vec3 center, float Radius, float angleStart,
                               float angleEnd) {
  const auto at = [&](float radians) { return center + Vec3(std::cos(radians), std::sin(radians)) * Radius; };
  const float end = angleEnd * kDegrees;
  float angle = angleStart * kDegrees;
  // The limit of 50 lines ends the loop after about one turn, however large angleEnd is. A line
  // that begins at or just before the end is still drawn whole, so the arc can reach up to one
  // step past it. Nothing is drawn when the end is below the start.
  for (int lines = 0; lines < 50 && angle <= end; ++lines, angle += kArcStep)
    Line(at(angle), at(angle + kArcStep), hitInfo ? kRed : kGreen);
}

void RayCastDrawer::DrawCircle(const std::optional<Hit>& hitInfo, Vec2 start, float Radius, float angle,
                               Vec2 direction, float len) {
  // Needs a direction of length 1 that points along `angle`. The box is `len` long and turned by
  // `angle`, so otherwise it would not meet the half circles.
  const Vec2 end = start + direction * len;
  // The rear half, facing away from the movement; at angle 0 it is the left one. The front half
  // follows at the end position.
  DrawCircle(hitInfo, {start, MapPlane::mapZ}, Radius, angle + 90, angle + 270);
  DrawBox(CreateOriginalBox((start + end) * 0.5f, {len, 2 * Radius}, angle), hitInfo ? kRed : kGreen);
  DrawCircle(hitInfo, {end, MapPlane::mapZ}, Radius, angle - 90, angle + 90);
  if (hitInfo) DrawNormal(*hitInfo);
}

void RayCastDrawer::DrawBox(const std::optional<Hit>& hitInfo, Vec2 origin, Vec2 size, float angle,
                            Vec2 direction, float distance) {
  // Grey lines between the boxes set the path apart from the box itself.
  DrawSweptBox(origin, size, angle, GetDistanceVector(distance, direction), hitInfo ? kRed : kGreen, kGrey);
  if (hitInfo) DrawNormal(*hitInfo);
}

void RayCastDrawer::DrawBox(const std::vector<Hit>& hits, Vec2 origin, Vec2 size, float angle, Vec2 direction,
                            float distance) {
  // One hit is enough to turn both boxes and the lines between them red; each hit then gets its
  // own normal.
  const Color& color = hits.empty() ? kGreen : kRed;
  DrawSweptBox(origin, size, angle, GetDistanceVector(distance, direction), color, color);
  for (const Hit& hit : hits) DrawNormal(hit);
}

}  // namespace QV
