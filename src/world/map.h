// A room: on the root of its template. It puts everybody and everything in place, waits until the player can see it, and
// then counts the time of day.
//
// The room's template needs four boundary objects (numbers 3001 to 3004), a TileGrid, and one door character for each of
// its doors in the map database.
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

  std::shared_ptr<MapConfig> mapConfig;  // never null after it was made
  std::function<void()> onLoaded;        // once, when the player sees the room
  bool isRestoredMap = false;            // the saved roles come instead of its people
  bool allowTimePeriodCount = true;
  OrderedSet<int> npcSet;  // who is here by his timetable

  void AddOnLoadedAction(std::function<void()> action);
  void PlayAnimation(EMapMotion motion);
  void EnableAnimation(bool enable);
  void HandleResource(int characterId);  // the player used it
  void Leave();                          // counts the visit, once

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
  std::shared_ptr<NormalTask> DoorTask(const MapDoor& door) const;  // waits until the player uses the door
  std::vector<TaskCondition> Conditions(const MapDoor& door) const;
  Routine Load();  // once the player can see it
  void Settle();
  void ShowName();

  SceneProxy* sceneProxy = nullptr;
  Ref<Animator> animator;
  double createTime = 0;  // real time
  bool left = false;
};

}  // namespace QV
