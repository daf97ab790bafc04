// Open while a task of the story waits for a time. The player cannot control the hero meanwhile; developers see the
// time left.
#pragma once

#include "engine/ui/label.h"
#include "ui/screen/ui_base.h"

namespace QV {

struct Task;

class UITimer : public UIBase {
 public:
  Ref<Label> label, timer;  // the task's name, the time left
  RECORD(UITimer, label, timer)

  std::shared_ptr<Task> task;
  float waitTime = 0;     // seconds left
  bool stopFlag = false;  // closes with the next frame

  void Init(const Value::List& data) override;  // data: a JustWaitTime and the Task
  void OnUpdate() override;

  // Writes "12.5" as "12:30": the fraction becomes sixtieths. The text is a number of seconds.
  static std::string ChangeDecimalTimeToShowTime(const std::string& text);
  // "1hour2minute5second"; from an hour on only type 0 has the seconds.
  static std::string parseTimeSeconds(int seconds, int type);
};

}  // namespace QV
