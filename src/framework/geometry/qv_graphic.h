// Geometry in the plane of the map: angles, ranges, hits, obstacles, and meshes that show ranges. Angles are
// in degrees, counterclockwise from +x; z is ignored unless a comment says so.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/physics/physics.h"
#include "framework/names.h"

namespace QV {

class Character;
class RoleCharacter;

class QVGraphic {
 public:
  using Tags = std::vector<std::string>;

  // --- Angles
  static float GetVectorAngle(Vec3 a, Vec3 b);  // 0..180, between directions of length 1
  // The angle between the direction `offset` and the target: 0..180; 90 when both positions are the same.
  static float IsInAngle(Vec3 my, Vec3 target, float offset);
  static bool IsInFront(Vec3 my, Vec3 target, float angle);
  static float LineToStartXAngle(Vec3 start, Vec3 end);  // -180..180; 0 when they are the same
  static float JoystickAxisAngle(float h, float v);      // -180..180
  static Vec3 GetAnglePosOfDistance(Vec3 from, float angle, float distance);  // keeps z
  // Ranges are drawn as flat ovals. The reach of an oval in one direction; `range` is half its width:
  static float GetOvalLen(float range, float angle);
  static float GetOvalAngle(float angle);  // the angle whose tangent is ovalLWTextureRatio times as large

  // --- Is the point in range? Points on the edge do not count, unless a comment says so.
  static bool IsInOval(Vec2 point, Vec2 centerPoint, float x, float y);  // x, y: half its width and height
  // A sector of SkillAngle degrees, half of them on each side of the direction `offset`. Points on its
  // straight sides count. The distance includes z.
  static bool IsInRange(const Object* my, Vec3 Target, float SkillDistance, float SkillAngle, float offset);
  // A rectangle in the direction `offset`, which extends by `width` to each side. Points on its long sides count.
  static bool IsRectangleRange(const Object* form, Vec3 Target, float length, float width, float offset);

  // --- Who was hit? See actors/casts.cpp. Listed once each, in order of the hits; colliders need one of the tags.
  // Returns the characters on the colliders' objects or their nearest parents.
  static std::vector<Character*> GetColliderCharacter(const std::vector<Hit>& hits, const Tags& targetTags);
  // Returns only roles on the colliders' own objects.
  static std::vector<RoleCharacter*> GetColliderRole(const std::vector<Hit>& hits, const Tags& targetTags);
  // Returns those whose position is in the oval. Their collider must also overlap the circle around it.
  static std::vector<Character*> GetColliderCharacterInOval(Vec3 centerPos, float radiusX, float radiusY,
                                                            const Tags& targetTags);
  static std::vector<RoleCharacter*> GetColliderRoleInOval(Vec3 centerPos, float radiusX, float radiusY,
                                                           const Tags& targetTags);

  // --- What is in the way of the role? See actors/casts.cpp. Its own collider does not count, nor do triggers,
  // except for stairs and thorns. Without a role every collider counts, and the radius is 0.
  static std::optional<Hit> CastHitPos(const RoleCharacter* role, const std::vector<Hit>& hits,
                                       const Tags& tagArr);
  // Standing at a position
  static bool CastCircleBlock(const RoleCharacter* role, Vec2 centerPos, float radius, const Tags& tagArr);
  static bool CheckMapPointBlock(const RoleCharacter* role, Vec3 pos);
  static std::optional<Hit> CheckRoleBlock(const RoleCharacter* role, Vec3 centerPos);
  // Walking: what the role touches at the start and leaves behind is not in the way.
  static bool CastCircleBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos, const Tags& tagArr);
  static bool CheckMapRangeBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos);
  // On a line of sight that ends beyond the end by the role's radius
  static std::optional<Hit> CastLineBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos,
                                          const Tags& tagArr);
  static bool CheckAllBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos);

  // Returns how far the role can dash, at most `len`: through other roles, but not through the map, and not
  // into a gap behind a role that is too narrow for it.
  static float GetDistanceThroughable(const RoleCharacter* self, Vec2 startPos, float len, float angle);
  // Returns the distance to the nearest solid part of the map among the hits, at most `len`.
  static float GetDistanceInMap(const std::vector<Hit>& hits, const RoleCharacter* self, Vec2 startPos,
                                float len);

  // --- Flat transparent meshes that show a range. Each is on a child of that name, which is created when there
  // is none. Its old mesh and colour are replaced.
  static Object* GetMeshGo(Object* parent, const std::string& meshGoName);
  // The vertices are the points of the outline in order. The alpha of the colour is replaced.
  static void UpdateMesh(const std::vector<Vec3>& vertices, Object* meshGo, const Color& color);
  static Object* DrawMeshSector(Object* parent, const std::string& meshGoName, Vec3 center, float radius,
                                float angle, float offset, const Color& color);
  static Object* DrawMeshRectangle(Object* parent, const std::string& meshGoName, Vec3 bottomMiddle,
                                   float length, float width, float offset, const Color& color);
  static Object* DrawMeshOval(Object* parent, const std::string& meshGoName, Vec3 center, float radiusX,
                              float radiusY, const Color& color);
  static Color GetColor(int id);  // one of five
  // Draws a circle for one frame, over everything else.
  static void DrawCircle(Vec3 center, const Color& color, float Radius);

  // --- Curves. t runs from 0 to 1.
  static Vec3 CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2);  // the curve bends towards p1
  // Returns `segmentNum` points of the curve, without the start and with the end.
  static std::vector<Vec3> GetBeizerList(Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint, int segmentNum);
  // Returns a smooth random path to the end, a new one each time.
  static std::vector<Vec3> BuildMoveMatrix(Vec3 start, Vec3 end);
  // Returns the Bézier curve of the first `count` points, at every step of t.
  static std::vector<Vec3> DrawBezierCurves(const std::vector<Vec3>& points, int count, float step);
  static Vec3 BezierInterpolation(float t, const std::vector<Vec3>& points, int count);
  static std::uint64_t CalcCombinationNumber(int n, int k);

 private:
  // The path that BuildMoveMatrix is building: its points, and the directions across it.
  static inline std::vector<Vec3> m_PointList;
  static inline Vec3 m_AxisX, m_AxisY;
  static inline float m_OriLength = 0;
  static void RandomPoint(Vec3 start, Vec3 end, float length);
};

}  // namespace QV
