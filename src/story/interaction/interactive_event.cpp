#include "story/interaction/interactive_event.h"

#include <algorithm>

#include "actors/role_character.h"
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/core/log.h"
#include "engine/graphics/material.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/pointer.h"
#include "framework/helper/qv_helper.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/world/scene_proxy.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/screen/ui_service.h"

namespace QV {

bool IsDeadMiSiTe(int characterId) {
  return characterId == static_cast<int>(ENpcId::米斯特) && SceneProxy::Get()->saveData->openData.miSiTeDead;
}

namespace {
constexpr int kRatGate = static_cast<int>(EDoorId::关卡1_7到boss巨鼠门);
constexpr float kIconSize = 0.4f, kIconSizeTouch = 0.6f;
}  // namespace

// --- InteractiveEvent

void InteractiveEvent::Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) {
  sceneTriggerEvent = &trigger;
  pe = event;
  character = &owner;
  isExecuted = false;
  PlayerEventListener::SetCurrentEvent(this);
}

void InteractiveEvent::Trigger() {
  if (AnyEventRuns()) return;
  PlayerEventListener::ExecuteEventNoCheck(pe);
  isExecuted = true;
}

void InteractiveEvent::Exit() {
  if (sceneTriggerEvent) sceneTriggerEvent->DestroyInteractiveIcon();
}

void InteractiveEvent::UseByFinger(Object& icon) {
  if (!QVConfig::IsTouchMode()) return;
  icon.GetOrAdd<PointerTarget>()->clicked = [self = Ref<InteractiveEvent>(this)] {
    if (self && InputService::CanUseThings()) self->OnClick();
  };
}

void InteractiveEvent::OnClick() { Trigger(); }

// --- RoleEvent

void RoleEvent::Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) {
  InteractiveEvent::Init(trigger, event, owner);
  if (Object* name = object().Find("row")) UseByFinger(*name);
}

void RoleEvent::Trigger() {
  InteractiveEvent::Trigger();
  if (!isExecuted || !character) return;
  for (Player* player : PlayerService::Instance()->GetAllPlayer())
    if (player != character.get()) player->FaceToRole(character.get());
}

void RoleEvent::Exit() {
  InteractiveEvent::Exit();
  if (auto* role = dynamic_cast<RoleCharacter*>(character.get())) role->ResortHeadGrid();
  if (isExecuted && character && !IsDeadMiSiTe(character->CharacterId()))
    GameFacade::GetDialogueMgr()->HitMurmurCondition(EMurmurOpenType::与角色对话离开,
                                                     {character->CharacterId()});
}

// --- ObjectEvent

void ObjectEvent::HightLightLayer() {
  RecoverLayer();
  if (!allowHighLight || !sceneTriggerEvent) return;
  static const auto kOutline = std::make_shared<Material>("outline");
  for (auto* picture : sceneTriggerEvent->object().InChildren<SpriteRenderer>(true)) {
    if (!picture->enabled()) continue;
    outlined_.emplace_back(picture, picture->material);
    picture->material = kOutline;
  }
}

void ObjectEvent::RecoverLayer() {
  for (const auto& [picture, look] : std::exchange(outlined_, {}))
    if (picture) picture->material = look;
}

void ObjectEvent::Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) {
  InteractiveEvent::Init(trigger, event, owner);
  doorTask = nullptr;
  // The icon has the same size over every thing.
  const Vec3 size = trigger.object().localScale();
  const float parent = trigger.object().parent() ? trigger.object().parent()->localScale().x : 1;
  const float wanted = QVConfig::IsTouchMode() ? kIconSizeTouch : kIconSize;
  object().SetLocalScale({wanted / (parent * size.x), wanted / size.y, wanted / size.z});
  const int id = owner.CharacterId();
  allowHighLight = !trigger.mapArrow && !QVHelper::IsResource(id) && id != kRatGate;
  HightLightLayer();
  if (const auto* tip = object().Get<AdapterTip>(); tip && tip->tipGo) UseByFinger(*tip->tipGo);
}

void ObjectEvent::Trigger() {
  if (character && character->CharacterId() == static_cast<int>(EDoorId::电梯))
    ChooseFloor();
  else
    InteractiveEvent::Trigger();
  DeActive();
}

void ObjectEvent::OnClick() { InteractiveEvent::OnClick(); }

void ObjectEvent::DeActive() {
  using Visit = SceneTriggerEvent::Visit;
  if (sceneTriggerEvent)
    sceneTriggerEvent->visit = PlayerEventListener::IsRefused(pe) ? Visit::Refused : Visit::Used;
  Exit();
}

void ObjectEvent::ChooseFloor() {
  if (AnyEventRuns()) return;
  const auto waiting = PlayerEventListener::GetEvent(pe);
  const auto task =
      std::ranges::find_if(waiting, [](const auto& one) { return typeid(*one) == typeid(NormalTask); });
  if (task == waiting.end()) return LogError("没有任务等待电梯");
  doorTask = *task;
  UIService::Instance()->OpenUI(UIName::UIElevator, {this});
}

void ObjectEvent::Exit() {
  RecoverLayer();
  InteractiveEvent::Exit();
}

}  // namespace QV
