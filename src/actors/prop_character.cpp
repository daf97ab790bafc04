#include "actors/prop_character.h"

#include "actors/character_model.h"
#include "actors/prop_service.h"
#include "actors/running_time.h"
#include "actors/stopped_hit.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/resources/resource_mgr.h"
#include "data/enums/characters.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "fx/go_cache_service.h"
#include "fx/sorting.h"
#include "player/stopped_time.h"

namespace QV {

std::string PropCharacter::GetModelPath() const {
  return "Animation\\角色\\Prop\\" + CharacterName() + "\\vantri";
}

int PropCharacter::CharacterId() const { return static_cast<int>(propId); }

std::string PropCharacter::CharacterName() const { return nameOf(propId); }

void PropCharacter::OnAwake() {
  Character::OnAwake();
  propRigidbody = object().Get<Body>();
  InitCollider();
  const bool hasModel = propId != EPropId::None;  // the others have their sprites in their own template
  if (const auto pattern = hasModel ? ResourceMgr::Load<Template>(GetModelPath()) : nullptr) {
    model = pattern->Make(modelParent ? modelParent.get() : &object());
    characterModel = model->Get<CharacterModel>();
    animator = model->Get<Animator>();
  }
  if (characterModel) return characterModel->Init(*this);
  RaiseOrder(object(), roleSortingOrder);
}

// --- Its flight

void PropCharacter::SetVelocity(Vec3 speed) {
  if (propRigidbody) propRigidbody->velocity = speed.XY();
}

void PropCharacter::Fly(Vec3 speed) {
  angleSpeed = speed;
  if (!StoppedTime::IsOn()) SetVelocity(speed);
}

void PropCharacter::OnActive() {
  hitTargets.Clear();
  liveTimeCount = 0;
  PropService::Instance()->AddProp(*this);
}

void PropCharacter::OnDeactive() {
  if (!World::Get().quitting()) PropService::Instance()->RemoveProp(*this);
}

void PropCharacter::OnUpdate() {
  liveTimeCount += RunningStep(FrameTime());
  if (!autoDestroy || liveTime <= 0 || liveTimeCount <= liveTime) return;
  object().SetActive(false);
}

// --- Whom it hits

void PropCharacter::HandleTriggerEnter(Collider& other) {
  if (validFlag && !StoppedTime::IsOn()) hitTargets.Tell(*this, WhoWasTouched(object(), other), other);
}

void PropCharacter::DifferentCamp(Character& character) {
  // Just thrown, without a hit yet: it may still hit this one.
  if (!beAttackParam) return hitTargets.Forget(&character);
  character.BeATK(beAttackParam);
  object().SetActive(false);
}

void PropCharacter::SameCamp(Character& character) {}

void PropCharacter::Other(const std::string& tag, Object& node) {
  if (tag != "Map" && tag != "Stair") object().SetActive(false);
}

// --- While time is stopped

void PropCharacter::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  if (!validFlag || !StoppedTime::IsOn() || struck) return;
  struck = true;
  Log("被" + hit->GetAttackerGoName() + "攻击");
  stopTimeHarmEffect = GoCacheService::Instance()->GetBeAttackEffect(hit->effectType, modelParent.get(), {});
  if (stopTimeHarmEffect) stopTimeHarmEffect->SetActive(true);
  stopTimeHarmRemain = MarkStoppedHit(*this);
}

void PropCharacter::TimeStop(bool isStop) {
  Character::TimeStop(isStop);
  if (!isStop && struck) return StopTimeEndHarm();
  if (animator) animator->speed = isStop ? 0 : 1;
  SetVelocity(isStop ? Vec3{} : angleSpeed);
}

void PropCharacter::StopTimeEndHarm() {
  if (stopTimeHarmRemain) stopTimeHarmRemain->SetActive(false);
  if (Object* burst = GoCacheService::Instance()->GetBeAttackByJiFeng()) {
    burst->SetPosition(object().position());
    burst->SetActive(true);
  }
  Notify(QVEventType::CV_TIMESTOP_HITCOUNT, false);
  if (auto* clip = stopTimeHarmEffect ? stopTimeHarmEffect->Get<Animator>() : nullptr) clip->speed = 1;
  InputService::Instance()->Viberate();
  object().SetActive(false);
}

// --- In and out of the room

void PropCharacter::OnEnable() { OnActive(); }

void PropCharacter::OnDisable() { OnDeactive(); }

}  // namespace QV
