// What event scripts do with rooms, the camera and sounds.
#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "data/enums/story.h"
#include "engine/core/world.h"
#include "fx/scene_camera_mgr.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

// --- Rooms

void SceneOperation::ChangeMap() { GameFacade::GetMapMgr()->ChangeMap(map, isRestoredMap); }

// Leaves the event without effect while no room is loaded, since mapComponent can be empty.
void SceneOperation::AnimateMap() {
  if (Map* room = GameFacade::GetMapMgr()->mapComponent.get()) room->PlayAnimation(motion);
}

void SceneOperation::ChangeWeather() {}
void SceneOperation::RefreshWeather() {}
void SceneOperation::ChangeRoleSkin() {}

// --- The camera

void CameraOperation::Fade() { UIService::Instance()->ShowFade(fadeAction, hideLoading, alpha); }

void CameraOperation::Effect() {
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  // Opening hands over the whole event, so the event must already be owned by a shared_ptr or
  // shared_from_this fails. Closing needs only the effect. Every value other than 开启 closes.
  if (onOff == EOnOff::开启)
    camera->OpenEffect(std::static_pointer_cast<CameraOperation>(shared_from_this()));
  else
    camera->CloseEffect(cameraEffect);
}

void CameraOperation::MoveByTarget() {
  GameFacade::GetCameraMgr()->MoveByTarget(MovePosition.V3(), MoveTime);
}

void CameraOperation::MoveBySpeed() { GameFacade::GetCameraMgr()->MoveBySpeed(MovePosition.V3(), MoveTime); }

void CameraOperation::MoveByDistance() {
  GameFacade::GetCameraMgr()->MoveByDistance(MovePosition.V3(), MoveTime);
}

void CameraOperation::Bind() {
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  // As with effects, every value other than 开启 takes the second branch and releases the camera.
  if (onOff == EOnOff::开启)
    camera->SetBind(characterId, nullptr);
  else
    camera->SetUnBind();
}

void CameraOperation::MoveToCharacter() {
  // An id that is not in the room leaves the camera where it is. Only x and y of the character are
  // passed on.
  const RoleCharacter* role = GameFacade::GetMapMgr()->FoundRole(characterId);
  if (role) GameFacade::GetCameraMgr()->MoveByTarget(Vec3(role->object().position().XY()), MoveTime);
}

// --- Sounds

void AudioOperation::PlayIn() {
  AudioSystem& audio = *AudioSystem::Get();
  // The others are paused before the new clip starts, so that PauseAllBgm can't catch the new one
  // too.
  audio.PauseAllBgm();
  audio.PlayClipByVolumeOffset(static_cast<std::uint32_t>(AudioId), VolumeOffset, IsLoop, AudioType, 0);
}

void AudioOperation::PlayOut() {
  AudioSystem& audio = *AudioSystem::Get();
  // StopBgm wants a clip name, so the id is looked up first. The clip ends before the paused music
  // comes back; the other way round both would sound together for a moment.
  audio.StopBgm(audio.GetClipName(static_cast<std::uint32_t>(AudioId)));
  audio.ResumeAllBgm();
}

void AudioOperation::PlayEffect() {
  AudioSystem::Get()->PlayClipByVolumeOffset(static_cast<std::uint32_t>(AudioId), VolumeOffset, IsLoop,
                                             AudioType, Duration);
}

void AudioOperation::MapEffect() {
  MapMgr* maps = GameFacade::GetMapMgr();
  isPlay ? maps->PauseMapEffect() : maps->PlayMapEffect();
}

}  // namespace QV
