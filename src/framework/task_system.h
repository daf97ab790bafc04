// Small units of work that run once a frame until they are done.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "framework/names.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QVFw {

class LDTask {
 public:
  virtual ~LDTask() = default;

  virtual bool enable() { return _isEnable = true; }
  virtual void disable() { _isEnable = false; }
  // One frame of work. True asks for the next frame, false ends the task.
  virtual bool update(float /*interval*/) { return false; }
  virtual bool isEnable() const { return _isEnable; }      // added and not removed
  virtual bool isUpdating() const { return _isUpdating; }  // not ended

  bool doUpdate(float interval) {
    if (update(interval)) return true;
    return _isUpdating = false;
  }

 private:
  bool _isEnable = false;
  bool _isUpdating = true;
};

// Runs an action on the next frame, once.
class NextFrameTask : public LDTask {
 public:
  explicit NextFrameTask(std::function<void()> action) : _action(std::move(action)) {}
  bool update(float) override {
    if (_action) _action();
    return false;
  }

 private:
  std::function<void()> _action;
};

}  // namespace QVFw

namespace QV {

// Runs tasks. It is the first subsystem of a frame, so that tasks run before everything else. A task added by
// another thread, or while the tasks run, starts on the next frame. Tasks survive the return to the title.
class TaskSystem : public SingletonNewFirst<TaskSystem>, public IGameSubSystem {
 public:
  void addTask(std::shared_ptr<LDTask> task);  // from any thread
  void removeTask(const std::shared_ptr<LDTask>& task);
  void clearAll();

  void update(float time) override;

 private:
  using Tasks = std::vector<std::shared_ptr<LDTask>>;

  std::mutex _mutex;  // guards both lists, never held while a task runs
  Tasks _updateList;
  Tasks _disableList;  // tasks that were added and not removed; without ended ones that nobody else holds
};

}  // namespace QV
