// Math functions for scripts: QVFw.MathUtil.Slerp(p, q, t). The script passes in the vectors and boxes that a
// function writes to; all other output is returned.
#include "engine/core/patch.h"
#include "engine/graphics/texture.h"
#include "framework/geometry/aabb.h"
#include "framework/math/boxes.h"
#include "framework/math/crossings.h"
#include "framework/math/math_util.h"
#include "framework/math/turns.h"

namespace QVFw::MathUtil {
namespace {

// Clamp writes through a reference, which suits no plain number from a script. Here it changes the
// local copy, which is then returned: 7 between 0 and 5 gives 5.
float Clamped(float val, float min, float max) {
  // The lower limit is tested first, so a val below min gives min even if min is greater than max.
  Clamp(val, min, max);
  return val;
}
// Gives the same result as ClampFloor, but returns it: -2 with a min of 0 gives 0.
float Floored(float val, float min) { return std::max(val, min); }
// The counterpart for ClampRoof: 9 with a max of 5 gives 5.
float Roofed(float val, float max) { return std::min(val, max); }
// Takes the first byte of a text where the C++ function expects a char. An empty text gives '\0',
// so that text[0] is not used as a letter that does not exist.
char Letter(const std::string& text) { return text.empty() ? '\0' : text[0]; }
// Later characters are ignored: "f0" gives 15. An empty text gives 0, because '\0' is no digit.
int HexOfLetter(const std::string& text) { return HexChar2Int(Letter(text)); }
// Default arguments are not part of a function's type, so a pointer to ToVector2 would demand the
// separator. This wrapper provides the call with one argument.
Vec2 Vector2Of(const std::string& text) { return ToVector2(text); }
Vec2 Vector2By(const std::string& text, const std::string& separator) {
  // With an empty separator the text is split at '\0', so "1" gives (1, 0), but "1,2" is read as
  // one invalid number and gives (0, 0).
  return ToVector2(text, Letter(separator));
}
Vec3 Vector3Of(const std::string& text) { return ToVector3(text); }
Vec3 Vector3By(const std::string& text, const std::string& separator) {
  // Of a longer separator the first byte counts: ";;" splits like ";", so "1;2;3" gives (1, 2, 3).
  return ToVector3(text, Letter(separator));
}
std::optional<float> RaycastDistance(const Ray& ray, const Bounds& bound) {
  float distance = 0;
  // A miss has to differ from a distance of 0, which is a hit by a ray that starts inside the box.
  return RaycastBound(ray, bound, distance) ? std::optional(distance) : std::nullopt;
}
// Returns the result of UE_2DIntersectSS, followed by x and y of the intersection.
std::vector<float> LinesCross(Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4) {
  // These zeros are returned for parallel lines, where UE_2DIntersectSS writes nothing: the list
  // is then -1, 0, 0.
  float x = 0, y = 0;
  const int answer = UE_2DIntersectSS(x, y, p1.x, p1.y, p2.x, p2.y, p3.x, p3.y, p4.x, p4.y);
  // The answer comes first and must be checked before the point is used: with 0 the lines cross,
  // but not inside both segments. The values -1, 0 and 1 are exact as float.
  return {static_cast<float>(answer), x, y};
}

// Takes the function's address, so the name must not be overloaded. The name for scripts follows
// the C++ name, and renaming the function changes it too.
#define AS_IS(name) callable<&name>("QVFw.MathUtil." #name)
// The cast selects the overload with exactly the given signature; a signature that matches none
// does not compile.
#define OVERLOAD(name, ...) callable<static_cast<__VA_ARGS__>(&name)>("QVFw.MathUtil." #name)

// Some script names belong to the wrappers above and not to the C++ functions of that name: Clamp,
// HexChar2Int and UE_2DIntersectSS, for example. Overloads share one name in separate entries,
// such as ToVector2 with and without a separator. A new function that returns a plain number
// through a reference needs a wrapper like RaycastDistance.
const Operation kOperations[] = {
    AS_IS(IsIntegerValue),
    AS_IS(Ceil),
    AS_IS(Floor),
    AS_IS(FloatToInt),
    AS_IS(RoundToInt),
    AS_IS(FloatToFix16),
    AS_IS(Fix16ToFloat),
    AS_IS(FloatToFix8),
    AS_IS(Fix8ToFloat),
    AS_IS(ConvertToFloat),
    AS_IS(ConvertToInt32),
    AS_IS(DegreeToRadian),
    AS_IS(RadianToDegree),
    AS_IS(DateToMillisecond),
    AS_IS(MillisecondToHour),
    AS_IS(MaxMumber),
    AS_IS(MinMumber),
    AS_IS(Magnitude),
    AS_IS(SqrMagnitude),
    AS_IS(MagnitudeH),
    AS_IS(SqrMagnitudeH),
    AS_IS(Normalize),
    AS_IS(Snap),
    AS_IS(DirToVector3),
    AS_IS(Vector3ToDir),
    AS_IS(GetBetweenPoint),
    AS_IS(SymmetricRandom),
    AS_IS(MousePosToGUIPos),
    AS_IS(ScreenPosToGUI),
    AS_IS(GUIPosToScreen),
    AS_IS(Vector2ToString),
    AS_IS(Vector3ToString),
    AS_IS(QuatToString),
    AS_IS(ColorToString),
    AS_IS(StringToColor),
    AS_IS(ToQuaternion),
    AS_IS(GetVec3ByString),
    AS_IS(LimitNumberString),
    AS_IS(LimitStringByByte),
    AS_IS(CompressDirH),
    AS_IS(DecompressDirH),
    AS_IS(CompressDir),
    AS_IS(DecompressDir),
    AS_IS(DimensionToBound),
    AS_IS(Bound0ContainsBound1),
    AS_IS(BoundContainsPoint),
    AS_IS(IsBoundsInvalide),
    AS_IS(IsAABBInvalide),
    AS_IS(CrossPoint),
    AS_IS(GetQuatLength),
    AS_IS(GetQuatConjugate),
    AS_IS(GetQuatLog),
    AS_IS(GetQuatExp),
    AS_IS(Slerp),
    AS_IS(GetQuatSquad),
    AS_IS(GetSquadIntermediate),
    AS_IS(Ease),
    AS_IS(CalMaskTex),
    OVERLOAD(FloatEqual, bool (*)(float, float)),
    OVERLOAD(FloatEqual, bool (*)(float, float, float)),
    OVERLOAD(BoundIntersect, bool (*)(const Bounds&, const Bounds&)),
    OVERLOAD(BoundIntersect, bool (*)(const Bounds&, const Bounds&, Bounds&)),
    OVERLOAD(GetNearestCrossPoint, bool (*)(Vec2, Vec2, Vec2, Vec2, Vec2&)),
    OVERLOAD(GetNearestCrossPoint, bool (*)(Vec2, Vec2, Vec2, Vec2, Vec2, Vec2, Vec2&)),
    callable<static_cast<Bounds (*)(const Object*, const Bounds&)>(&TransformBounds)>(
        "QVFw.MathUtil.TransformBounds", "maybe(tm), bd"),
    callable<static_cast<Bounds (*)(const Object*, const Bounds&)>(&InverseTransformBounds)>(
        "QVFw.MathUtil.InverseTransformBounds", "maybe(tm), bd"),
    OVERLOAD(RaycastBound, bool (*)(const Ray&, const Bounds&)),
    callable<&RaycastDistance>("QVFw.MathUtil.RaycastDistance"),
    callable<&LinesCross>("QVFw.MathUtil.UE_2DIntersectSS"),
    callable<&Clamped>("QVFw.MathUtil.Clamp"),
    callable<&Floored>("QVFw.MathUtil.ClampFloor"),
    callable<&Roofed>("QVFw.MathUtil.ClampRoof"),
    callable<&HexOfLetter>("QVFw.MathUtil.HexChar2Int"),
    callable<&Vector2Of>("QVFw.MathUtil.ToVector2"),
    callable<&Vector2By>("QVFw.MathUtil.ToVector2"),
    callable<&Vector3Of>("QVFw.MathUtil.ToVector3"),
    callable<&Vector3By>("QVFw.MathUtil.ToVector3"),
};

}  // namespace
}  // namespace QVFw::MathUtil
