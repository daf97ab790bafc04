#include "actors/camp_attack.h"

#include "actors/role_character.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "player/stopped_time.h"
#include "world/resource_character.h"

namespace QV {

// --- CampAttack

void CampAttack::OnEnable() {
  hitTargets.Clear();
  timeCount = 0;
}

void CampAttack::OnTriggerEnter(Collider& other) {
  Touched touched = WhoWasTouched(object(), other);
  const bool chest =
      touched.kind == Contact::OtherCamp && dynamic_cast<ResourceCharacter*>(touched.character);
  if (chest) touched.kind = Contact::Other;
  hitTargets.Tell(*this, touched, other);
}

void CampAttack::DifferentCamp(Character& character) {
  const auto hit = BeAttackParam::Create(&character, atk, beAttackedMove);
  hit->nameless = true;
  character.BeATK(hit);
  object().SetActive(false);
}

// --- Thrown

void PropAttack::Other(const std::string& tag, Object& node) {
  if (tag != "Map" && tag != "Stair") object().SetActive(false);
}

void AutoDestroyProp::OnUpdate() {
  if (liveTime > 0 && timeCount > liveTime) OnDeactive();
  if (StoppedTime::IsOn()) return TimeStopOn();
  timeCount += FrameTime();
  TimeStopOff();
}

void AutoDestroyProp::OnDeactive() { object().SetActive(false); }

// --- Lasting

void RangeAttack::Init(const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(RangeAttack::Init, maybe(hit));
  beAttackParam = hit;
}

void RangeAttack::DifferentCamp(Character& character) {
  if (!beAttackParam) return hitTargets.Forget(&character);
  character.BeATK(beAttackParam);
}

void GroundAttack::DifferentCamp(Character& character) {
  if (QVHelper::IsPlayer(character.CharacterId())) RangeAttack::DifferentCamp(character);
}

// Also hits players who walk into the circle later.
void GroundAttack::OnFixedUpdate() {
  const auto* circle = object().Get<CircleCollider>();
  if (!lands || !circle) return;
  const Vec3 middle = object().position();
  for (RoleCharacter* role :
       QVGraphic::GetColliderRole(CastCircle(middle.XY(), circle->radius()), {"Player"}))
    if (IsInCircle(*role, middle, circle->radius()) && hitTargets.Add(role)) DifferentCamp(*role);
}

void GroundAttack::OnTriggerEnter(Collider& other) {
  if (!other.object().InParents<Character>()) RangeAttack::OnTriggerEnter(other);
}

void LaserAttack::Other(const std::string& tag, Object& node) {
  auto* stone = tag == "Stone" ? node.Get<CampAttack>() : nullptr;
  if (stone) stone->Shatter();
}

// --- Left to subclasses

void CampAttack::SameCamp(Character& character) {}

void CampAttack::Other(const std::string& tag, Object& node) {}

void CampAttack::Shatter() { object().SetActive(false); }

void AutoDestroyProp::TimeStopOn() {}

void AutoDestroyProp::TimeStopOff() {}

}  // namespace QV
