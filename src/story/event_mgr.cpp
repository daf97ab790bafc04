#include "story/event_mgr.h"

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "app/config/qv_config.h"
#include "app/input/input_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/helper/ld_utils.h"
#include "fx/scene_camera_mgr.h"
#include "story/dialogue_mgr.h"
#include "ui/screen/ui_service.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(RunNeed)

namespace {

bool IsCover(const BaseEvent& event, MotionMask action) {
  const auto* camera = dynamic_cast<const CameraOperation*>(&event);
  return camera && camera->eCameraOperation == ECameraOperation::屏幕遮罩 && camera->fadeAction == action;
}

// What an entry takes beyond its running time.
float MarginOf(const BaseEvent& event) {
  if (IsCover(event, MotionMask::淡入)) return 0.5f;
  if (const auto* scene = dynamic_cast<const SceneOperation*>(&event))
    return scene->eMapOperation == EMapOperation::创建场景 ? 0.15f : 0;
  if (const auto* actor = dynamic_cast<const CharacterOperation*>(&event)) {
    const bool makes = actor->eActorOperation == EActorOperation::创建角色 ||
                       actor->eActorOperation == EActorOperation::创建互动角色;
    return makes ? 0.1f : 0;
  }
  const auto* screen = dynamic_cast<const UIOperation*>(&event);
  return screen && screen->eUIOperation == EUIOperation::QTE ? 0.1f : 0;
}

// Skipping ends at the entry that closes the skip screen.
UIOperation* ClosesSkipping(BaseEvent& event) {
  auto* screen = dynamic_cast<UIOperation*>(&event);
  const bool closes = screen && screen->eUIOperation == EUIOperation::打开关闭UI &&
                      screen->onOff == EOnOff::关闭 && screen->uiName == UIName::UIInstruction;
  return closes ? screen : nullptr;
}

}  // namespace

// --- Lists

bool EventMgr::IsRun() const {
  PATCHABLE(EventMgr::IsRun);
  return !runningList.empty();
}

bool EventMgr::Play(const std::shared_ptr<RunNeed>& runNeed, bool allowRepeat, bool selectedOnly) {
  PATCHABLE(EventMgr::Play, runNeed, allowRepeat, selectedOnly);
  needBroke = skipMovie = false;
  playSelected = selectedOnly;
  if (IsRun() && !allowRepeat) return false;
  GameFacade::Get()->Run(BeginEvents(runNeed));
  return true;
}

void EventMgr::PlayEvent(const std::shared_ptr<EventData>& movieData) {
  PATCHABLE(EventMgr::PlayEvent, movieData);
  if (!movieData) return;
  auto list = std::make_shared<RunNeed>();
  list->events = movieData->events;
  Play(list, true, false);
}

void EventMgr::PlayMovie(const std::string& movieName) {
  PATCHABLE(EventMgr::PlayMovie, movieName);
  PlayEvent(ImportOr<EventData>("Data/Movies/" + movieName + ".gmov", nullptr));
}

void EventMgr::ForceStop() {
  PATCHABLE(EventMgr::ForceStop);
  AudioSystem::Get()->StopAllBgm();
  needBroke = true;
  runState = "未运行";
}

bool EventMgr::IsPassedOver(const BaseEvent& event) const {
  if (event.debugMode && QVConfig::runningMode != ERunningMode::测试演出) return true;
  return playSelected && !event.Has(BaseEvent::Selected);
}

Routine EventMgr::BeginEvents(std::shared_ptr<RunNeed> list) {
  PATCHABLE_ROUTINE(EventMgr::BeginEvents, list);
  runningList.push_back(list);
  runState.clear();
  InputService::SetDisablePlayerInput(true);
  for (list->index = list->start; list->index < static_cast<int>(list->events.size()); ++list->index) {
    const std::shared_ptr<BaseEvent> event = list->events[list->index];
    if (needBroke) {
      std::erase(runningList, list);
      co_return;
    }
    if (!event) continue;
    if (skipMovie) {
      UIOperation* last = ClosesSkipping(*event);
      if (!last) continue;
      last->Delay = 0;
      UIService::Instance()->ClosePop(UIName::UIText);
      UIService::Instance()->ClosePop(UIName::UICustom);
      skipMovie = false;
    }
    if (IsPassedOver(*event)) continue;
    if (!event->Has(BaseEvent::Wait)) {
      GameFacade::Get()->Run(RunDelayEvt(event));
      continue;
    }
    runState = event->name + "->延迟等待" + std::to_string(event->Delay) + "秒";
    co_await WaitLogic(event->Delay);
    ExecuteEvent(event);
    runState = event->name + "->运行完等待";
    co_await WaitLogic(event->RunTime + MarginOf(*event));
    if (IsCover(*event, MotionMask::淡出)) MapMgr::MapIsValid = true;
  }
  Finish(list);
}

