// Runs the lists of event scripts, entry by entry.
#include <algorithm>

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/helper/text.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(RunNeed, EventNeed)

namespace {

constexpr const char* kIdle = "未运行";

template <class T>
const T* As(const BaseEvent& event) {
  return dynamic_cast<const T*>(&event);
}

bool IsCover(const BaseEvent& event, MotionMask action) {
  const auto* camera = As<CameraOperation>(event);
  return camera && camera->eCameraOperation == ECameraOperation::屏幕遮罩 && camera->fadeAction == action;
}

bool IsNewRoom(const BaseEvent& event) {
  const auto* scene = As<SceneOperation>(event);
  return scene && scene->eMapOperation == EMapOperation::创建场景;
}

// The room that the entry should have made is not there.
bool FailedToMakeRoom(const BaseEvent& event) {
  const MapMgr* map = GameFacade::GetMapMgr();
  return IsNewRoom(event) && !(map && map->nowMapTrans && MapMgr::nowMapId == As<SceneOperation>(event)->map);
}

// Means people and places of the room that its list made.
bool BelongsToRoom(const BaseEvent& event) {
  const auto* camera = As<CameraOperation>(event);
  return As<CharacterOperation>(event) || (As<SceneOperation>(event) && !IsNewRoom(event)) ||
         (camera && camera->eCameraOperation != ECameraOperation::屏幕遮罩);
}

// What an entry takes beyond its running time.
float MarginOf(const BaseEvent& event) {
  if (IsCover(event, MotionMask::淡入)) return 0.5f;
  if (IsNewRoom(event)) return 0.15f;
  if (const auto* actor = As<CharacterOperation>(event)) {
    const bool makes = actor->eActorOperation == EActorOperation::创建角色 ||
                       actor->eActorOperation == EActorOperation::创建互动角色;
    return makes ? 0.1f : 0;
  }
  const auto* screen = As<UIOperation>(event);
  return screen && screen->eUIOperation == EUIOperation::QTE ? 0.1f : 0;
}

// Skipping ends at the entry that closes the skip screen.
bool ClosesSkipping(const BaseEvent& event) {
  const auto* screen = As<UIOperation>(event);
  return screen && screen->eUIOperation == EUIOperation::打开关闭UI && screen->onOff == EOnOff::关闭 &&
         screen->uiName == UIName::UIInstruction;
}

bool IsPassedOver(const BaseEvent& event, bool onlySelected) {
  if (event.debugMode && QVConfig::runningMode != ERunningMode::测试演出) return true;
  return onlySelected && !event.Has(BaseEvent::Selected);
}

}  // namespace

void EventNeed::FillDelay() {
  PATCHABLE(EventNeed::FillDelay);
  delay = evtCur->Delay;
}

void EventNeed::FillRunning() {
  PATCHABLE(EventNeed::FillRunning);
  runTime = evtCur->RunTime + MarginOf(*evtCur);
}

// --- Lists

void GameFacade::CallStartRoutine(const std::shared_ptr<RunNeed>& rn) {
  PATCHABLE(GameFacade::CallStartRoutine, rn);
  Run(BeginEvents(rn));
}

