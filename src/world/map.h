// The component on a room's root. It creates the room's characters and objects, waits until the room is visible, and
// then counts the time of day.
//
// The room's template needs four boundary objects (ids 3001 to 3004), a TileGrid, and one DoorCharacter for each of
// the room's doors in the map database.
#pragma once

#include <functional>
#include <memory>

#include "data/story/flow_data.h"
#include "data/world/map_data.h"
#include "engine/animation/animator.h"
#include "framework/names.h"

namespace QV {

class SceneProxy;

class Map : public Component {
 public:
  RECORD(Map)

  std::shared_ptr<MapConfig> mapConfig;  // never null after OnCreate()
  std::function<void()> onLoaded;        // called once, when the room becomes visible
  bool isRestoredMap = false;            // a saved room: its characters come from the save
  bool allowTimePeriodCount = true;
  OrderedSet<int> npcSet;  // characters who are here by their timetable

  void AddOnLoadedAction(std::function<void()> action);
  void PlayAnimation(EMapMotion motion);
  void EnableAnimation(bool enable);
  void HandleResource(int characterId);  // called when the player uses a resource
  void Leave();                          // counts the visit; a second call does nothing

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void SetMapPos();
  void InitResource();
  void InitDoor();
  void InitNpc();
  void StartDungeon();
  void StartTown();
  void InitEnemy();
  // A task that waits until the player uses the door.
  std::shared_ptr<NormalTask> MakeDoorTask(const MapDoor& door, const std::string& name) const;
  std::vector<TaskCondition> Conditions(const MapDoor& door) const;
  Routine Load();  // calls Settle() once the room is visible
  void Settle();
  void ShowName();

  SceneProxy* sceneProxy = nullptr;
  Ref<Animator> animator;
  double createTime = 0;  // in real time
  bool hasLeft = false;
};

}  // namespace QV
