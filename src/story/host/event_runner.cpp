// Runs the lists of event scripts, entry by entry.
#include <algorithm>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/story/npc_data.h"
#include "data/world/map_data.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "framework/helper/text.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(RunNeed, EventNeed)

namespace {

constexpr const char* kIdleState = "未运行";

// Returns the event as an Entry when its operation is the wanted one; else null.
template <class Entry, class Kind>
const Entry* As(const BaseEvent& event, Kind Entry::*operation, Kind wanted) {
  const auto* entry = dynamic_cast<const Entry*>(&event);
  return entry && entry->*operation == wanted ? entry : nullptr;
}

const SceneOperation* AsRoomCreation(const BaseEvent& event) {
  return As(event, &SceneOperation::eMapOperation, EMapOperation::创建场景);
}
const CameraOperation* AsCover(const BaseEvent& event) {
  return As(event, &CameraOperation::eCameraOperation, ECameraOperation::屏幕遮罩);
}
bool IsCharacterCreation(const BaseEvent& event) {
  return As(event, &CharacterOperation::eActorOperation, EActorOperation::创建角色) ||
         As(event, &CharacterOperation::eActorOperation, EActorOperation::创建互动角色);
}

// Seconds that an entry takes beyond its running time.
float ExtraSeconds(const BaseEvent& event) {
  if (AsRoomCreation(event)) return 0.15f;
  if (IsCharacterCreation(event) || As(event, &UIOperation::eUIOperation, EUIOperation::QTE)) return 0.1f;
  const CameraOperation* cover = AsCover(event);
  return cover && cover->fadeAction == MotionMask::淡入 ? 0.5f : 0;
}

// True for entries that act in the room that their list made. They are skipped when that room is missing.
bool IsBoundToRoom(const BaseEvent& event) {
  return (event.eventType == MyEventType::场景 && !AsRoomCreation(event)) ||
         event.eventType == MyEventType::角色 || (event.eventType == MyEventType::相机 && !AsCover(event));
}

// True when the room that the entry should have made is not there.
bool IsRoomMissing(const SceneOperation& scene) {
  const MapMgr* map = GameFacade::GetMapMgr();
  return !(map && map->nowMapTrans && MapMgr::nowMapId == scene.map);
}

// Skipping ends at the entry that closes the skip screen.
bool IsSkippingEnd(const BaseEvent& event) {
  const UIOperation* screen = As(event, &UIOperation::eUIOperation, EUIOperation::打开关闭UI);
  return screen && screen->onOff == EOnOff::关闭 && screen->uiName == UIName::UIInstruction;
}

// True for a list that still has a skip screen to close. Any other list must run on: skipping it could leave the screen
// covered.
bool CanBeSkipped(const RunNeed& list) {
  return std::any_of(list.events.begin() + list.index, list.events.end(),
                     [](const auto& event) { return event && IsSkippingEnd(*event); });
}

bool HasRoomChange(const RunNeed& list) {
  return std::any_of(list.events.begin() + list.start, list.events.end(),
                     [](const auto& event) { return event && AsRoomCreation(*event); });
}

// True while an earlier list is still changing the room.
bool IsRoomBusy(const RunNeed& list, const EventMgr& mgr) {
  if (mgr.needBroke || !HasRoomChange(list)) return false;
  const auto first =
      std::ranges::find_if(mgr.runningList, [](const auto& one) { return HasRoomChange(*one); });
  return first != mgr.runningList.end() && first->get() != &list;
}

bool OpensSaves(const BaseEvent& event) {
  const UIOperation* screen = As(event, &UIOperation::eUIOperation, EUIOperation::打开关闭UI);
  return screen && screen->onOff == EOnOff::开启 && screen->uiName == UIName::UISave;
}

// True when a wait that began after that many skips ends at once.
bool IsCutShort(const EventMgr& mgr, int skips) {
  return mgr.needBroke || mgr.skipMovie || mgr.skips != skips;
}

// Waits until the player has pressed nothing for that long: otherwise, his next press could replace a saved game on a
// screen that he has not seen yet. Ends two seconds late at most, since the player can't control the hero meanwhile.
Routine WaitForPause(float seconds) {
  constexpr float kMaxExtraSeconds = 2;
  const EventMgr& mgr = *GameFacade::GetEventMgr();
  const int skips = mgr.skips;
  float pause = 0, total = 0;
  while ((pause < seconds && total < seconds + kMaxExtraSeconds) || UIService::IsWeatherOpen) {
    if (IsCutShort(mgr, skips)) co_return;
    pause = input::AnyPressed() ? 0 : pause + FrameTime();
    total += FrameTime();
    co_await NextFrame{};
  }
}

// Returns the assets that the entry will load, as far as they are known beforehand.
std::vector<std::string> AssetsOf(const BaseEvent& event) {
  if (const auto* actor = dynamic_cast<const CharacterOperation*>(&event))
    return CharacterAssets(actor->eActorOperation == EActorOperation::角色变身 ? actor->aimCharacterId
                                                                               : actor->characterId);
  if (const auto* screen = dynamic_cast<const UIOperation*>(&event))
    return screen->ImageName.empty() ? std::vector<std::string>{}
                                     : std::vector<std::string>{"Texture\\UICustom\\" + screen->ImageName};
  const SceneOperation* scene = AsRoomCreation(event);
  if (!scene) return {};
  std::vector<std::string> assets{"Prefabs\\Map\\" + nameOf(scene->map)};
  const auto add = [&assets](int character) {
    std::ranges::move(CharacterAssets(character), std::back_inserter(assets));
  };
  const auto config = QVConfig::mapData ? data::Lookup(QVConfig::mapData->data, scene->map) : nullptr;
  if (config)
    for (const MapEnemyPoint& point : config->enemy.movePoints) add(static_cast<int>(point.enemyId));
  if (const SceneProxy* state = SceneProxy::Get())
    for (const auto& place : state->GetAllNpcPos(scene->map)) add(place->characterId);
  return assets;
}

void EndSkipping(BaseEvent& end, EventMgr& mgr) {
  end.Delay = 0;
  UIService::Instance()->ClosePop(UIName::UIText);
  UIService::Instance()->ClosePop(UIName::UICustom);
  mgr.skipMovie = false;
  ++mgr.skips;
}

// Returns false for an entry that is skipped.
bool IsItsTurn(const BaseEvent& event, const RunNeed& list, const EventMgr& mgr) {
  if (mgr.skipMovie && CanBeSkipped(list)) return false;
  if (event.debugMode && QVConfig::runningMode != ERunningMode::测试演出) return false;
  return !mgr.playSelected || event.Has(BaseEvent::Selected);
}

}  // namespace

