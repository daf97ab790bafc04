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

#define GETTER(Name, Mgr)                 \
  Mgr* GameFacade::Name() {               \
    PATCHABLE_STATIC(GameFacade::Name);   \
    return instance ? the<Mgr> : nullptr; \
  }
GETTER(GetMapMgr, MapMgr)
GETTER(GetCameraMgr, SceneCameraMgr)
GETTER(GetEventMgr, EventMgr)
GETTER(GetDialogueMgr, DialogueMgr)
GETTER(GetTrackMgr, TrackMgr)
GETTER(GetExpressMgr, ExpressMgr)
GETTER(GetBagMgr, BagMgr)
GETTER(GetWeaponMgr, WeaponMgr)
GETTER(GetOrnamentMgr, OrnamentMgr)
#undef GETTER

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