void EventMgr::Finish(const std::shared_ptr<RunNeed>& list) {
  if (QVConfig::runningMode == ERunningMode::测试演出) MapMgr::MapIsValid = true;
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HitMurmurCondition(EMurmurOpenType::任务1000触发后, {list->movieName});
  if (const auto action = std::exchange(list->action, nullptr)) action();
  std::erase(runningList, list);
  runState = "未运行";
  UIService::Instance()->AllowPlayerInput();
}

Routine EventMgr::RunDelayEvt(std::shared_ptr<BaseEvent> event) {
  PATCHABLE_ROUTINE(EventMgr::RunDelayEvt, event);
  co_await WaitLogic(event->Delay);
  ExecuteEvent(event);
}

// The day and night banner holds it; stopping and skipping cut it short.
Routine EventMgr::WaitLogic(float time) {
  PATCHABLE_ROUTINE(EventMgr::WaitLogic, time);
  for (float elapsed = 0; elapsed < time || UIService::IsWeatherOpen; elapsed += FrameTime()) {
    if (needBroke || skipMovie) co_return;
    co_await NextFrame{};
  }
}

// --- Entries

void EventMgr::ExecuteEvent(const std::shared_ptr<BaseEvent>& event) {
  PATCHABLE(EventMgr::ExecuteEvent, event);
  runState = event->name + "->运行中...";
  if (const auto* scene = dynamic_cast<SceneOperation*>(event.get()))
    SceneEvt(*scene);
  else if (auto* actor = dynamic_cast<CharacterOperation*>(event.get()))
    ActorEvt(*actor);
  else if (const auto camera = std::dynamic_pointer_cast<CameraOperation>(event))
    CameraEvt(camera);
  else
    NotBuilt("EventMgr::" + event->type().name);
}

void EventMgr::SceneEvt(const SceneOperation& event) {
  PATCHABLE(EventMgr::SceneEvt, event);
  MapMgr* map = GameFacade::GetMapMgr();
  if (event.eMapOperation == EMapOperation::创建场景)
    map->ChangeMap(event.map, event.isRestoredMap);
  else if (event.eMapOperation == EMapOperation::场景动画 && map->mapComponent)
    map->mapComponent->PlayAnimation(event.motion);
}

void EventMgr::CameraEvt(const std::shared_ptr<CameraOperation>& event) {
  PATCHABLE(EventMgr::CameraEvt, event);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  const Vec3 place = event->MovePosition.V3();
  const bool on = event->onOff == EOnOff::开启;
  switch (event->eCameraOperation) {
    case ECameraOperation::屏幕遮罩:
      return UIService::Instance()->ShowFade(event->fadeAction, event->hideLoading, event->alpha);
    case ECameraOperation::镜头特效:
      return on ? camera->OpenEffect(event) : camera->CloseEffect(event);
    case ECameraOperation::移动到位置:
      return camera->MoveByTarget(place, event->MoveTime);
    case ECameraOperation::匀速移动:
      return camera->MoveBySpeed(place, event->MoveTime);
    case ECameraOperation::移动一段距离:
      return camera->MoveByDistance(place, event->MoveTime);
    case ECameraOperation::跟随角色:
      return on ? camera->SetBind(event->characterId, nullptr) : camera->SetUnBind();
    case ECameraOperation::移动到角色:
      if (const RoleCharacter* role = GameFacade::GetMapMgr()->FoundRole(event->characterId))
        camera->MoveByTarget(Vec3(role->object().position().XY()), event->MoveTime);
  }
}

}  // namespace QV
