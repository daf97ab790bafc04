// Story flows, "Data/Tasks/flow….gtsk". A flow is a graph of tasks: each waits for something, then plays event scripts
// and opens the tasks that follow. Lookups return null when there is none.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record.h"

namespace QV {

// --- What a task waits for

// An action of the player on a character. Equal when map, character and action are.
struct PlayerEvent : ClonableObject {
  EGameMap map = {};  // None: on any map
  ECharacterType characterType = {};
  int characterId = 0;
  EPlayerEvent playerEvent = {};
  EPlayerEvtLifeRange lifeRange = {};
  EInteractiveIconType iconType = {};
  ECharacterExpress characterExpress = {};  // the editor's
  bool forceComplate = false;               // completes without the event once its conditions hold
  RECORD(PlayerEvent, map, characterType, characterId, playerEvent, lifeRange, iconType, characterExpress,
         forceComplate)

  PlayerEvent() = default;
  PlayerEvent(EGameMap map, int characterId, EPlayerEvent playerEvent);
  bool operator==(const PlayerEvent& other) const;
};

struct JustWaitTime : engine::Record {
  float delaytime = 0;  // seconds; 0: no waiting
  WaitTimeType waitTimeType = {};
  RECORD(JustWaitTime, delaytime, waitTimeType)
};

// Requires that another task has completed, or has not.
struct PreTaskNeed : engine::Record {
  int taskID = -1;
  bool stateNeed = false;
  RECORD(PreTaskNeed, taskID, stateNeed)
};

// eCountOperation decides which members are used.
struct TaskCondition : engine::Record {
  EFlowCondition eCountOperation = {};
  bool needed = true;  // the required result
  int haoGanDu = 0;
  int missionId = 0;
  int itemId = 0;
  ENpcId npcId = {};
  EOperator eOperator = {};
  int missionGroupId = 0;
  EMiniGameType miniGameType = {};
  ETimePeriod timePeriod = {};
  EGameMap mapId = {};
  EMurmurOpenType murmurType = {};  // said when the condition fails
  std::string taskMovie;            // played when the condition fails
  int doorIndex = 0;
  int selectedMissionGroupId = 0;
  RECORD(TaskCondition, eCountOperation, needed, haoGanDu, missionId, itemId, npcId, eOperator,
         missionGroupId, miniGameType, timePeriod, mapId, murmurType, taskMovie, doorIndex,
         selectedMissionGroupId)
};

// --- The event scripts that a task plays

struct SpecMov : engine::Record {  // names an action of the game, or a script that it adapts
  std::string movName;
  RECORD(SpecMov, movName)
};
struct FixedMovie : engine::Record {
  std::string eventName;  // "无": none
  bool saveFlag = false;
  RECORD(FixedMovie, eventName, saveFlag)
};
struct CondMov : engine::Record {
  std::string movName;
  ETimePeriod timePeriod = {};
  RECORD(CondMov, movName, timePeriod)
};
struct RandomMov : engine::Record {
  std::string movName;
  int randomWeight = 1;
  RECORD(RandomMov, movName, randomWeight)
};

// --- Tasks and flows

// Two tasks are equal when their ids are.
struct Task : ClonableObject {
  int flowId = 0;  // 0: made by the game itself
  int tid = 0;
  int weight = 0;  // the highest wins among tasks that wait for the same event
  std::string tname = "新流程";
  std::vector<PreTaskNeed> pre;
  std::vector<TaskCondition> conditionList;
  bool IsExecuted = false;
  std::shared_ptr<PlayerEvent> evt;        // waits for this event
  std::shared_ptr<JustWaitTime> waittime;  // or for this time
  std::vector<SpecMov> SpeMovs;
  std::shared_ptr<FixedMovie> fixedMov;
  std::vector<CondMov> condMovs;
  std::vector<RandomMov> randomMovs;
  std::vector<int> next;  // tasks that follow
  std::vector<int> givs;  // tasks given up
  bool loop = false;
  int children = 0;
  bool IsHide = true;
  ETaskType flowType = {};
  RECORD(Task, flowId, tid, weight, tname, pre, conditionList, IsExecuted, evt, waittime, SpeMovs, fixedMov,
         condMovs, randomMovs, next, givs, loop, children, AS(IsHide, "<IsHide>k__BackingField"),
         AS(flowType, "<flowType>k__BackingField"))

  virtual bool Equals(const Task& other) const;
  virtual std::int32_t GetHashCode() const;
  // Orders larger ids first.
  virtual int CompareTo(const Task& other) const;
};

struct NormalTask : Task {
  RECORD(NormalTask)
};

struct TaskConfig : ClonableObject {
  int selectedIndex = -1;
  std::vector<std::shared_ptr<Task>> tasks;
  int flowId = 0;
  RECORD(TaskConfig, selectedIndex, tasks, flowId)

  TaskConfig() = default;  // for reading files
  explicit TaskConfig(int flowId);
  std::shared_ptr<Task> GetTask(int taskId) const;
  int GetNewId() const;
  void ResetId(int flowId);  // renumbers the tasks for that flow
  std::vector<std::string> GetNameArr() const;
};

struct FlowConfig : ClonableObject {
  int id = 0;
  std::string name = "新流程";
  int startTaskId = 0;
  ETaskType taskType = {};
  int characterId = 0;  // whom the player talks to in a dialogue flow
  ECharacterType characterType = {};
  RECORD(FlowConfig, id, name, startTaskId, taskType, characterId, characterType)

  FlowConfig() = default;  // for reading files
  explicit FlowConfig(int id);
};

struct FlowData : engine::Record {
  std::vector<std::shared_ptr<FlowConfig>> flow;
  engine::Dictionary<int, std::shared_ptr<TaskConfig>> task;  // by flow
  int nowTabId = 0;
  RECORD(FlowData, flow, task, nowTabId)

  std::shared_ptr<FlowConfig> GetFlow(int id) const;
  std::shared_ptr<TaskConfig> GetTaskConfig(int flowId) const;
  void Concat(const FlowData& otherData);  // appends the other's flows; both share them

  // --- For editors
  int GetNewId(int chapter) const;
  int CreateFlow(int chapter);
  void CopyFlow(int flowId, int chapter);
  std::string GetFlowName(int id) const;
  int GetFlowIndex(int id) const;
  std::vector<std::string> GetFlowNameArr() const;  // "【流程】序幕"
  std::vector<std::string> GetFlowFilterNameArr(ETaskType taskType) const;
  std::vector<std::shared_ptr<FlowConfig>> GetFlowFilterItemArr(ETaskType taskType) const;
};

}  // namespace QV

template <>
struct std::hash<QV::PlayerEvent> {
  std::size_t operator()(const QV::PlayerEvent& event) const;
};
