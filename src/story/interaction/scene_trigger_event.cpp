#include "story/interaction/scene_trigger_event.h"

#include "actors/character.h"
#include "app/resources/resource_mgr.h"
#include "data/enums/bearing.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/text/localization_service.h"
#include "enemies/enemy_service.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/physics/touching.h"
#include "engine/ui/label.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/hero_of.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/npc/npc.h"
#include "story/world/scene_proxy.h"
#include "ui/adapters/adapter_tip.h"
#include "world/door_character.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kBracketSpace = 30;

// True for a follower of the hero, but not for the partner: her icon shows only when she comes to talk.
bool IsFollower(const SceneTriggerEvent& trigger) {
  const auto* person = trigger.object().Get<RoleCharacter>();
  return person && person->followRole && !QVHelper::IsTimeSoul(trigger.characterId);
}

}  // namespace

void SceneTriggerEvent::LoadEvent(EGameMap gameMap, int eCharacter) {
  mapId = gameMap;
  characterId = eCharacter;
  mapArrow = object().Get<MapArrow>();
}

// A person's body stands inside his trigger. The hero touches both colliders, but enters and leaves once.
void SceneTriggerEvent::OnTriggerEnter(Collider& other) {
  if (!IsHeroTrigger(other) || visit != Visit::None) return;
  visit = Visit::Here;
  if (AnyEventRuns()) return;
  PlayerEventListener::ExecuteEventWithCheck(mapId, characterId, EPlayerEvent::碰撞开始);
  if (QVHelper::IsTimeSoul(characterId)) return;
  Log(other.object().name + "进入" + QVHelper::GetCharacterName(characterId) + "的互动范围：" +
      object().name);
  if (CanTakeKey()) CreateInteractiveIcon(true);
}

// Shows the icon late, when nothing prevents it any more: no script, screen or enemies, and nothing else in use.
// Takes it from people when the next enemies come.
void SceneTriggerEvent::OnTriggerStay(Collider& other) {
  if (icon && QVHelper::IsNpc(characterId) && EnemyService::Instance()->FightGoesOn()) return Leave();
  if (visit == Visit::Refused &&
      !PlayerEventListener::IsRefused({mapId, characterId, EPlayerEvent::按键点击}))
    visit = Visit::Here;
  if (icon || visit >= Visit::Used || !IsHeroTrigger(other) || QVHelper::IsTimeSoul(characterId)) return;
  const InteractiveEvent* used = PlayerEventListener::GetCurrentEvent();
  const bool free =
      !used || (used->sceneTriggerEvent && IsFollower(*used->sceneTriggerEvent) && CanTakeKey());
  if (free && PlayerService::Instance()->CheckControllable()) CreateInteractiveIcon(true);
}

void SceneTriggerEvent::OnTriggerExit(Collider& other) {
  if (!IsHeroTrigger(other) || IsHeroHere()) return;
  visit = Visit::None;
  if (AnyEventRuns()) return;
  PlayerEventListener::ExecuteEventWithCheck(mapId, characterId, EPlayerEvent::碰撞离开);
  if (QVHelper::IsTimeSoul(characterId)) return;
  Log(other.object().name + "离开" + QVHelper::GetCharacterName(characterId) + "的互动范围：" +
      object().name);
  Leave();
}

bool SceneTriggerEvent::IsHeroHere() const {
  return std::ranges::any_of(Touching(object()),
                             [](const Ref<Collider>& one) { return IsHeroTrigger(*one); });
}

// The last thing reached takes the key. A follower is always near, so he takes it only when it is free.
bool SceneTriggerEvent::CanTakeKey() const {
  return !IsFollower(*this) || !PlayerEventListener::HasCurrentEvent();
}

void SceneTriggerEvent::Leave() {
  if (PlayerEventListener::EqualCurrentEvent(this))
    PlayerEventListener::ExitCurrentEvent();
  else
    DestroyInteractiveIcon();
  auto* person = object().Get<NPC>();
  if (person && person->autoFaceHero && person->modelPosture == EModelPosture::站立)
    person->ChangeStateDirection(person->defaultDirection, true);
}

