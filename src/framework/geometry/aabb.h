// Upright boxes, kept both as corners and as centre and half size. Each operation says which it changes; the
// Complete… operations bring the others in line.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QVFw {

class OBB;

class AABB {
 public:
  static constexpr float Epsilon = 0.0001f;

  Vec3 Center, Extents;
  Vec3 Maxs, Mins;
  RECORD(AABB, Center, Extents, Maxs, Mins)

  AABB() = default;
  AABB(Vec3 mins, Vec3 maxs) : Maxs(maxs), Mins(mins) { CompleteCenterExts(); }

  // Corners only
  void Clear();  // the first point that is added then becomes both
  void AddVertex(Vec3 v) { ExpandAABB(Mins, Maxs, v, v); }
  void CompleteMinsMaxs();

  // All
  void Build(const OBB& obb);
  void Build(const std::vector<Vec3>& lstVerPos);
  void Extend(float ext);  // by so much on every side
  void Merge(const AABB& subaabb) { Merge(subaabb.Mins, subaabb.Maxs); }
  void Merge(Vec3 mins, Vec3 maxs);
  void CompleteCenterExts();  // from the corners

  // The corners grow to take the box in.
  static void ExpandAABB(Vec3& mins, Vec3& maxs, const AABB& subaabb) {
    ExpandAABB(mins, maxs, subaabb.Mins, subaabb.Maxs);
  }
  static void ExpandAABB(Vec3& mins, Vec3& maxs, const OBB& obb);

  void GetVertices(std::vector<Vec3>* lstVertPos, std::vector<std::int16_t>* lstIndices, bool wire) const;
  bool IsPointIn(Vec3 v) const;           // faces belong to the box
  bool IsAABBIn(const AABB* aabb) const;  // by centres and half sizes; false without one

 private:
  static void ExpandAABB(Vec3& mins, Vec3& maxs, Vec3 low, Vec3 high);
};

}  // namespace QVFw
