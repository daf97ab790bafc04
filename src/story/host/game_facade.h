// Hosts the managers of the game's scene: the map, the camera, event scripts and so on, and calls each of them every
// frame, in the order below. Outside the game's scene the getters return null.
//
// It also runs the routines of event scripts; EventMgr starts them and keeps their state.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/run.h"
#include "framework/names.h"

namespace engine {
class Material;
class Texture;
}  // namespace engine

namespace QV {

class BagMgr;
class DialogueMgr;
class EventMgr;
class ExpressMgr;
class MapMgr;
class SceneCameraMgr;
class SceneProxy;
class OrnamentMgr;
class TrackMgr;
class WeaponMgr;
struct BaseEvent;
struct EventNeed;
struct RunNeed;

class SubMgr : public Lent {
 public:
  virtual ~SubMgr() = default;
  virtual void OnAwake();  // called once all managers exist
  virtual void OnStart();
  virtual void OnUpdate();
  virtual void OnLateUpdate();
  virtual void OnFixedUpdate();
  virtual void OnDestroy();

 protected:
  SceneProxy* sceneProxy = nullptr;
};

class GameFacade : public Component {
 public:
  std::vector<std::shared_ptr<Texture>> cursors;  // by the mouse's state
  // How models look: 0 at night in town, 1 among redwoods, 3 in passages; 2 is for large pictures at night.
  std::vector<std::shared_ptr<Material>> materials;
  RECORD(GameFacade, cursors, materials)

  static GameFacade* Get();
  static MapMgr* GetMapMgr();
  static SceneCameraMgr* GetCameraMgr();
  static EventMgr* GetEventMgr();
  static DialogueMgr* GetDialogueMgr();
  static TrackMgr* GetTrackMgr();
  static ExpressMgr* GetExpressMgr();
  static BagMgr* GetBagMgr();
  static WeaponMgr* GetWeaponMgr();
  static OrnamentMgr* GetOrnamentMgr();

  // --- Event scripts
  void CallStartRoutine(const std::shared_ptr<RunNeed>& rn);
  Routine BeginEvents(std::shared_ptr<RunNeed> rn);
  Routine RunDelayEvt(std::shared_ptr<EventNeed> eventNeed);  // a non-blocking entry
  // Waits that many seconds, and until the day and night banner has closed. Stopping and skipping end the wait.
  Routine WaitLogic(float time);
  Routine ExecuteFinished(std::shared_ptr<RunNeed> rn);
  void ExecuteEvent(const std::shared_ptr<BaseEvent>& evt);

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnFixedUpdate() override;
  void OnDestroy() override;

 private:
  void Init();
  void Finish(const std::shared_ptr<RunNeed>& rn);
  template <class Mgr>
  void Add();
  static inline Ref<GameFacade> instance;
  std::vector<std::unique_ptr<SubMgr>> allMgr;
};

}  // namespace QV