void EventNeed::FillDelay() {
  if (evtCur) delay = evtCur->Delay;
}

void EventNeed::FillRunning() {
  if (evtCur) runTime = evtCur->RunTime + ExtraSeconds(*evtCur);
}

// --- Lists

void GameFacade::CallStartRoutine(const std::shared_ptr<RunNeed>& rn) { Run(BeginEvents(rn)); }

Routine GameFacade::BeginEvents(std::shared_ptr<RunNeed> rn) {
  EventMgr& mgr = *GetEventMgr();
  rn->start = std::clamp(rn->start, 0, static_cast<int>(rn->events.size()));
  mgr.runningList.push_back(rn);
  mgr.runState.clear();
  std::vector<std::string> wanted;  // read and decoded while the screen is being covered
  for (const auto& event : rn->events)
    if (event) std::ranges::move(AssetsOf(*event), std::back_inserter(wanted));
  const auto ahead = assets::LoadAhead(wanted);
  // Room changes run one after the other; otherwise characters of one room would appear in the other.
  while (IsRoomBusy(*rn, mgr)) co_await NextFrame{};
  bool roomMissing = false;
  for (rn->index = rn->start; rn->index < static_cast<int>(rn->events.size()); ++rn->index) {
    if (mgr.needBroke) co_return Finish(rn);
    if (mgr.skipMovie) mgr.runState = "跳过";
    const std::shared_ptr<BaseEvent> event = rn->events[rn->index];
    if (event && mgr.skipMovie && IsSkippingEnd(*event)) EndSkipping(*event, mgr);
    if (!event || !IsItsTurn(*event, *rn, mgr) || (roomMissing && IsBoundToRoom(*event))) continue;
    const auto need = std::make_shared<EventNeed>();
    need->evtCur = event;
    if (!event->Has(BaseEvent::Wait)) {
      Run(RunDelayEvt(need));
      continue;
    }
    need->FillDelay();
    mgr.runState = FormatText("{0}->延迟等待{1}秒", {event->name, need->delay});
    if (need->delay > 0 && OpensSaves(*event))
      co_await WaitForPause(need->delay);
    else if (need->delay > 0)
      co_await WaitLogic(need->delay);
    if (mgr.needBroke) co_return Finish(rn);
    ExecuteEvent(event);
    if (const SceneOperation* scene = AsRoomCreation(*event)) roomMissing = IsRoomMissing(*scene);
    need->FillRunning();
    mgr.runState = FormatText("{0}->运行完等待{1}秒", {event->name, need->runTime});
    co_await WaitLogic(need->runTime);
    const CameraOperation* cover = AsCover(*event);
    if (cover && cover->fadeAction == MotionMask::淡出) MapMgr::MapIsValid = true;
  }
  co_await ExecuteFinished(rn);
  if (const auto action = std::exchange(rn->action, nullptr)) Guarded(action);
  Finish(rn);
}