void SceneTriggerEvent::DropStaleIcons() {
  const MapMgr* map = GameFacade::GetMapMgr();
  if (!map || !map->nowMapTrans || AnyEventRuns()) return;
  for (SceneTriggerEvent* one : map->nowMapTrans->InChildren<SceneTriggerEvent>())
    if (one->icon && !QVHelper::IsTimeSoul(one->characterId) && !one->IsHeroHere()) one->Leave();
}

void SceneTriggerEvent::OnDestroy() { DestroyInteractiveIcon(); }

InteractiveEvent* SceneTriggerEvent::CreateInteractiveIcon(bool checkIcon) {
  const auto waited = PlayerEventListener::CheckEventEffective(mapId, characterId, EPlayerEvent::按键点击);
  if (!waited || (icon && checkIcon)) return nullptr;
  const bool person = QVHelper::IsPlayer(characterId) || QVHelper::IsNpc(characterId);
  if (person && EnemyService::Instance()->FightGoesOn()) return nullptr;
  Object* place = person ? &object() : object().parent();
  auto* owner = place ? place->Get<Character>() : nullptr;
  const auto* door = dynamic_cast<DoorCharacter*>(owner);
  if (!owner || (door && !door->isOpen)) return nullptr;
  PlayerEventListener::ExitCurrentEvent();
  DestroyInteractiveIcon();
  icon = person ? NameLabel() : GoCacheService::Instance()->GetInteractiveOk();
  if (!icon) return nullptr;
  if (auto* tip = person ? nullptr : icon->Get<AdapterTip>()) tip->Init();
  if (mapArrow) mapArrow->Display(true);
  if (auto* npc = dynamic_cast<NPC*>(owner); npc && npc->kind == NpcKind::NPC) Greet(*npc);
  InteractiveEvent* event = icon ? owner->CreateInteractiveIcon(icon.get(), true) : nullptr;
  if (event) event->Init(*this, *waited, *owner);
  return event;
}

// The person turns to the hero, and may murmur something.
void SceneTriggerEvent::Greet(NPC& person) {
  if (person.autoFaceHero) person.FaceToRole(PlayerService::Instance()->Hero.get());
  if (person.modelPosture == EModelPosture::倒地 || IsDeadMiSiTe(characterId)) return;
  const SceneProxy* state = SceneProxy::Get();
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  words->HitMurmurCondition(EMurmurOpenType::靠近角色触发朝向, {characterId});
  if (MapMgr::lastMapId == EGameMap::工坊二楼 && state->GetRoomArriveTime(EGameMap::工坊二楼) == 1)
    words->HitMurmurCondition(EMurmurOpenType::序章从练功场下来后靠进比陶);
  if (!state->saveData->openData.forbiddenMurmurInHyena)
    words->HitMurmurCondition(EMurmurOpenType::任务完成后靠近角色, {characterId});
}

Object* SceneTriggerEvent::NameLabel() const {
  Object* label = GoCacheService::Instance()->GetInteractiveName();
  auto* name = label ? label->Find<Label>("Name") : nullptr;
  if (!name) return label;
  const std::string known = SceneProxy::Get()->KnownName(characterId);
  name->text = QVHelper::BoldText(LocalizationService::Instance()->Translate(known));
  const float aside = name->Width() / 2 + kBracketSpace;
  if (Object* left = label->Find("左括号")) left->SetLocalPosition({-aside, 0});
  if (Object* right = label->Find("右括号")) right->SetLocalPosition({aside, 0});
  return label;
}

void SceneTriggerEvent::DestroyInteractiveIcon() {
  if (!icon) return;
  if (mapArrow) mapArrow->Display(false);
  GoCacheService::Instance()->RecycleGo(std::exchange(icon, nullptr).get());
  if (PlayerEventListener::EqualCurrentEvent(this)) PlayerEventListener::SetCurrentEvent(nullptr);
}

// --- MapArrow

void MapArrow::OnCreate() {
  const auto arrow = ResourceMgr::Load<Template>("Animation\\地图\\箭头\\地图箭头");
  if (!arrow) return;
  Object* made = arrow->Make(&object());
  made->SetLocalPosition({});
  made->SetLocalRotation(Quat::AboutZ(angle));
  animator = made->Get<Animator>();
}

void MapArrow::Display(bool flag) {
  if (animator) animator->SetBool("active", flag);
}

}  // namespace QV
