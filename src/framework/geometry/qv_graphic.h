// Places, angles and ranges on the map's plane: what lies in front of whom, what is in the way, and shapes
// that show it. Angles are in degrees, counterclockwise from +x; z only matters where a comment says so.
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
  // How far the target is off the direction: 0..180; 90 for a target at the very place.
  static float IsInAngle(Vec3 my, Vec3 target, float offset);
  static bool IsInFront(Vec3 my, Vec3 target, float angle);
  static float LineToStartXAngle(Vec3 start, Vec3 end);  // -180..180; 0 when they are the same
  static float JoystickAxisAngle(float h, float v);      // -180..180
  static Vec3 GetAnglePosOfDistance(Vec3 from, float angle, float distance);  // keeps z
  // Ranges look like flat ovals on the ground. How far one reaches that is so wide:
  static float GetOvalLen(float range, float angle);
  static float GetOvalAngle(float angle);  // the angle whose tangent is steeper by the oval's flatness

  // --- Is the point in range? Rims do not count, unless a comment says so.
  static bool IsInOval(Vec2 point, Vec2 centerPoint, float x, float y);  // x, y: half its width and height
  // A sector that opens by SkillAngle, half of it to each side; its sides count. The distance includes z.
  static bool IsInRange(const Object* my, Vec3 Target, float SkillDistance, float SkillAngle, float offset);
  // A strip ahead that reaches as far as width to each side; its sides count.
  static bool IsRectangleRange(const Object* form, Vec3 Target, float length, float width, float offset);

  // --- Who was hit? (actors/casts.cpp) Each once, in the order of the hits; only colliders with one of the tags count.
  // The character of the collider's object or of the nearest one above.
  static std::vector<Character*> GetColliderCharacter(const std::vector<Hit>& hits, const Tags& targetTags);
  // Only roles on the collider's own object.
  static std::vector<RoleCharacter*> GetColliderRole(const std::vector<Hit>& hits, const Tags& targetTags);
  // Those whose own place lies in the oval, and whose collider reaches into the circle around it.
  static std::vector<Character*> GetColliderCharacterInOval(Vec3 centerPos, float radiusX, float radiusY,
                                                            const Tags& targetTags);
  static std::vector<RoleCharacter*> GetColliderRoleInOval(Vec3 centerPos, float radiusX, float radiusY,
                                                           const Tags& targetTags);

  // --- What is in the way of the role? (there, too) Its own collider never is, nor are triggers, except for stairs and
  // thorns. Without a role everything counts, and its radius is 0.
  static std::optional<Hit> CastHitPos(const RoleCharacter* role, const std::vector<Hit>& hits,
                                       const Tags& tagArr);
  // Standing at a place
  static bool CastCircleBlock(const RoleCharacter* role, Vec2 centerPos, float radius, const Tags& tagArr);
  static bool CheckMapPointBlock(const RoleCharacter* role, Vec3 pos);
  static std::optional<Hit> CheckRoleBlock(const RoleCharacter* role, Vec3 centerPos);
  // Walking: what it touches already and leaves behind is not in the way.
  static bool CastCircleBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos, const Tags& tagArr);
  static bool CheckMapRangeBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos);
  // In a line of sight that ends the role's radius beyond the end
  static std::optional<Hit> CastLineBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos,
                                          const Tags& tagArr);
  static bool CheckAllBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos);

  // How far the role can dash, len at most: through other roles, but not through the map, and not into a gap
  // behind a role that is too narrow for it.
  static float GetDistanceThroughable(const RoleCharacter* self, Vec2 startPos, float len, float angle);
  // How far it is to the nearest solid piece of the map among the hits; len at most.
  static float GetDistanceInMap(const std::vector<Hit>& hits, const RoleCharacter* self, Vec2 startPos,
                                float len);

  // --- Flat shapes that show a range: see-through meshes on a child of that name, which is made when there is
  // none. Its mesh and colour are replaced.
  static Object* GetMeshGo(Object* parent, const std::string& meshGoName);
  // The outline's points in order; its colour is always see-through.
  static void UpdateMesh(const std::vector<Vec3>& vertices, Object* meshGo, const Color& color);
  static Object* DrawMeshSector(Object* parent, const std::string& meshGoName, Vec3 center, float radius,
                                float angle, float offset, const Color& color);
  static Object* DrawMeshRectangle(Object* parent, const std::string& meshGoName, Vec3 bottomMiddle,
                                   float length, float width, float offset, const Color& color);
  static Object* DrawMeshOval(Object* parent, const std::string& meshGoName, Vec3 center, float radiusX,
                              float radiusY, const Color& color);
  static Color GetColor(int id);  // one of five
  // For one frame, over everything else.
  static void DrawCircle(Vec3 center, const Color& color, float Radius);

  // --- Curves. t runs from 0 to 1.
  static Vec3 CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2);  // p1 draws the curve to itself
  // So many points of it, without the start and with the end.
  static std::vector<Vec3> GetBeizerList(Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint, int segmentNum);
  // A smooth way to the end that is another one each time.
  static std::vector<Vec3> BuildMoveMatrix(Vec3 start, Vec3 end);
  // The curve that the first so many points shape, at every step of t.
  static std::vector<Vec3> DrawBezierCurves(const std::vector<Vec3>& points, int count, float step);
  static Vec3 BezierInterpolation(float t, const std::vector<Vec3>& points, int count);
  static std::uint64_t CalcCombinationNumber(int n, int k);

 private:
  // The way that BuildMoveMatrix is at work on: its corners, and the directions across it.
  static inline std::vector<Vec3> m_PointList;
  static inline Vec3 m_AxisX, m_AxisY;
  static inline float m_OriLength = 0;
  static void RandomPoint(Vec3 start, Vec3 end, float length);
};

}  // namespace QV
