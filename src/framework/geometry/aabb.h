// Axis-aligned boxes, stored both as corners and as centre and half size. Comments tell which of these a
// function changes; the Complete… functions update the others.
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

  // These change only the corners.
  void Clear();  // empties the box: the next point that is added becomes both corners
  void AddVertex(Vec3 v) { ExpandAABB(Mins, Maxs, v, v); }
  void CompleteMinsMaxs();

  // These change everything.
  void Build(const OBB& obb);
  void Build(const std::vector<Vec3>& lstVerPos);
  void Extend(float ext);  // by `ext` on every side
  void Merge(const AABB& subaabb) { Merge(subaabb.Mins, subaabb.Maxs); }
  void Merge(Vec3 mins, Vec3 maxs);
  void CompleteCenterExts();  // from the corners

  // Expands the corners to include the box.
  static void ExpandAABB(Vec3& mins, Vec3& maxs, const AABB& subaabb) {
    ExpandAABB(mins, maxs, subaabb.Mins, subaabb.Maxs);
  }
  static void ExpandAABB(Vec3& mins, Vec3& maxs, const OBB& obb);

  void GetVertices(std::vector<Vec3>* lstVertPos, std::vector<std::int16_t>* lstIndices, bool wire) const;
  bool IsPointIn(Vec3 v) const;           // points on its faces count
  bool IsAABBIn(const AABB* aabb) const;  // compares centres and half sizes; false for null

 private:
  static void ExpandAABB(Vec3& mins, Vec3& maxs, Vec3 low, Vec3 high);
};

}  // namespace QVFw
