/*
 * Checks how tasks are added, run once per update and dropped when they finish or throw. Each
 * update call stands for a frame. Tasks may be added from inside a running task or from another
 * thread, and the tests count runs to show that none is lost or repeated.
 */
#include "framework/task_system.h"

#include <thread>

using namespace QV;

struct Countdown : LDTask {
  int frames, runs = 0;
  explicit Countdown(int frames) : frames(frames) {}
  // Returns true while it wants another frame: with 4 frames the fourth run returns false and is
  // the last.
  bool update(float) override { return ++runs < frames; }
};

TEST(Tasks, RunUntilTheyAreDone) {
  TaskSystem tasks;
  const auto task = std::make_shared<Countdown>(4);
  tasks.addTask(task);
  EXPECT_TRUE(task->isEnable());
  for (int i = 0; i < 6; ++i) tasks.update(0.016f);
  EXPECT_EQ(task->runs, 4);
  EXPECT_FALSE(task->isUpdating());
  EXPECT_TRUE(task->isEnable());
  tasks.addTask(task);  // a finished task does not run again, but clearAll disables it
  tasks.update(0.016f);
  EXPECT_EQ(task->runs, 4);
  tasks.clearAll();
  EXPECT_FALSE(task->isEnable());
}

TEST(Tasks, AddedWhileTasksRunStartOnTheNextFrame) {
  TaskSystem tasks;
  int runs = 0;
  // The first update runs the outer task, which adds the inner one; that one has to wait for the
  // second update.
  tasks.addTask(std::make_shared<NextFrameTask>(
      [&] { tasks.addTask(std::make_shared<NextFrameTask>([&] { ++runs; })); }));
  tasks.update(0);
  EXPECT_EQ(runs, 0);
  tasks.update(0);
  tasks.update(0);
  EXPECT_EQ(runs, 1);
}

TEST(Tasks, EndWhenTheyFail) {
  TaskSystem tasks;
  int fails = 0, others = 0;
  tasks.addTask(std::make_shared<NextFrameTask>([&] { ++fails, throw std::runtime_error("broken"); }));
  tasks.addTask(std::make_shared<NextFrameTask>([&] { ++others; }));
  tasks.update(0);
  // A failed task left in the list would raise fails to 2 here.
  tasks.update(0);
  EXPECT_EQ(fails, 1);
  EXPECT_EQ(others, 1);
}

TEST(Tasks, ComeFromAnyThread) {
  TaskSystem tasks;
  int runs = 0;
  std::thread sender([&] {
    for (int i = 0; i < 1000; ++i) tasks.addTask(std::make_shared<NextFrameTask>([&] { ++runs; }));
  });
  for (int i = 0; i < 100; ++i) tasks.update(0);
  // Joining first ensures that the last update sees every task. The callbacks run in update on
  // this thread, so runs needs no lock.
  sender.join();
  tasks.update(0);
  EXPECT_EQ(runs, 1000);
}
