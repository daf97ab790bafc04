/*
 * Gives a door its model and the events of its scene trigger, and keeps the state of one gate in
 * the save data. OpenMouseDoor() writes that state, and OnAwake() reads it when the room is
 * entered again. GongFangDoorControl is separate: it opens while the hero is in its trigger and
 * stores nothing.
 */
#include "world/door_character.h"

#include "app/resources/resource_mgr.h"
#include "data/enums/characters.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "fx/sorting.h"
#include "player/hero/hero_of.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"
#include "world/resource_character.h"

namespace QV {

namespace {

constexpr int kElevatorOrder = 40;
constexpr int kGateOpening = 1, kGateOpen = 2;  // motions
constexpr float kCloseSeconds = 1;
constexpr EDoorId kMouseGate = EDoorId::关卡1_7到boss巨鼠门;

}  // namespace

void DoorCharacter::OnCreate() {
  // Set before the base class runs, so that it already finds the new order.
  if (doorId == EDoorId::电梯) defaultSortingOrder = kElevatorOrder;
  Character::OnCreate();
}

void DoorCharacter::OnAwake() {
  LoadModel();
  // Comes after LoadModel(), so that the parts of the model are there to be raised.
  RaiseOrder(object(), roleSortingOrder);
  if (!animator) animator = object().Get<Animator>();
  if (doorId != kMouseGate) return;
  const EResourceStatus status = sceneProxy->saveData->GetResourceStatus(MapMgr::nowMapId, CharacterId());
  isOpen = status == EResourceStatus::已交互;
  // Goes straight to the open motion, so a gate opened earlier does not play its opening again.
  if (isOpen && animator) animator->SetInt("EMotion", kGateOpen);
}

void DoorCharacter::LoadModel() {
  auto model = ResourceMgr::Load<Template>("Prefabs\\MapObject\\" + CharacterName());
  // The general model stands in for a door without its own. If that fails too, modelGo stays null
  // and CreateInteractiveIcon() returns null.
  if (!model) model = ResourceMgr::Load<Template>("Prefabs\\MapObject\\通用出入口");
  if (!model) return;
  modelGo = model->Make(&object());
  modelGo->SetLocalRotation({});
  animator = modelGo->Get<Animator>();
  modelGo->GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, CharacterId());
}

int DoorCharacter::CharacterId() const { return static_cast<int>(doorId); }

std::string DoorCharacter::CharacterName() const { return nameOf(doorId); }

InteractiveEvent* DoorCharacter::CreateInteractiveIcon(Object* icon, bool addEvent) {
  return modelGo ? PutIconOver(object(), *modelGo, icon, addEvent) : nullptr;
}

void DoorCharacter::OpenMouseDoor() {
  if (isOpen) return;
  isOpen = true;
  if (animator) animator->SetInt("EMotion", kGateOpening);
  sceneProxy->saveData->UpdateResourceStatus(MapMgr::nowMapId, CharacterId(), EResourceStatus::已交互, true);
}

// --- GongFangDoorControl

void GongFangDoorControl::Show(bool opened) {
  // The open leaves and the shut door are always switched to opposite states; parts that are
  // absent are skipped.
  for (const char* leaf : {"开的门左", "开的门右"})
    if (Object* part = object().Find(leaf)) part->SetActive(opened);
  if (Object* shut = object().Find("关闭的门")) shut->SetActive(!opened);
}

void GongFangDoorControl::OnTriggerEnter(Collider& other) {
  if (!HeroOf(other)) return;
  open = true;
  Show(true);
}

void GongFangDoorControl::OnTriggerExit(Collider& other) {
  if (!HeroOf(other)) return;
  open = false;
  // One waiting routine is enough, as it checks `open` only at its end. If the hero leaves at 0
  // and returns at 0.5 seconds, the door stays open at 1.
  if (doorIE.Done()) doorIE = Run(CloseLater());
}

Routine GongFangDoorControl::CloseLater() {
  co_await Seconds{kCloseSeconds};
  if (!open) Show(false);
}

}  // namespace QV
