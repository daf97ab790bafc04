// The player's missions: which are under way, what finishes them, and what follows.
//
//   GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::击杀某个怪物, {enemyId});
//
// Missions come in groups. In a main or branch group they follow one another, and the last one ends the group; in any
// other group all run from the beginning. Missions are checked when they begin, and whenever an event is reported.
#pragma once

#include <memory>
#include <vector>

#include "data/story/mission_data.h"
#include "engine/core/value.h"
#include "framework/names.h"

namespace QV {

struct MissionInfo;

class SceneProxy;
class TrackMgr;

class TrackMission : public Lent {
 public:
  using MissionPtr = std::shared_ptr<Mission>;
  using GroupPtr = std::shared_ptr<MissionGroupConfig>;

  explicit TrackMission(TrackMgr& trackMgr);

  std::vector<MissionPtr> missions;                              // under way, in the order they were taken
  MissionPtr nowMainMission, nowBranchMission;                   // shown on the game's screen; may be null
  std::vector<GroupPtr> finishedGroup;                           // main and branch groups
  Dictionary<int, MissionPtr> groupMissionDic;                   // latest mission of each unfinished group
  OrderedSet<std::uint32_t> dialogInMainSet, dialogInBranchSet;  // lines that finish one of these missions

  // --- From files and saves
  void Clear();
  void LoadMission(const MissionData& data);    // begins the first missions of new files
  void UpdateMission(const MissionData& data);  // continues a save, perhaps with newer files
  void SaveTo(MissionInfo& saved) const;

  // --- Taking and dropping
  void AddMission(const MissionPtr& mission, EMissionType missionType, bool updateGroup);
  void RemoveMission(const MissionPtr& mission, EMissionType missionType);  // counts as finished
  bool CheckNowTask(int id) const;                                          // true while it is under way
  bool ContainMission(const Mission& mission) const;                        // the same as CheckNowTask
  void AddNewMission(int groupId, const std::vector<int>& nextList);        // empty: the group is finished
  void FinishMissionGroup(const GroupPtr& group);

  // --- Reports an event. What the data holds depends on its kind; mission_conditions.cpp has the table.
  void CheckAllMissionTrigger(EMissionCondition conditionType, const Value::List& data = {});
  void CheckMissionTrigger(const MissionPtr& mission, EMissionCondition conditionType,
                           const Value::List& data);
  bool CheckMissionCondition(const MissionCondition& condition, const Value::List& data) const;
  void HandleMissionFinished(const MissionPtr& mission, const MissionFinish& finish);

 private:
  GroupPtr GroupOf(const Mission& mission) const;
  void ShowNewMission(const MissionPtr& mission, const MissionGroupConfig& group);
  void UpdateDialogOptionSet(const Mission& mission, EMissionType missionType, bool add);

  void Consume(const MissionConsume& cost) const;
  void Reward(const MissionFinish& finish) const;
  void Reset(const MissionReset& reset) const;

  SceneProxy* sceneProxy;
  TrackMgr* const trackMgr;
  int chainLength_ = 0;  // missions taken in a row within one call
};

}  // namespace QV
