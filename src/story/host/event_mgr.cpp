#include "story/host/event_mgr.h"

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "fx/scene_camera_mgr.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "ui/screen/ui_service.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

// --- Lists

bool EventMgr::IsRun() const {
  PATCHABLE(EventMgr::IsRun);
  return !runningList.empty();
}

bool AnyEventRuns() {
  const EventMgr* events = GameFacade::GetEventMgr();
  return events && events->IsRun();
}

bool EventMgr::Play(const std::shared_ptr<RunNeed>& runNeed, bool allowRepeat, bool selectedOnly) {
  PATCHABLE(EventMgr::Play, runNeed, allowRepeat, selectedOnly);
  needBroke = skipMovie = false;
  playSelected = selectedOnly;
  if (IsRun() && !allowRepeat) return false;
  GameFacade::Get()->CallStartRoutine(runNeed);
  return true;
}

void EventMgr::PlayEvent(const std::shared_ptr<EventData>& movieData) {
  PATCHABLE(EventMgr::PlayEvent, maybe(movieData));
  if (!movieData) return;
  auto list = std::make_shared<RunNeed>();
  list->events = movieData->events;
  Play(list, true, false);
}

void EventMgr::PlayMovie(const std::string& movieName) {
  PATCHABLE(EventMgr::PlayMovie, movieName);
  PlayEvent(TrackMgr::ImportEvent(movieName));
}

void EventMgr::ForceStop() {
  PATCHABLE(EventMgr::ForceStop);
  runState = "正在强制退出...";
  AudioSystem::Get()->StopAllBgm();
  needBroke = true;
  runState = "未运行";
}

// --- Entries

void EventMgr::SceneEvt(const std::shared_ptr<SceneOperation>& evt) {
  PATCHABLE(EventMgr::SceneEvt, evt);
  MapMgr* map = GameFacade::GetMapMgr();
  if (evt->eMapOperation == EMapOperation::创建场景)
    map->ChangeMap(evt->map, evt->isRestoredMap);
  else if (evt->eMapOperation == EMapOperation::场景动画 && map->mapComponent)
    map->mapComponent->PlayAnimation(evt->motion);
}

void EventMgr::CameraEvt(const std::shared_ptr<CameraOperation>& evt) {
  PATCHABLE(EventMgr::CameraEvt, evt);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  const Vec3 place = evt->MovePosition.V3();
  const bool on = evt->onOff == EOnOff::开启;
  switch (evt->eCameraOperation) {
    case ECameraOperation::屏幕遮罩:
      return UIService::Instance()->ShowFade(evt->fadeAction, evt->hideLoading, evt->alpha);
    case ECameraOperation::镜头特效:
      return on ? camera->OpenEffect(evt) : camera->CloseEffect(evt->cameraEffect);
    case ECameraOperation::移动到位置:
      return camera->MoveByTarget(place, evt->MoveTime);
    case ECameraOperation::匀速移动:
      return camera->MoveBySpeed(place, evt->MoveTime);
    case ECameraOperation::移动一段距离:
      return camera->MoveByDistance(place, evt->MoveTime);
    case ECameraOperation::跟随角色:
      return on ? camera->SetBind(evt->characterId, nullptr) : camera->SetUnBind();
    case ECameraOperation::移动到角色:
      if (const RoleCharacter* role = GameFacade::GetMapMgr()->FoundRole(evt->characterId))
        camera->MoveByTarget(Vec3(role->object().position().XY()), evt->MoveTime);
  }
}

void EventMgr::AudioEvt(const std::shared_ptr<AudioOperation>& evt) {
  PATCHABLE(EventMgr::AudioEvt, evt);
  AudioSystem& audio = *AudioSystem::Get();
  const auto id = static_cast<std::uint32_t>(evt->AudioId);
  switch (evt->AudioType) {
    case EAudioType::背景音:  // the story's music in place of the room's
      if (evt->InOut == EAudioFade::淡入) {
        audio.PauseAllBgm();
        audio.PlayClipByVolumeOffset(id, evt->VolumeOffset, evt->IsLoop, evt->AudioType, 0);
      } else if (evt->InOut == EAudioFade::淡出) {
        audio.StopBgm(audio.GetClipName(id));
        audio.ResumeAllBgm();
      }
      return;
    case EAudioType::音效:
      audio.PlayClipByVolumeOffset(id, evt->VolumeOffset, evt->IsLoop, evt->AudioType, evt->Duration);
      return;
    case EAudioType::环境音:
      if (MapMgr* map = GameFacade::GetMapMgr()) evt->isPlay ? map->PauseMapEffect() : map->PlayMapEffect();
      return;
    default:
      return;
  }
}

}  // namespace QV
