// Runs the tasks of the story. A task waits for an action of the player, for some time, or for nothing. Once it may
// complete, it plays its event scripts; then the tasks that follow begin.
//
// A task is known, then queued, then running, then finished or given up. The save keeps only ids, and leaves out
// temporary tasks, which the game makes for a room.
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
  EMurmurOpenType murmurType = {};  // explains a refusal
  RECORD(TaskPreResult, result, murmurType)
};

class TrackFlow : public Lent {
 public:
  using TaskPtr = std::shared_ptr<Task>;
  // Temporary tasks have higher ids.
  static constexpr int tempTaskIdStart = StoryRanges::flowIdRang * (StoryRanges::flowGroupIdRang * 99 + 1);
  static constexpr bool IsTemporary(int tid) { return tid > tempTaskIdStart; }

  int newTaskId = tempTaskIdStart;          // last id given to a temporary task
  Dictionary<int, TaskPtr> taskDic;         // all known tasks
  Dictionary<int, TaskPtr> taskMonitorDic;  // running tasks with conditions
  std::vector<TaskPtr> tasks;               // running
  std::vector<int> taskNextList;            // ids of tasks that begin with the next frame
  TaskPtr currentTask;                      // last task that finished

  static TrackFlow* Get();  // null outside the game
  void LoadTaskDic(const FlowData& data);
  std::vector<TaskPtr> LoadFlow(const FlowData& data);  // returns the tasks that begin by themselves
  void UpdateFlow(SaveData& saveData);                  // drops deleted tasks from the save, adds new ones
  void Clear();
  // Saves the running tasks. Instead of a task whose scripts are still playing, the tasks that follow it.
  void SaveTo(SaveData& saveData) const;

  void CheckNextTask();                                   // every frame
  void CountDown(float seconds);                          // every frame, for tasks that wait for a time
  void StopTimers();                                      // the tasks stay running
  std::optional<float> TimeLeft(const Task& task) const;  // seconds; null for a task without a timer
  bool Accept(int tid);                                   // false for an unknown id
  bool Accept(const TaskPtr& task);
  bool IsContantTask(int tid) const;  // true while it runs
  bool CheckMonitorTask();            // completes tasks whose conditions hold now; true when there was one
  void Finish(const TaskPtr& task);
  void NextTask(const Task& task);
  bool GiveUp(const TaskPtr& task);  // ends it without its scripts; false when it was not running
  bool GiveUp(int tid);
  void RemoveTempTask();
  void RemoveLifeTask(EPlayerEvtLifeRange range);

  // --- One task
  void Preprocess(const TaskPtr& task);  // begins the task: it completes, or waits
  // showInfo: while the player uses something, a refusal is also murmured, and its script played.
  TaskPreResult CheckPre(const Task& task, bool showInfo);
  void Achieve(const TaskPtr& task, bool needCheckPre = true);  // what the task waited for has happened
  void Addition(const TaskPtr& task);                           // called when the task's scripts have ended
  void UnRegister(const TaskPtr& task);                         // stops waiting for the player's actions

 private:
  struct Wait {
    TaskPtr task;
    float seconds;  // seconds left
  };
  std::vector<Wait> waits_;
  bool ShowTimer(const TaskPtr& task) const;
  void ExecuteTask(const TaskPtr& task);  // the task runs from now on
  void AddMonitoTask(const TaskPtr& task);
  void RemoveMonitorTask(int tid);
  void HandleResourceTask(const TaskPtr& task);
  void HandleCommonTask(const TaskPtr& task);
};

}  // namespace QV
