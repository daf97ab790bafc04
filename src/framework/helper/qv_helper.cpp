/*
 * Answers what an id stands for and offers small tools for scene objects, texts and chance. The
 * tests generated from ID_KINDS are the base: the lookups of regions and character names go
 * through tables that pair such a test with a result and stop at the first match. The functions
 * keep no changing state between calls; the scene functions alter the objects passed to them,
 * which must exist.
 */
#include "framework/helper/qv_helper.h"

#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "data/enums/players.h"
#include "engine/core/random.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/pointer.h"
#include "engine/ui/tween.h"
#include "framework/helper/ld_utils.h"
#include "framework/helper/text.h"

namespace QV {

// --- Kinds of ids

namespace {

using States = StateRanges;

struct Range {
  int first, last;
  constexpr Range(int first, int last) : first(first), last(last) {}
  // Implicit on purpose: a bare number in ID_KINDS, such as 503 in IsTown, becomes a range of one.
  constexpr Range(int only) : Range(only, only) {}  // NOLINT
};

bool IsAmong(int number, std::initializer_list<Range> ranges) {
  return std::ranges::any_of(ranges, [=](Range r) { return number >= r.first && number <= r.last; });
}

}  // namespace

// Defines the number version of each test in ID_KINDS, so a new kind needs only an entry there.
// The cast to bool (*)(int) picks this version, as each test is also a template and some take a
// name too.
#define KIND(Test, ...)                                               \
  bool QVHelper::Test(int number) {                                   \
    PATCHABLE_STATIC_OVERLOAD(bool (*)(int), QVHelper::Test, number); \
    return IsAmong(number, {__VA_ARGS__});                            \
  }
ID_KINDS(KIND)
#undef KIND

bool QVHelper::IsHero(const std::string& objName) {
  // Compares with the names of two enumeration members, so renaming a member changes the result.
  // The number version is wider: it accepts 1 and 3 to 50.
  return objName == nameOf(EPlayerId::瓦德) || objName == nameOf(EPlayerId::凯夏);
}

bool QVHelper::IsTimeSoul(const std::string& objName) {
  return objName == nameOf(EPlayerId::红莲) || objName == nameOf(EPlayerId::浮叶);
}

bool QVHelper::IsPlayer(const std::string& objName) { return IsHero(objName) || IsTimeSoul(objName); }

// --- Meaning of ids

namespace {

using Kind = bool (*)(int);

// Gives every enumeration a function of the same signature, which lets GetCharacterName keep them
// in one table.
template <class E>
std::string NameIn(int id) {
  return nameOf(static_cast<E>(id));
}

// The order of the types is kept in the list and matters to callers, because the first enumeration
// that contains a number names it.
template <class... E>
std::vector<const EnumNames*> NamesOf() {
  return {&enumNames(E{})...};
}

}  // namespace

// Boss rooms get their region from the single numbers in the ranges: 502 fails the tests down to
// IsIsland and matches IsLuShanHu. Numbers that no row covers, such as 600 or 508, give None.
EMapRange QVHelper::GetMapRange(int mapId) {
  // The first match counts.
  static constexpr std::pair<Kind, EMapRange> kRegions[] = {
      {IsTown, EMapRange::城镇},
      {IsUnderground, EMapRange::下水道},
      {IsIsland, EMapRange::海岛},
      {IsLuShanHu, EMapRange::陆珊瑚},
      {IsHongShanLin, EMapRange::红杉林},
      {IsSecretTunnel, EMapRange::暗道},
      {IsSwamp, EMapRange::沼泽},
      {IsBambooForest, EMapRange::竹林副本},
      {IsGovernorResidence, EMapRange::总督府副本},
      {IsSnowMountainTower, EMapRange::雪山塔},
      {IsMiniGame, EMapRange::小游戏},
  };
  // Needed before the loop, because the range of IsUnderground starts at 0.
  if (mapId == 0) return EMapRange::None;
  for (const auto& [isIn, region] : kRegions)
    if (isIn(mapId)) return region;
  return EMapRange::None;
}

// The ranges of these kinds don't overlap, so the order of the rows has no effect on the result.
// 3250 is a resource although map objects lie on both sides of it; 3800 matches no row and gives
// an empty text.
std::string QVHelper::GetCharacterName(int eid) {
  static constexpr std::pair<Kind, std::string (*)(int)> kNames[] = {
      {IsPlayer, NameIn<EPlayerId>},    {IsNpc, NameIn<ENpcId>},          {IsEnemy, NameIn<EEnemyId>},
      {IsMapObject, NameIn<EObjectId>}, {IsResource, NameIn<EResouceId>}, {IsDoor, NameIn<EDoorId>},
      {IsProp, NameIn<EPropId>},
  };
  for (const auto& [isIn, name] : kNames)
    if (isIn(eid)) return name(eid);
  return {};
}

std::vector<const EnumNames*> QVHelper::GetRoleMotion(int characterId) {
  using Names = std::vector<const EnumNames*>;
  // Lists shared by several characters. They must be declared before the map, which copies them
  // when the first call builds it.
  static const Names hyena = NamesOf<MotionHyenaMember>(), slimer = NamesOf<MotionMiniSlimer>(),
                     water = NamesOf<MotionWaterControl>();
  static const std::unordered_map<int, Names> all{
      {1, NamesOf<MotionHero, MotionVad>()},
      {2, NamesOf<MotionVodEziz, MotionHongLian>()},
      {51, NamesOf<MotionVodEziz, MotionFuYe>()},
      {98, NamesOf<MotionFuYeKnife>()},
      {109, NamesOf<MotionBister>()},
      {110, hyena},
      {113, hyena},
      {153, hyena},
      {154, hyena},
      {111, NamesOf<MotionOldJom>()},
      {112, NamesOf<MotionHyenaMember, MotionHyenaDenis>()},
      {128, NamesOf<MotionPeco>()},
      {130, NamesOf<MotionZhi>()},
      {141, NamesOf<MotionGovernorNpc>()},
      {701, NamesOf<MotionCat>()},
      {1003, NamesOf<MotionCrab>()},
      {1006, NamesOf<MotionSmugglerShield>()},
      {1010, NamesOf<MotionTuanZi>()},
      {1016, NamesOf<MotionGangsterPool>()},
      {1026, NamesOf<MotionGovernorGuard>()},
      {1501, slimer},
      {1503, slimer},
      {2002, NamesOf<MotionSwordMan>()},
      {2003, NamesOf<MotionRobel>()},
      {2004, NamesOf<MotionMantaBoss>()},
      {2005, NamesOf<MotionSaijia>()},
      {2006, NamesOf<MotionKian>()},
      {2008, NamesOf<MotionSohei>()},
      {2009, NamesOf<MotionBito>()},
      {2010, NamesOf<MotionMantaHuman>()},
      {2011, NamesOf<MotionGovernorNormal>()},
      {2012, NamesOf<MotionGovernorSpear>()},
      {3011, water},
      {3012, water},
      {4101, NamesOf<MotionStair>()},
      {4105, NamesOf<MotionStarControl>()},
  };
  const auto found = all.find(characterId);
  // An unlisted character gets an empty list, which callers must expect. Otherwise the list is
  // copied, but its pointers still lead to the shared name tables.
  return found == all.end() ? Names() : found->second;
}

// Nothing here selects a language: the result is whatever LDUtils finds for the id, or the id
// itself.
std::string QVHelper::GetZhCnContent(std::uint32_t id) { return LDUtils::getLanguageString(id); }

// --- Scene

Object* QVHelper::FindChildNode(const Object* goParent, const std::string& childName) {
  return goParent ? goParent->Find(childName) : nullptr;
}

// The local values are measured from the parent, so they are reset after attaching; whatever the
// child had before is lost.
void QVHelper::AddChildNodeToParentNode(Object* parents, Object* child) {
  PATCHABLE_STATIC(QVHelper::AddChildNodeToParentNode, maybe(parents), child);
  child->SetParent(parents, false);
  child->SetLocalPosition({});
  child->SetLocalScale({1, 1, 1});
  child->SetLocalRotation({});
}

void QVHelper::AddEventTriggerEvent(Object* obj, PointerEvent eventType, std::function<void()> callback) {
  PATCHABLE_STATIC(QVHelper::AddEventTriggerEvent, obj, eventType, callback);
  Event<>& event = obj->GetOrAdd<PointerTarget>()->On(eventType);
  // Without this, a second call for the same event would leave both callbacks in place.
  event.Clear();
  event.Add(std::move(callback));
}

void QVHelper::MoveAnimation(Object* go, Vec3 from, Vec3 to, bool isWorldSpace, float duration) {
  PATCHABLE_STATIC(QVHelper::MoveAnimation, go, from, to, isWorldSpace, duration);
  // An object keeps a single tween that later calls reuse. Every setting is therefore written anew
  // before the restart, or values of an earlier move would remain.
  auto* tween = go->GetOrAdd<PositionTween>();
  tween->from = from;
  tween->to = to;
  tween->inWorld = isWorldSpace;
  tween->duration = duration;
  tween->style = TweenStyle::Once;
  tween->curve = {{{0, 0, 0, 0}, {1, 1, 2, 2}}};  // starts at rest
  tween->ResetToBeginning();
  tween->PlayForward();
}

// Changes the opacity alone and keeps the colour. The value is passed on without being limited.
void QVHelper::SetAlpha(SpriteRenderer* spriteRenderer, float alhpa) {
  PATCHABLE_STATIC(QVHelper::SetAlpha, spriteRenderer, alhpa);
  spriteRenderer->color.a = alhpa;
}

// --- Texts

namespace {

// The first three numbers of a comma-separated text; 0 for a missing or invalid one.
Vec3 Numbers(const std::string& text) {
  // Each place is judged by itself: "1.5,x,3" gives 1.5, 0, 3. The index is checked first, so a
  // short text is no error.
  const auto parts = Split(text, ',');
  const auto at = [&](std::size_t i) {
    return i < parts.size() ? ParseNumber<float>(parts[i]).value_or(0) : 0;
  };
  return {at(0), at(1), at(2)};
}

}  // namespace

// Only x is mirrored: "1.5,2" with direction -1 gives -1.5, 2. A third number is ignored.
Vec3 QVHelper::TranslatePosString(const std::string& posStr, int directionX) {
  const Vec3 offset = Numbers(posStr);
  return {offset.x * static_cast<float>(directionX), offset.y};
}

// A text with more than three parts is rejected as a whole, unlike in TransVector2, which takes
// the first two and ignores the rest.
Vec3 QVHelper::TransVector3(const std::string& vectorStr) {
  return Split(vectorStr, ',').size() > 3 ? Vec3() : Numbers(vectorStr);
}

Vec2 QVHelper::TransVector2(const std::string& vectorStr) { return Numbers(vectorStr).XY(); }

std::string QVHelper::WrapLine(std::string text) {
  // The search resumes behind each inserted line break: in "a<n>b" the mark is found at 1, and the
  // next search starts at 2, the "b".
  for (std::size_t at = 0; (at = text.find("<n>", at)) != text.npos; ++at) text.replace(at, 3, 1, '\n');
  return text;
}

// An empty text stays empty instead of becoming a bare pair of tags, so it can still be recognised
// as empty.
std::string QVHelper::BoldText(const std::string& text) {
  return text.empty() ? text : "[b]" + text + "[/b]";
}

// --- Chance

bool QVHelper::Probability(int percent) { return Random(0, 100) < percent; }

// Sign and distance are drawn separately for x and y, so the two differ as a rule. With a range of
// 0.1, a draw of 12 moves that axis by 1.2 in either direction. A range of 0 returns the target
// itself.
Vec3 QVHelper::GetPosWithOffset(Vec3 targetPos, float range) {
  const auto offset = [range] {
    const bool positive = Random(-10, 10) > 0;
    const float distance = static_cast<float>(Random(10, 15)) * range;
    return positive ? distance : -distance;
  };
  const float x = offset(), y = offset();
  return targetPos + Vec3(x, y);
}

}  // namespace QV
