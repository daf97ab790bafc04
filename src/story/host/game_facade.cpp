#include "story/host/game_facade.h"

#include "engine/core/log.h"
#include "engine/script/environment.h"
#include "fx/scene_camera_mgr.h"
#include "player/bag/bag_mgr.h"
#include "player/bag/ornament_mgr.h"
#include "player/weapon_mgr.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

// Outside the game's scene, scripts cannot use entries of event scripts: there is no room to act in.
static const ScriptVeto withoutRoom([](const Value& object) {
  return object.Holds<BaseEvent&>() && !GameFacade::Get();
});

void SubMgr::OnAwake() { sceneProxy = SceneProxy::Get(); }

void SubMgr::OnStart() {}
void SubMgr::OnUpdate() {}
void SubMgr::OnLateUpdate() {}
void SubMgr::OnFixedUpdate() {}
void SubMgr::OnDestroy() {}

// The scene's manager of that class; null outside the game's scene.
template <class Mgr>
static Mgr* the = nullptr;

template <class Mgr>
void GameFacade::Add() {
  allMgr.push_back(std::make_unique<Mgr>());
  the<Mgr> = static_cast<Mgr*>(allMgr.back().get());
}

GameFacade* GameFacade::Get() { return instance.get(); }

MapMgr* GameFacade::GetMapMgr() { return instance ? the<MapMgr> : nullptr; }
SceneCameraMgr* GameFacade::GetCameraMgr() { return instance ? the<SceneCameraMgr> : nullptr; }
EventMgr* GameFacade::GetEventMgr() { return instance ? the<EventMgr> : nullptr; }
DialogueMgr* GameFacade::GetDialogueMgr() { return instance ? the<DialogueMgr> : nullptr; }
TrackMgr* GameFacade::GetTrackMgr() { return instance ? the<TrackMgr> : nullptr; }
ExpressMgr* GameFacade::GetExpressMgr() { return instance ? the<ExpressMgr> : nullptr; }
BagMgr* GameFacade::GetBagMgr() { return instance ? the<BagMgr> : nullptr; }
WeaponMgr* GameFacade::GetWeaponMgr() { return instance ? the<WeaponMgr> : nullptr; }
OrnamentMgr* GameFacade::GetOrnamentMgr() { return instance ? the<OrnamentMgr> : nullptr; }

// --- The frame, handed on

void GameFacade::Init() {
  if (instance) return;  // one per scene
  Log("初始化GameFacade");
  Add<MapMgr>();
  Add<SceneCameraMgr>();
  Add<EventMgr>();
  Add<DialogueMgr>();
  Add<TrackMgr>();
  Add<BagMgr>();
  Add<WeaponMgr>();
  Add<OrnamentMgr>();
  Add<ExpressMgr>();
  instance = this;
}

void GameFacade::OnCreate() {
  Init();
  for (const auto& mgr : allMgr) mgr->OnAwake();
}

void GameFacade::OnStart() {
  for (const auto& mgr : allMgr) mgr->OnStart();
}

void GameFacade::OnUpdate() {
  for (const auto& mgr : allMgr) mgr->OnUpdate();
}

void GameFacade::OnLateUpdate() {
  for (const auto& mgr : allMgr) mgr->OnLateUpdate();
}

void GameFacade::OnFixedUpdate() {
  for (const auto& mgr : allMgr) mgr->OnFixedUpdate();
}

void GameFacade::OnDestroy() {
  for (const auto& mgr : allMgr) mgr->OnDestroy();
}

}  // namespace QV
