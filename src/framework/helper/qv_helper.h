// General helpers, and the meaning of ids: characters, maps, screens and states of roles have ids in fixed
// ranges. Functions that look at characters are in actors/casts.cpp.
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "data/enums/names.h"
#include "data/enums/number_ranges.h"
#include "data/record.h"
#include "engine/core/object.h"
#include "engine/core/patch.h"
#include "framework/names.h"

namespace engine {
class SpriteRenderer;
enum class PointerEvent : std::int32_t;
}  // namespace engine

namespace QV {

// The kinds of ids, with their numbers. Both ends of a Range are included.
#define ID_KINDS(KIND)                                                                     \
  /* Characters */                                                                         \
  KIND(IsPlayer, Range(1, 99))                                                             \
  KIND(IsHero, 1, Range(3, 50))                                                            \
  KIND(IsDiru, 2, 51) /* the partner, in either style */                                   \
  KIND(IsTimeSoul, 2, Range(51, 80))                                                       \
  KIND(IsNpc, Range(100, 999))                                                             \
  KIND(IsEnemy, Range(1000, 2999))                                                         \
  KIND(HasEnemyAI, Range(1001, 2999))                                                      \
  KIND(IsBoss, Range(2000, 2999))                                                          \
  KIND(IsRole, Range(1, 2999))                                                             \
  KIND(IsMapObject, Range(3000, 3199), Range(3300, 3499))                                  \
  KIND(IsResource, Range(3200, 3299))                                                      \
  KIND(IsProp, Range(3500, 3699))                                                          \
  KIND(IsDoor, Range(4000, 4999))                                                          \
  /* Maps. 501 to 507 are boss rooms, each also in the region of its boss. */              \
  KIND(IsUnderground, Range(0, 99), 501, 504, 1001)                                        \
  KIND(IsTown, Range(100, 199), 503)                                                       \
  KIND(IsTownOutdoor, Range(101, 130), 503)                                                \
  KIND(IsTownIndoor, Range(131, 199))                                                      \
  KIND(IsMiniGame, Range(201, 250))                                                        \
  KIND(IsIsland, Range(251, 300))                                                          \
  KIND(IsSecondMap, 251, Range(301, 400), 502)                                             \
  KIND(IsLuShanHu, Range(301, 350), 502)                                                   \
  KIND(IsHongShanLin, Range(351, 400))                                                     \
  KIND(IsSwamp, Range(401, 450), 505)                                                      \
  KIND(IsBossRoom, 147, Range(501, 550))                                                   \
  KIND(IsPassage, Range(600, 649))                                                         \
  KIND(IsSecretTunnel, Range(601, 650))                                                    \
  KIND(IsBambooForest, 506, Range(651, 700))                                               \
  KIND(IsGovernorResidence, 507, Range(701, 750))                                          \
  KIND(IsSnowMountainTower, Range(751, 800))                                               \
  /* Rooms with battles of the story. */                                                   \
  KIND(IsPlotCopy, 105, Range(108, 111), 114, 141, 147, 201, 253)                          \
  /* Screens, items */                                                                     \
  KIND(IsFuntionUI, Range(180, 249))                                                       \
  KIND(IsBasicWeapon, Range(7, 9))                                                         \
  /* States of roles. A skill is active or passive; an attack is any of the others. */     \
  KIND(IsSkill, Range(States::commonSkillStart + 1, States::commonSkillPassiveEnd),        \
       Range(States::roleSkillStart + 1, States::roleSkillPassiveEnd))                     \
  KIND(IsActiveSkill, Range(States::roleSkillStart + 1, States::roleSkillActiveEnd))       \
  KIND(IsPassiveSkill, Range(States::roleSkillActiveEnd + 1, States::roleSkillPassiveEnd)) \
  KIND(IsPhysic, Range(States::commonSkillPassiveEnd + 1, States::roleSkillStart))         \
  KIND(IsAttack, Range(States::commonSkillStart + 1, States::roleSkillPassiveEnd))

class QVHelper {
 public:
  // --- Kinds of ids: IsPlayer, IsBossRoom, … Each test takes a number or a member of an enumeration.
#define KIND(Test, ...)                    \
  static bool Test(int number);            \
  template <NamedEnum E>                   \
  static bool Test(E member) {             \
    return Test(static_cast<int>(member)); \
  }
  ID_KINDS(KIND)
#undef KIND

  // By the name of a scene object.
  static bool IsHero(const std::string& objName);
  static bool IsTimeSoul(const std::string& objName);
  static bool IsPlayer(const std::string& objName);

  // --- Meaning of ids
  static EMapRange GetMapRange(int mapId);  // None for 0 and for rooms outside all regions
  // The name that its files have; TableService has the one that players read. Returns the id when it has no
  // name, and an empty text when it is in no range.
  static std::string GetCharacterName(int eid);
  // Enumerations that name a character's own motions. The first one that contains a motion's number names it.
  static std::vector<const EnumNames*> GetRoleMotion(int characterId);
  static std::string GetZhCnContent(std::uint32_t id);

  // --- Scene
  static int GetCharacterId(const Object* trans);  // -1 when it is no character
  // Object::Find for scripts; null without a parent.
  static Object* FindChildNode(const Object* goParent, const std::string& childName);
  template <class T>
  static T* FindChildNodeComponent(const Object* goParent, const std::string& childName) {
    return goParent ? goParent->Find<T>(childName) : nullptr;
  }
  // Places the child at the parent's position, with the parent's rotation and size.
  static void AddChildNodeToParentNode(Object* parents, Object* child);
  // Replaces all listeners of that event.
  static void AddEventTriggerEvent(Object* obj, PointerEvent eventType, std::function<void()> callback);
  static void MoveAnimation(Object* go, Vec3 from, Vec3 to, bool isWorldSpace, float duration);
  static void SetAlpha(SpriteRenderer* spriteRenderer, float alhpa);

  // --- Texts
  // "1.5,2" is an offset of 1.5, 2; a direction of -1 mirrors it. Invalid numbers count as 0.
  static Vec3 TranslatePosString(const std::string& posStr, int directionX);
  static Vec3 TransVector3(const std::string& vectorStr);  // one to three numbers
  static Vec2 TransVector2(const std::string& vectorStr);
  static std::string WrapLine(std::string text);  // "<n>" becomes a new line
  static std::string BoldText(const std::string& text);

  // --- Chance
  static bool Probability(int percent);
  static Vec3 GetPosWithOffset(Vec3 targetPos, float range);  // 10 to 14 times the range away, on each axis

  // --- Data
  // Returns a copy of the record and of everything it refers to.
  template <class T>
  static std::shared_ptr<T> DepthClone(const std::shared_ptr<T>& obj) {
    return data::CopyRecord(obj);
  }
  template <class T>
  static void Swap(std::vector<T>& list, int index1, int index2) {
    std::swap(list[index1], list[index2]);
  }
  // Swap an item with the next one, or with the one before. Return false at the end of the list.
  template <class T>
  static bool DownListItem(std::vector<T>& list, int index) {
    if (index < 0 || index + 1 >= static_cast<int>(list.size())) return false;
    Swap(list, index, index + 1);
    return true;
  }
  template <class T>
  static bool UpwardListItem(std::vector<T>& list, int index) {
    return DownListItem(list, index - 1);
  }
};

}  // namespace QV
