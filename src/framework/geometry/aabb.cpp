/*
 * Builds, grows and tests axis-aligned boxes. Growing touches the corners alone, through the
 * private ExpandAABB; CompleteCenterExts must follow before IsAABBIn or GetVertices, which read
 * the centre and half size.
 */
#include "framework/geometry/aabb.h"

#include "framework/geometry/obb.h"

namespace QVFw {

void AABB::Clear() {
  // Inside-out corners lose every min and max against a real point, as long as coordinates stay
  // within ±999999. With no points added, the half size comes out negative and IsPointIn is false
  // everywhere.
  constexpr float kFar = 999999;
  Mins = {kFar, kFar, kFar};
  Maxs = -Mins;
}

void AABB::CompleteCenterExts() {
  Center = (Mins + Maxs) * 0.5f;
  Extents = Maxs - Center;
}

void AABB::CompleteMinsMaxs() {
  Mins = Center - Extents;
  Maxs = Center + Extents;
}

void AABB::Build(const OBB& obb) {
  Clear();
  ExpandAABB(Mins, Maxs, obb);
  CompleteCenterExts();
}

void AABB::Build(const std::vector<Vec3>& lstVerPos) {
  Clear();
  for (const Vec3 v : lstVerPos) AddVertex(v);
  CompleteCenterExts();
}

void AABB::Extend(float ext) { *this = {Mins - Vec3{ext, ext, ext}, Maxs + Vec3{ext, ext, ext}}; }

void AABB::Merge(Vec3 mins, Vec3 maxs) {
  ExpandAABB(Mins, Maxs, mins, maxs);
  CompleteCenterExts();
}

void AABB::ExpandAABB(Vec3& mins, Vec3& maxs, Vec3 low, Vec3 high) {
  mins = {std::min(mins.x, low.x), std::min(mins.y, low.y), std::min(mins.z, low.z)};
  maxs = {std::max(maxs.x, high.x), std::max(maxs.y, high.y), std::max(maxs.z, high.z)};
}

void AABB::ExpandAABB(Vec3& mins, Vec3& maxs, const OBB& obb) {
  std::vector<Vec3> corners;
  obb.GetVertices(&corners, nullptr, false);
  for (const Vec3 v : corners) ExpandAABB(mins, maxs, v, v);
}

void AABB::GetVertices(std::vector<Vec3>* lstVertPos, std::vector<std::int16_t>* lstIndices,
                       bool wire) const {
  OBB obb;
  // Going through an OBB gives both kinds of box the same corner order, so the same indices fit.
  obb.Build(*this);
  obb.GetVertices(lstVertPos, lstIndices, wire);
}

bool AABB::IsPointIn(Vec3 v) const {
  return v.x >= Mins.x && v.y >= Mins.y && v.z >= Mins.z && v.x <= Maxs.x && v.y <= Maxs.y && v.z <= Maxs.z;
}

bool AABB::IsAABBIn(const AABB* aabb) const {
  if (!aabb) return false;
  // Half sizes 5 and 2 leave the inner centre 3 to move. A larger inner box makes the room
  // negative, which fails.
  const Vec3 away = aabb->Center - Center, room = Extents - aabb->Extents;
  return std::abs(away.x) <= room.x && std::abs(away.y) <= room.y && std::abs(away.z) <= room.z;
}

}  // namespace QVFw
