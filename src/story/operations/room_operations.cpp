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

void SceneOperation::ChangeMap() {
  PATCHABLE(SceneOperation::ChangeMap);
  if (MapMgr* maps = GameFacade::GetMapMgr()) maps->ChangeMap(map, isRestoredMap);
}

void SceneOperation::AnimateMap() {
  PATCHABLE(SceneOperation::AnimateMap);
  const MapMgr* maps = GameFacade::GetMapMgr();
  if (maps && maps->mapComponent) maps->mapComponent->PlayAnimation(motion);
}

void SceneOperation::ChangeWeather() { PATCHABLE(SceneOperation::ChangeWeather); }
void SceneOperation::RefreshWeather() { PATCHABLE(SceneOperation::RefreshWeather); }
void SceneOperation::ChangeRoleSkin() { PATCHABLE(SceneOperation::ChangeRoleSkin); }

// --- The camera

void CameraOperation::Fade() {
  PATCHABLE(CameraOperation::Fade);
  UIService::Instance()->ShowFade(fadeAction, hideLoading, alpha);
}

void CameraOperation::Effect() {
  PATCHABLE(CameraOperation::Effect);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (!camera) return;
  if (onOff == EOnOff::开启)
    camera->OpenEffect(std::static_pointer_cast<CameraOperation>(shared_from_this()));
  else
    camera->CloseEffect(cameraEffect);
}

void CameraOperation::MoveByTarget() {
  PATCHABLE(CameraOperation::MoveByTarget);
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->MoveByTarget(MovePosition.V3(), MoveTime);
}

void CameraOperation::MoveBySpeed() {
  PATCHABLE(CameraOperation::MoveBySpeed);
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->MoveBySpeed(MovePosition.V3(), MoveTime);
}

void CameraOperation::MoveByDistance() {
  PATCHABLE(CameraOperation::MoveByDistance);
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr())
    camera->MoveByDistance(MovePosition.V3(), MoveTime);
}

void CameraOperation::Bind() {
  PATCHABLE(CameraOperation::Bind);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (!camera) return;
  if (onOff == EOnOff::开启)
    camera->SetBind(characterId, nullptr);
  else
    camera->SetUnBind();
}

void CameraOperation::MoveToCharacter() {
  PATCHABLE(CameraOperation::MoveToCharacter);
  MapMgr* maps = GameFacade::GetMapMgr();
  const RoleCharacter* role = maps ? maps->FoundRole(characterId) : nullptr;
  if (role) GameFacade::GetCameraMgr()->MoveByTarget(Vec3(role->object().position().XY()), MoveTime);
}

// --- Sounds

void AudioOperation::PlayIn() {
  PATCHABLE(AudioOperation::PlayIn);
  AudioSystem& audio = *AudioSystem::Get();
  audio.PlayStoryBgm(audio.GetClipName(static_cast<std::uint32_t>(AudioId)));
  audio.PlayClipByVolumeOffset(static_cast<std::uint32_t>(AudioId), VolumeOffset, IsLoop, AudioType, 0);
}

void AudioOperation::PlayOut() {
  PATCHABLE(AudioOperation::PlayOut);
  AudioSystem& audio = *AudioSystem::Get();
  audio.StopBgm(audio.GetClipName(static_cast<std::uint32_t>(AudioId)));
}

void AudioOperation::PlayEffect() {
  PATCHABLE(AudioOperation::PlayEffect);
  AudioSystem::Get()->PlayClipByVolumeOffset(static_cast<std::uint32_t>(AudioId), VolumeOffset, IsLoop,
                                             AudioType, Duration);
}

void AudioOperation::MapEffect() {
  PATCHABLE(AudioOperation::MapEffect);
  if (MapMgr* maps = GameFacade::GetMapMgr()) isPlay ? maps->PauseMapEffect() : maps->PlayMapEffect();
}

}  // namespace QV
