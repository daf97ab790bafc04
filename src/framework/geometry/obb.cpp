/*
 * Lists the corners of a rotated box and tests points against it. GetVertices works from ExtX,
 * ExtY and ExtZ, so CompleteExtAxis must run after a change of axes or half sizes; IsPointIn reads
 * those directly.
 */
#include "framework/geometry/obb.h"

namespace QVFw {

namespace {

// Corners 0 to 3 lie on top, 4 to 7 below them.
const std::vector<std::int16_t> kTriangles = {0, 1, 3, 3, 1, 2, 2, 1, 6, 6, 1, 5, 5, 1, 4, 4, 1, 0,
                                              0, 3, 4, 4, 3, 7, 3, 2, 7, 7, 2, 6, 7, 6, 4, 4, 6, 5};
// Four edges on top, four upright, four below.
const std::vector<std::int16_t> kEdges = {0, 1, 1, 2, 2, 3, 3, 0, 0, 4, 1, 5,
                                          2, 6, 3, 7, 4, 5, 5, 6, 6, 7, 7, 4};

}  // namespace

void OBB::CompleteExtAxis() {
  ExtX = XAxis * Extents.x;
  ExtY = YAxis * Extents.y;
  ExtZ = ZAxis * Extents.z;
}

void OBB::Build(const AABB& aabb) {
  Center = aabb.Center;
  Extents = aabb.Extents;
  XAxis = {1, 0, 0};
  YAxis = {0, 1, 0};
  ZAxis = {0, 0, 1};
  CompleteExtAxis();
}

void OBB::GetVertices(std::vector<Vec3>* lstVertPos, std::vector<std::int16_t>* lstIndices, bool wire) const {
  if (lstVertPos) {
    lstVertPos->clear();
    // Both index tables rely on this order: the top ring first, then the lower one in the same
    // sequence, so that corner 4 lies under corner 0.
    for (const Vec3 middle : {Center + ExtY, Center - ExtY})
      lstVertPos->insert(lstVertPos->end(), {middle - ExtX + ExtZ, middle + ExtX + ExtZ, middle + ExtX - ExtZ,
                                             middle - ExtX - ExtZ});
  }
  if (lstIndices) *lstIndices = wire ? kEdges : kTriangles;
}

bool OBB::IsPointIn(Vec3 v) const {
  // Projecting onto the axes gives the point's coordinates within the box. This needs axes of
  // length 1.
  const Vec3 away = v - Center;
  return std::abs(Dot(away, XAxis)) <= Extents.x && std::abs(Dot(away, YAxis)) <= Extents.y &&
         std::abs(Dot(away, ZAxis)) <= Extents.z;
}

void OBB::Rotate(Matrix3x3& a, float& g, float& h, double s, double tau, int i, int j, int k, int l) {
  // Both old values are read before either is written, since each new one depends on both. With
  // tau = s / (1 + c), the results equal c * g - s * h and c * h + s * g.
  g = a.Get(i, j);
  h = a.Get(k, l);
  a.Set(i, j, static_cast<float>(g - s * (h + g * tau)));
  a.Set(k, l, static_cast<float>(h + s * (g - h * tau)));
}

}  // namespace QVFw