Routine GameFacade::ExecuteFinished(std::shared_ptr<RunNeed> rn) {
  if (QVConfig::runningMode == ERunningMode::测试演出) MapMgr::MapIsValid = true;
  if (DialogueMgr* words = GetDialogueMgr())
    Guarded([&] { words->HitMurmurCondition(EMurmurOpenType::任务1000触发后, {rn->movieName}); });
  co_return;
}

void GameFacade::Finish(const std::shared_ptr<RunNeed>& rn) {
  EventMgr& mgr = *GetEventMgr();
  std::erase(mgr.runningList, rn);
  mgr.runState = kIdleState;
  mgr.IsDialogMovieRun = false;
  SceneTriggerEvent::DropStaleIcons();
}

// --- Entries

Routine GameFacade::RunDelayEvt(std::shared_ptr<EventNeed> eventNeed) {
  EventMgr& mgr = *GetEventMgr();
  const std::shared_ptr<BaseEvent> event = eventNeed->evtCur;
  eventNeed->FillDelay();
  mgr.runState = FormatText("{0}->子事件延迟等待{1}秒", {event->name, eventNeed->delay});
  mgr.besideList.push_back(eventNeed);
  if (eventNeed->delay > 0) co_await WaitLogic(eventNeed->delay);
  if (!mgr.needBroke) ExecuteEvent(event);
  std::erase(mgr.besideList, eventNeed);
}

Routine GameFacade::WaitLogic(float time) {
  const EventMgr& mgr = *GetEventMgr();
  const int skips = mgr.skips;
  for (float elapsed = 0; elapsed < time || UIService::IsWeatherOpen; elapsed += FrameTime()) {
    if (IsCutShort(mgr, skips)) co_return;
    co_await NextFrame{};
  }
}

// Passes the entry to its handler. An entry whose class does not match its event type is ignored.
template <class Entry>
static void Hand(void (EventMgr::*handler)(const std::shared_ptr<Entry>&),
                 const std::shared_ptr<BaseEvent>& event) {
  const auto entry = std::dynamic_pointer_cast<Entry>(event);
  if (entry) (GameFacade::GetEventMgr()->*handler)(entry);
}

// An entry that fails is logged; its list goes on.
void GameFacade::ExecuteEvent(const std::shared_ptr<BaseEvent>& evt) {
  GetEventMgr()->runState = evt->name + "->运行中...";
  Guarded([&] {
    switch (evt->eventType) {
      case MyEventType::场景:
        return Hand(&EventMgr::SceneEvt, evt);
      case MyEventType::角色:
        return Hand(&EventMgr::ActorEvt, evt);
      case MyEventType::相机:
        return Hand(&EventMgr::CameraEvt, evt);
      case MyEventType::文字:
        return Hand(&EventMgr::DialogEvt, evt);
      case MyEventType::音频:
        return Hand(&EventMgr::AudioEvt, evt);
      case MyEventType::UI:
        return Hand(&EventMgr::UIEvt, evt);
      case MyEventType::系统:
        return Hand(&EventMgr::SystemEvt, evt);
      case MyEventType::None:
        return;
    }
  });
}

}  // namespace QV
