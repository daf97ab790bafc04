// Functions of boxes and matrices for scripts: box:IsPointIn(Vec3{x = 1}).
#include "engine/core/patch.h"
#include "engine/core/reachable.h"
#include "framework/geometry/obb.h"

namespace QVFw {

REGISTER(Matrix3x3)
REACHABLE(Matrix3x3, identity, zero)

namespace {

using Points = std::vector<Vec3>;

// GetVertices fills whichever output is not null. Corners and Indices each ask for one of them and
// return it, so a script needs no pointers.
template <class Box>
Points Corners(const Box& box) {
  Points corners;
  box.GetVertices(&corners, nullptr, false);
  return corners;
}
template <class Box>
std::vector<std::int16_t> Indices(const Box& box, bool wire) {
  std::vector<std::int16_t> indices;
  box.GetVertices(nullptr, &indices, wire);
  return indices;
}

// Plain functions give each product its own address and signature; both are offered to scripts as
// Multiply.
Matrix3x3 Product(const Matrix3x3& lhs, const Matrix3x3& rhs) { return lhs * rhs; }
Vec3 RowProduct(const Matrix3x3& lhs, const Vec3& v) { return lhs * v; }

// Box and kClass are looked up where the macro is used, so each namespace below has to define
// both. The expansion ends with a comma, which is why no comma follows FOR_EACH_FIELD in the
// tables.
#define AS_IS(name) callable<&Box::name>(kClass + #name),
// The cast selects one overload, since the bare address of an overloaded method is ambiguous.
// Static methods such as ExpandAABB need a plain function pointer type here. Unlike AS_IS, this
// adds no comma.
#define OVERLOAD(name, ...) callable<static_cast<__VA_ARGS__>(&Box::name)>(kClass + #name)

namespace aabb {
using Box = AABB;
// Has to stay above kOperations: both are initialized at run time in the order of their
// definition, and the table builds its names from this string.
const std::string kClass = "QVFw.AABB.";
const Operation kOperations[] = {
    FOR_EACH_FIELD(AS_IS, Clear, AddVertex, CompleteMinsMaxs, CompleteCenterExts, Extend, IsPointIn)
        callable<&AABB::IsAABBIn>(kClass + "IsAABBIn", "this, maybe(aabb)"),
    OVERLOAD(Build, void (AABB::*)(const OBB&)),
    OVERLOAD(Build, void (AABB::*)(const Points&)),
    OVERLOAD(Merge, void (AABB::*)(const AABB&)),
    OVERLOAD(Merge, void (AABB::*)(Vec3, Vec3)),
    OVERLOAD(ExpandAABB, void (*)(Vec3&, Vec3&, const AABB&)),
    OVERLOAD(ExpandAABB, void (*)(Vec3&, Vec3&, const OBB&)),
    callable<&Corners<AABB>>(kClass + "GetVertices"),
    callable<&Indices<AABB>>(kClass + "GetIndices"),
};
}  // namespace aabb

namespace obb {
using Box = OBB;
const std::string kClass = "QVFw.OBB.";
// Build appears once per signature under the same script name, so a new overload needs its own
// line with its exact type.
const Operation kOperations[] = {
    FOR_EACH_FIELD(AS_IS, CompleteExtAxis, IsPointIn, GetOBBOrientation, GetConvarianceMatrix,
                   GetEigenVectors) OVERLOAD(Build, void (OBB::*)(const AABB&)),
    OVERLOAD(Build, void (OBB::*)(const Points&)),
    OVERLOAD(Build, void (OBB::*)(const OBB&, const OBB&)),
    callable<&Corners<OBB>>(kClass + "GetVertices"),
    callable<&Indices<OBB>>(kClass + "GetIndices"),
};
}  // namespace obb

namespace matrix {
using Box = Matrix3x3;
const std::string kClass = "QVFw.Matrix3x3.";
// Get and Set take either one index or a pair of them, which is why they are listed by signature
// and not through AS_IS.
const Operation kOperations[] = {
    FOR_EACH_FIELD(AS_IS, Clear, Identity, Transpose, GetRow, GetColumn)
        OVERLOAD(Get, float (Matrix3x3::*)(int) const),
    OVERLOAD(Get, float (Matrix3x3::*)(int, int) const),
    OVERLOAD(Set, void (Matrix3x3::*)(int, float)),
    OVERLOAD(Set, void (Matrix3x3::*)(int, int, float)),
    callable<&Product>(kClass + "Multiply"),
    callable<&RowProduct>(kClass + "Multiply"),
};
}  // namespace matrix

}  // namespace
}  // namespace QVFw
