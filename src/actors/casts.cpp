// The functions of QVGraphic and QVHelper (framework/geometry and framework/helper) that need characters.
#include "actors/contact.h"
#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/geometry/ray_cast_drawer.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"

namespace QV {
namespace {

bool IsDrawn() { return QVConfig::setupConfig && QVConfig::setupConfig->testEnable; }

bool HasTag(const Collider& collider, const QVGraphic::Tags& tags) {
  return std::ranges::find(tags, collider.object().tag) != tags.end();
}
bool IsOwn(const Collider& collider, const RoleCharacter* role) {
  return role && &collider.object() == &role->object();
}
bool IsBlock(const Collider& collider, const RoleCharacter* role, const QVGraphic::Tags& tags) {
  return HasTag(collider, tags) && !IsOwn(collider, role) &&
         (!collider.trigger() || HasTag(collider, QVConfig::triggerTagIgnore));
}
float RadiusOf(const RoleCharacter* role, bool hasSpace = false) {
  return role ? role->GetColliderRadius(hasSpace) : 0;
}

// An empty list for the hits of one cast; its memory is reused by the next. Scripts, which may cast again in between,
// get copies.
std::vector<Hit>& ClearedHits() {
  static std::vector<Hit> hits;
  hits.clear();
  return hits;
}

// True when a cast must find everything: it is drawn for testers, or a script replaces one of the functions that pick
// among the hits.
bool HasToFindAll(std::initializer_list<Operation*> picks) {
  return IsDrawn() || std::ranges::any_of(picks, [](Operation* pick) { return pick->Current(); });
}
Operation* OperationOf(const char* name) { return findOperations(name).front(); }

// Limits a cast to what can block the role.
Sought BlockFilter(const RoleCharacter* role, const QVGraphic::Tags& tags) {
  static Operation* const pick = OperationOf("QV.QVGraphic.CastHitPos");
  if (HasToFindAll({pick})) return {};
  return {.test = [role, &tags](const Collider& collider) { return IsBlock(collider, role, tags); }};
}

// Limits a cast to the roles that a dash passes and the walls that end it.
Sought DashFilter(const RoleCharacter* role) {
  static Operation* const roles = OperationOf("QV.QVGraphic.GetColliderCharacter");
  static Operation* const walls = OperationOf("QV.QVGraphic.GetDistanceInMap");
  if (HasToFindAll({roles, walls})) return {};
  return {.test = [role](const Collider& collider) {
    if (HasTag(collider, QVConfig::blockTagRole)) return !IsOwn(collider, role);
    return !collider.trigger() && HasTag(collider, QVConfig::blockTagMap);
  }};
}

template <class T>
std::vector<T*> KeepInOval(std::vector<T*> characters, Vec3 center, float radiusX, float radiusY) {
  std::erase_if(characters, [&](const T* character) {
    return !QVGraphic::IsInOval(character->object().position().XY(), center.XY(), radiusX, radiusY);
  });
  return characters;
}

}  // namespace

int QVHelper::GetCharacterId(const Object* trans) {
  const Character* character = trans ? trans->Get<Character>() : nullptr;
  return character ? character->CharacterId() : -1;
}

// --- Who was hit

std::vector<Character*> QVGraphic::GetColliderCharacter(const std::vector<Hit>& hits,
                                                        const Tags& targetTags) {
  return EachOnce(hits, [&](const Collider& met) {
    return HasTag(met, targetTags) ? met.object().InParents<Character>() : nullptr;
  });
}

std::vector<RoleCharacter*> QVGraphic::GetColliderRole(const std::vector<Hit>& hits, const Tags& targetTags) {
  return EachOnce(hits, [&](const Collider& met) {
    return HasTag(met, targetTags) ? met.object().Get<RoleCharacter>() : nullptr;
  });
}

std::vector<Character*> QVGraphic::GetColliderCharacterInOval(Vec3 centerPos, float radiusX, float radiusY,
                                                              const Tags& targetTags) {
  std::vector<Hit>& hits = ClearedHits();
  CastCircle(hits, centerPos.XY(), radiusX);
  return KeepInOval(GetColliderCharacter(hits, targetTags), centerPos, radiusX, radiusY);
}

std::vector<RoleCharacter*> QVGraphic::GetColliderRoleInOval(Vec3 centerPos, float radiusX, float radiusY,
                                                             const Tags& targetTags) {
  std::vector<Hit>& hits = ClearedHits();
  CastCircle(hits, centerPos.XY(), radiusX);
  return KeepInOval(GetColliderRole(hits, targetTags), centerPos, radiusX, radiusY);
}

// --- What is in the way

std::optional<Hit> QVGraphic::CastHitPos(const RoleCharacter* role, const std::vector<Hit>& hits,
                                         const Tags& tagArr) {
  for (const Hit& hit : hits)
    if (hit.collider && IsBlock(*hit.collider, role, tagArr)) return hit;
  return std::nullopt;
}

bool QVGraphic::CastCircleBlock(const RoleCharacter* role, Vec2 centerPos, float radius, const Tags& tagArr) {
  std::vector<Hit>& hits = ClearedHits();
  CastCircle(hits, centerPos, radius, {}, BlockFilter(role, tagArr));
  const auto block = CastHitPos(role, hits, tagArr);
  if (IsDrawn()) RayCastDrawer::DrawCircle(block, centerPos, radius, 0, 360);
  return block.has_value();
}

bool QVGraphic::CheckMapPointBlock(const RoleCharacter* role, Vec3 pos) {
  return CastCircleBlock(role, pos.XY(), RadiusOf(role), QVConfig::blockTagMap);
}

std::optional<Hit> QVGraphic::CheckRoleBlock(const RoleCharacter* role, Vec3 centerPos) {
  std::vector<Hit>& hits = ClearedHits();
  CastCircle(hits, centerPos.XY(), RadiusOf(role), {}, BlockFilter(role, QVConfig::blockTagRole));
  return CastHitPos(role, hits, QVConfig::blockTagRole);
}

bool QVGraphic::CastCircleBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos, const Tags& tagArr) {
  const float radius = RadiusOf(role, true), length = Distance(startPos, endPos);
  const float angle = LineToStartXAngle(startPos, endPos);
  const Vec2 start = startPos.XY(), direction = Direction(angle);
  std::vector<Hit>& hits = ClearedHits();
  CastCircle(hits, start, radius, direction * length, BlockFilter(role, tagArr));
  std::erase_if(hits, [&](const Hit& hit) { return Dot(hit.point - start, direction) <= 0; });
  if (hits.empty()) return false;
  const auto block = CastHitPos(role, hits, tagArr);
  if (IsDrawn()) RayCastDrawer::DrawCircle(block, start, radius, angle, direction, length);
  return block.has_value();
}