Routine GameFacade::BeginEvents(std::shared_ptr<RunNeed> rn) {
  PATCHABLE_ROUTINE(GameFacade::BeginEvents, rn);
  EventMgr& mgr = *GetEventMgr();
  mgr.runningList.push_back(rn);
  mgr.runState.clear();
  InputService::SetDisablePlayerInput(true);
  std::vector<std::string> wanted;  // read and decoded while the screen is being covered
  for (const auto& event : rn->events)
    if (event) std::ranges::move(mgr.AssetsOf(*event), std::back_inserter(wanted));
  const auto ahead = assets::LoadAhead(wanted);
  bool roomMissing = false;
  for (rn->index = rn->start; rn->index < static_cast<int>(rn->events.size()); ++rn->index) {
    if (mgr.needBroke) {
      Finish(rn);
      co_return;
    }
    const std::shared_ptr<BaseEvent> event = rn->events[rn->index];
    if (!event) continue;
    if (mgr.skipMovie) {
      if (!ClosesSkipping(*event)) {
        mgr.runState = "跳过";
        continue;
      }
      event->Delay = 0;
      UIService::Instance()->ClosePop(UIName::UIText);
      UIService::Instance()->ClosePop(UIName::UICustom);
      mgr.skipMovie = false;
    }
    if (IsPassedOver(*event, mgr.playSelected) || (roomMissing && BelongsToRoom(*event))) continue;
    const auto need = std::make_shared<EventNeed>();
    need->evtCur = event;
    if (!event->Has(BaseEvent::Wait)) {
      Run(RunDelayEvt(need));
      continue;
    }
    need->FillDelay();
    mgr.runState = FormatText("{0}->延迟等待{1}秒", {event->name, need->delay});
    if (need->delay > 0) co_await WaitLogic(need->delay);
    ExecuteEvent(event);
    if (IsNewRoom(*event)) roomMissing = FailedToMakeRoom(*event);
    need->FillRunning();
    mgr.runState = FormatText("{0}->运行完等待{1}秒", {event->name, need->runTime});
    co_await WaitLogic(need->runTime);
    if (IsCover(*event, MotionMask::淡出)) MapMgr::MapIsValid = true;
  }
  co_await ExecuteFinished(rn);
  if (const auto action = std::exchange(rn->action, nullptr)) Guarded(action);
  Finish(rn);
  UIService::Instance()->AllowPlayerInput();
}

Routine GameFacade::ExecuteFinished(std::shared_ptr<RunNeed> rn) {
  PATCHABLE_ROUTINE(GameFacade::ExecuteFinished, rn);
  if (QVConfig::runningMode == ERunningMode::测试演出) MapMgr::MapIsValid = true;
  if (DialogueMgr* words = GetDialogueMgr())
    words->HitMurmurCondition(EMurmurOpenType::任务1000触发后, {rn->movieName});
  co_return;
}

void GameFacade::Finish(const std::shared_ptr<RunNeed>& rn) {
  PATCHABLE(GameFacade::Finish, rn);
  EventMgr& mgr = *GetEventMgr();
  std::erase(mgr.runningList, rn);
  mgr.runState = kIdle;
  mgr.IsDialogMovieRun = false;
}

// --- Entries

Routine GameFacade::RunDelayEvt(std::shared_ptr<EventNeed> eventNeed) {
  PATCHABLE_ROUTINE(GameFacade::RunDelayEvt, eventNeed);
  const std::shared_ptr<BaseEvent> event = eventNeed->evtCur;
  eventNeed->FillDelay();
  GetEventMgr()->runState = FormatText("{0}->子事件延迟等待{1}秒", {event->name, eventNeed->delay});
  if (eventNeed->delay > 0) co_await WaitLogic(eventNeed->delay);
  ExecuteEvent(event);
}

Routine GameFacade::WaitLogic(float time) {
  PATCHABLE_ROUTINE(GameFacade::WaitLogic, time);
  const EventMgr& mgr = *GetEventMgr();
  for (float elapsed = 0; elapsed < time || UIService::IsWeatherOpen; elapsed += FrameTime()) {
    if (mgr.needBroke || mgr.skipMovie) co_return;
    co_await NextFrame{};
  }
}

// An entry that fails is logged; its list goes on.
void GameFacade::ExecuteEvent(const std::shared_ptr<BaseEvent>& evt) {
  PATCHABLE(GameFacade::ExecuteEvent, evt);
  EventMgr& mgr = *GetEventMgr();
  mgr.runState = evt->name + "->运行中...";
  Guarded([&] {
    if (const auto* scene = As<SceneOperation>(*evt))
      mgr.SceneEvt(*scene);
    else if (auto* actor = dynamic_cast<CharacterOperation*>(evt.get()))
      mgr.ActorEvt(*actor);
    else if (const auto camera = std::dynamic_pointer_cast<CameraOperation>(evt))
      mgr.CameraEvt(camera);
    else if (const auto* audio = As<AudioOperation>(*evt))
      mgr.AudioEvt(*audio);
    else
      NotBuilt("EventMgr::" + evt->type().name);
  });
}

}  // namespace QV
