/*
 * Keeps added tasks in two lists, one to run and one to disable later, and runs a copy of the
 * first each frame. Task code is called outside the lock, so a task may add or remove tasks
 * without a deadlock. A task removed by another one during a round can still run in that round.
 */
#include "framework/task_system.h"

#include <algorithm>

namespace QV {
namespace {

template <class Tasks>
void RemoveFirst(Tasks& tasks, const std::shared_ptr<LDTask>& task) {
  const auto found = std::find(tasks.begin(), tasks.end(), task);
  if (found != tasks.end()) tasks.erase(found);
}

// A task that throws has ended, so that it cannot fail again in every frame.
bool Run(LDTask& task, float time) {
  try {
    return task.doUpdate(time);
  } catch (...) {
    LogException("Task");
    return false;
  }
}

}  // namespace

void TaskSystem::addTask(std::shared_ptr<LDTask> task) {
  task->enable();
  const std::lock_guard lock(_mutex);
  if (task->isUpdating()) _updateList.push_back(task);
  _disableList.push_back(std::move(task));
}

void TaskSystem::removeTask(const std::shared_ptr<LDTask>& task) {
  task->disable();
  const std::lock_guard lock(_mutex);
  RemoveFirst(_updateList, task);
  RemoveFirst(_disableList, task);
}

void TaskSystem::clearAll() {
  Tasks all;
  {
    const std::lock_guard lock(_mutex);
    all.swap(_disableList);
    _updateList.clear();
  }
  for (const auto& task : all) task->disable();
}

void TaskSystem::update(float time) {
  Tasks now, ended;
  {
    const std::lock_guard lock(_mutex);
    now = _updateList;
  }
  for (const auto& task : now)
    if (!Run(*task, time)) ended.push_back(task);
  // Drops the copies first, because the use count below must not include them.
  now.clear();

  const std::lock_guard lock(_mutex);
  for (const auto& task : ended) {
    RemoveFirst(_updateList, task);
    // If somebody else still holds the task, it stays listed, so that clearAll can disable it.
    const bool forgotten = task.use_count() == 2;  // held only by `ended` and _disableList
    if (forgotten) RemoveFirst(_disableList, task);
  }
}

}  // namespace QV