bool QVGraphic::CheckMapRangeBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos) {
  return CastCircleBlock(role, startPos, endPos, QVConfig::blockTagMapAI);
}

std::optional<Hit> QVGraphic::CastLineBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos,
                                            const Tags& tagArr) {
  const Vec3 end = endPos + (endPos - startPos).Normalized() * RadiusOf(role);
  std::vector<Hit>& hits = ClearedHits();
  CastSegment(hits, startPos.XY(), end.XY(), BlockFilter(role, tagArr));
  std::erase_if(hits, [](const Hit& hit) { return hit.distance == 0; });  // their colliders contain the start
  const auto block = CastHitPos(role, hits, tagArr);
  if (IsDrawn()) RayCastDrawer::DrawLine(block, startPos, end);
  return block;
}

bool QVGraphic::CheckAllBlock(const RoleCharacter* role, Vec3 startPos, Vec3 endPos) {
  return CastLineBlock(role, startPos, endPos, QVConfig::blockTagAll).has_value();
}

// --- Dashing

float QVGraphic::GetDistanceThroughable(const RoleCharacter* self, Vec2 startPos, float len, float angle) {
  const Vec2 direction = Direction(angle);
  const float radius = RadiusOf(self), narrow = RadiusOf(self, true);
  const Vec2 center = startPos + direction * narrow, size{narrow, narrow * 2};
  const std::vector<Hit> hits = CastBox(center, size, angle, direction * len, DashFilter(self));
  if (IsDrawn()) RayCastDrawer::DrawBox(hits, center, size, angle, direction, len);

  const float mapDistance = GetDistanceInMap(hits, self, startPos, len);
  const Character* farthest = nullptr;
  float roleDistance = 0;
  for (const Character* role : GetColliderCharacter(hits, QVConfig::blockTagRole)) {
    const float distance = Distance(role->object().position().XY(), startPos);
    if (role == self || !QVHelper::IsRole(role->CharacterId()) || distance <= roleDistance) continue;
    farthest = role;
    roleDistance = distance;
  }

  float reach = mapDistance, gap = 0;
  if (farthest) {
    const float othersRadius = farthest->GetColliderRadius(false);
    gap = 2 * radius + othersRadius;
    if (mapDistance - roleDistance < gap) reach = roleDistance - othersRadius;
  }
  Log(FormatText("可穿透移动距离{0}(地图距离{1}/角色距离{2}/移动空隙{3})",
                 {reach - radius, mapDistance, roleDistance, gap}));
  return reach - radius;
}

float QVGraphic::GetDistanceInMap(const std::vector<Hit>& hits, const RoleCharacter* self, Vec2 startPos,
                                  float len) {
  for (const Hit& hit : hits)
    if (hit.collider && !hit.collider->trigger() && !IsOwn(*hit.collider, self) &&
        HasTag(*hit.collider, QVConfig::blockTagMap))
      len = std::min(len, Distance(startPos, hit.point));
  return len;
}

}  // namespace QV
