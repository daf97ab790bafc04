// Runs the tasks of the story. A task waits for what the player does, for a while, or for nothing; once it may complete
// it plays its event scripts, and then the tasks that follow begin.
//
// A task is known, then queued, then running, then finished or given up. The save keeps ids only, and none of those that
// the game makes for a room.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "data/enums/number_ranges.h"
#include "data/save/save_data.h"
#include "data/story/flow_data.h"
#include "framework/names.h"

namespace QV {

struct TaskPreResult {
  bool result = false;
  EMurmurOpenType murmurType = {};  // what is said about a refusal
  RECORD(TaskPreResult, result, murmurType)
};

class TrackFlow : public Lent {
 public:
  using TaskPtr = std::shared_ptr<Task>;
  // Tasks of the game itself have higher numbers.
  static constexpr int tempTaskIdStart = StoryRanges::flowIdRang * (StoryRanges::flowGroupIdRang * 99 + 1);

  int newTaskId = tempTaskIdStart;          // the last one given to such a task
  Dictionary<int, TaskPtr> taskDic;         // all that can begin
  Dictionary<int, TaskPtr> taskMonitorDic;  // those running that have conditions
  std::vector<TaskPtr> tasks;               // running
  std::vector<int> taskNextList;            // begin with the next frame
  TaskPtr currentTask;                      // the last one that finished

  static TrackFlow* Get();  // null outside the game
  void LoadTaskDic(const FlowData& data);
  std::vector<TaskPtr> LoadFlow(const FlowData& data);  // those that begin by themselves
  void UpdateFlow(SaveData& saveData);                  // makes its running tasks fit the flows of today
  void Clear();
  // Those that run. Of a task whose scripts are still playing, those that follow.
  void SaveTo(SaveData& saveData) const;

  void CheckNextTask();                                   // every frame
  void CountDown(float seconds);                          // likewise: for those that wait for a time
  void StopTimers();                                      // whose tasks stay open
  std::optional<float> TimeLeft(const Task& task) const;  // seconds; null for one that waits for no time
  bool Accept(int tid);                                   // false: unknown
  bool Accept(const TaskPtr& task);
  bool IsContantTask(int tid) const;  // it runs
  bool CheckMonitorTask();            // completes those whose conditions hold by now; true when there was one
  void Finish(const TaskPtr& task);
  void NextTask(const Task& task);
  bool GiveUp(const TaskPtr& task);  // without its scripts; false when it did not run
  bool GiveUp(int tid);
  void RemoveTempTask();
  void RemoveLifeTask(EPlayerEvtLifeRange range);

  // --- One task
  void Preprocess(const TaskPtr& task);  // it begins: completes, or waits
  // showInfo: what speaks against it is also said, and outside fights played, when the player is at it.
  TaskPreResult CheckPre(const Task& task, bool showInfo);
  void Achieve(const TaskPtr& task, bool needCheckPre = true);  // what it waited for has happened
  void Addition(const TaskPtr& task);                           // its scripts have ended
  void UnRegister(const TaskPtr& task);  // nothing that the player does reaches it any more

 private:
  struct Wait {
    TaskPtr task;
    float seconds;  // left
  };
  std::vector<Wait> waits_;
  bool ShowTimer(const TaskPtr& task) const;
  void ExecuteTask(const TaskPtr& task);  // from now on it runs
  void AddMonitoTask(const TaskPtr& task);
  void RemoveMonitorTask(int tid);
  void HandleResourceTask(const TaskPtr& task);
  void HandleCommonTask(const TaskPtr& task);
};

}  // namespace QV
