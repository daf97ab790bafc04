#include "story/interaction/scene_trigger_event.h"

#include "actors/character.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "enemies/enemy_service.h"
#include "engine/core/log.h"
#include "engine/ui/label.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "ui/adapters/adapter_tip.h"
#include "world/door_character.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(SceneTriggerEvent)

namespace {

constexpr int kBracketSpace = 30;  // for each letter of a name

bool HeroPasses(const Collider& other) {
  const EventMgr* events = GameFacade::GetEventMgr();
  return events && !events->IsRun() && other.trigger() && QVHelper::IsHero(other.object().name);
}

}  // namespace

void SceneTriggerEvent::LoadEvent(EGameMap gameMap, int eCharacter) {
  PATCHABLE(SceneTriggerEvent::LoadEvent, gameMap, eCharacter);
  mapId = gameMap;
  characterId = eCharacter;
}

void SceneTriggerEvent::OnTriggerEnter(Collider& other) {
  PATCHABLE(SceneTriggerEvent::OnTriggerEnter, other);
  if (!HeroPasses(other)) return;
  PlayerEventListener::ExecuteEventWithCheck(mapId, characterId, EPlayerEvent::碰撞开始);
  if (!QVHelper::IsTimeSoul(characterId)) CreateInteractiveIcon(true);
}

void SceneTriggerEvent::OnTriggerExit(Collider& other) {
  PATCHABLE(SceneTriggerEvent::OnTriggerExit, other);
  if (!HeroPasses(other)) return;
  PlayerEventListener::ExecuteEventWithCheck(mapId, characterId, EPlayerEvent::碰撞离开);
  if (QVHelper::IsTimeSoul(characterId)) return;
  if (PlayerEventListener::EqualCurrentEvent(this))
    PlayerEventListener::ExitCurrentEvent();
  else
    DestroyInteractiveIcon();
}

void SceneTriggerEvent::OnDestroy() {
  PATCHABLE(SceneTriggerEvent::OnDestroy);
  DestroyInteractiveIcon();
}

InteractiveEvent* SceneTriggerEvent::CreateInteractiveIcon(bool checkIcon) {
  PATCHABLE(SceneTriggerEvent::CreateInteractiveIcon, checkIcon);
  const auto waited = PlayerEventListener::CheckEventEffective({mapId, characterId, EPlayerEvent::按键点击});
  if (!waited) return nullptr;
  PlayerEventListener::ExitCurrentEvent();
  if (icon && checkIcon) return nullptr;

  const bool person = QVHelper::IsPlayer(characterId) || QVHelper::IsNpc(characterId);
  const bool busy =
      MapMgr::currentMapType == EMapType::副本 && !EnemyService::Instance()->CheckEnemyAllDead();
  if (person && busy) return nullptr;
  Object* place = person ? &object() : object().parent();
  auto* owner = place ? place->Get<Character>() : nullptr;
  const auto* door = dynamic_cast<DoorCharacter*>(owner);
  if (door && !door->isOpen) return nullptr;
  icon = !owner ? nullptr : person ? NameLabel() : GoCacheService::Instance()->GetInteractiveOk();
  if (!icon) return nullptr;
  if (auto* tip = person ? nullptr : icon->Get<AdapterTip>()) tip->Init();
  InteractiveEvent* event = owner->CreateInteractiveIcon(icon.get(), true);
  if (event) event->Init(*this, *waited, *owner);
  return event;
}

Object* SceneTriggerEvent::NameLabel() const {
  PATCHABLE(SceneTriggerEvent::NameLabel);
  Object* label = GoCacheService::Instance()->GetInteractiveName();
  const auto* row = ConfigDataManager::GetDataById<CharacterTable>(static_cast<std::uint32_t>(characterId));
  auto* name = label ? QVHelper::FindChildNodeComponent<Label>(label, "Name") : nullptr;
  if (!name) return label;
  const std::string text = row ? row->characterName : QVHelper::GetCharacterName(characterId);
  name->text = QVHelper::BoldText(text);
  const auto letters = std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; });
  const auto aside = static_cast<float>(kBracketSpace * (letters + 1));
  if (Object* left = QVHelper::FindChildNode(label, "左括号")) left->SetLocalPosition({-aside, 0});
  if (Object* right = QVHelper::FindChildNode(label, "右括号")) right->SetLocalPosition({aside, 0});
  return label;
}

void SceneTriggerEvent::DestroyInteractiveIcon() {
  PATCHABLE(SceneTriggerEvent::DestroyInteractiveIcon);
  if (!icon) return;
  GoCacheService::Instance()->RecycleGo(std::exchange(icon, nullptr).get());
  PlayerEventListener::SetCurrentEvent(nullptr);
}

}  // namespace QV
