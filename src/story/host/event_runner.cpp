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
#include "story/interaction/scene_trigger_event.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(RunNeed, EventNeed)

namespace {

constexpr const char* kIdle = "未运行";

// What a family of entries has of its own.
class Family {
 public:
  // Beyond its running time an entry takes the margin. One that belongs to the room means people and places of the
  // room that its list made, and is passed over when there is none.
  template <class T>
  Family(MyEventType type, void (EventMgr::*run)(const std::shared_ptr<T>&),
         std::type_identity_t<std::function<float(const T&)>> margin = {},
         std::type_identity_t<std::function<bool(const T&)>> belongsToRoom = {})
      : type(type),
        run([run](EventMgr& mgr, const std::shared_ptr<BaseEvent>& event) {
          if (const auto typed = std::dynamic_pointer_cast<T>(event)) (mgr.*run)(typed);
        }),
        margin(Ask<T>(std::move(margin))),
        belongsToRoom(Ask<T>(std::move(belongsToRoom))) {}

  MyEventType type;
  std::function<void(EventMgr&, const std::shared_ptr<BaseEvent>&)> run;
  std::function<float(const BaseEvent&)> margin;
  std::function<bool(const BaseEvent&)> belongsToRoom;

 private:
  template <class T, class R>
  static std::function<R(const BaseEvent&)> Ask(std::function<R(const T&)> question) {
    return [question = std::move(question)](const BaseEvent& event) {
      const auto* typed = dynamic_cast<const T*>(&event);
      return question && typed ? question(*typed) : R();
    };
  }
};

bool MakesRoom(const SceneOperation& scene) { return scene.eMapOperation == EMapOperation::创建场景; }
bool Makes(const CharacterOperation& actor) {
  return actor.eActorOperation == EActorOperation::创建角色 ||
         actor.eActorOperation == EActorOperation::创建互动角色;
}
bool Covers(const CameraOperation& camera) { return camera.eCameraOperation == ECameraOperation::屏幕遮罩; }

const Family kFamilies[] = {
    {MyEventType::场景, &EventMgr::SceneEvt, [](const auto& scene) { return MakesRoom(scene) ? 0.15f : 0; },
     std::not_fn(MakesRoom)},
    {MyEventType::角色, &EventMgr::ActorEvt, [](const auto& actor) { return Makes(actor) ? 0.1f : 0; },
     [](const auto&) { return true; }},
    {MyEventType::相机, &EventMgr::CameraEvt,
     [](const auto& camera) { return Covers(camera) && camera.fadeAction == MotionMask::淡入 ? 0.5f : 0; },
     std::not_fn(Covers)},
    {MyEventType::文字, &EventMgr::DialogEvt},
    {MyEventType::音频, &EventMgr::AudioEvt},
    {MyEventType::UI, &EventMgr::UIEvt,
     [](const auto& screen) { return screen.eUIOperation == EUIOperation::QTE ? 0.1f : 0; }},
    {MyEventType::系统, &EventMgr::SystemEvt},
};

// Null for an entry of no family: it takes its time and does nothing.
const Family* FamilyOf(const BaseEvent& event) {
  const auto family = std::find_if(std::begin(kFamilies), std::end(kFamilies),
                                   [&](const Family& one) { return one.type == event.eventType; });
  return family == std::end(kFamilies) ? nullptr : family;
}

bool BelongsToRoom(const BaseEvent& event) {
  const Family* family = FamilyOf(event);
  return family && family->belongsToRoom(event);
}

// The room that the entry should have made is not there.
bool FailedToMakeRoom(const SceneOperation& scene) {
  const MapMgr* map = GameFacade::GetMapMgr();
  return !(map && map->nowMapTrans && MapMgr::nowMapId == scene.map);
}

// Skipping ends at the entry that closes the skip screen.
bool ClosesSkipping(const BaseEvent& event) {
  const auto* screen = dynamic_cast<const UIOperation*>(&event);
  return screen && screen->eUIOperation == EUIOperation::打开关闭UI && screen->onOff == EOnOff::关闭 &&
         screen->uiName == UIName::UIInstruction;
}

// Of another list that runs beside it, skipping must not lose the half that uncovers the screen.
bool CanBeSkipped(const RunNeed& list) {
  return std::any_of(list.events.begin() + list.index, list.events.end(),
                     [](const auto& event) { return event && ClosesSkipping(*event); });
}

bool ChangesRoom(const RunNeed& list) {
  return std::any_of(list.events.begin() + list.start, list.events.end(), [](const auto& event) {
    const auto* scene = dynamic_cast<const SceneOperation*>(event.get());
    return scene && MakesRoom(*scene);
  });
}

// An earlier list has not yet done with its own change.
bool MustWait(const RunNeed& list, const EventMgr& mgr) {
  if (mgr.needBroke || !ChangesRoom(list)) return false;
  const auto first = std::ranges::find_if(mgr.runningList, [](const auto& one) { return ChangesRoom(*one); });
  return first != mgr.runningList.end() && first->get() != &list;
}

bool IsPassedOver(const BaseEvent& event, bool onlySelected) {
  if (event.debugMode && QVConfig::runningMode != ERunningMode::测试演出) return true;
  return onlySelected && !event.Has(BaseEvent::Selected);
}

}  // namespace

void EventNeed::FillDelay() {
  PATCHABLE(EventNeed::FillDelay);
  if (evtCur) delay = evtCur->Delay;
}

void EventNeed::FillRunning() {
  PATCHABLE(EventNeed::FillRunning);
  if (!evtCur) return;
  const Family* family = FamilyOf(*evtCur);
  runTime = evtCur->RunTime + (family ? family->margin(*evtCur) : 0);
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
  // One change of rooms after the other, or people of one would come into the other.
  while (MustWait(*rn, mgr)) co_await NextFrame{};
  bool roomMissing = false;
  for (rn->index = rn->start; rn->index < static_cast<int>(rn->events.size()); ++rn->index) {
    if (mgr.needBroke) {
      Finish(rn);
      co_return;
    }
    const std::shared_ptr<BaseEvent> event = rn->events[rn->index];
    if (!event) continue;
    if (mgr.skipMovie && CanBeSkipped(*rn)) {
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
    const auto* scene = dynamic_cast<const SceneOperation*>(event.get());
    if (scene && MakesRoom(*scene)) roomMissing = FailedToMakeRoom(*scene);
    need->FillRunning();
    mgr.runState = FormatText("{0}->运行完等待{1}秒", {event->name, need->runTime});
    co_await WaitLogic(need->runTime);
    const auto* camera = dynamic_cast<const CameraOperation*>(event.get());
    if (camera && Covers(*camera) && camera->fadeAction == MotionMask::淡出) MapMgr::MapIsValid = true;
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
    Guarded([&] { words->HitMurmurCondition(EMurmurOpenType::任务1000触发后, {rn->movieName}); });
  co_return;
}

void GameFacade::Finish(const std::shared_ptr<RunNeed>& rn) {
  PATCHABLE(GameFacade::Finish, rn);
  EventMgr& mgr = *GetEventMgr();
  std::erase(mgr.runningList, rn);
  mgr.runState = kIdle;
  mgr.IsDialogMovieRun = false;
  SceneTriggerEvent::ForgetWhoLeft();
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
  if (const Family* family = FamilyOf(*evt)) Guarded([&] { family->run(mgr, evt); });
}

}  // namespace QV
