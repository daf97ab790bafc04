// The elevator's stops, from the top, without the one where the player is. Stops that are not open yet are grey.
//
// A stop is a row of ElevatorTable; it names the elevator's door in that room. In each room, a task of the story waits
// for the elevator. It plays the departure, and the task that follows takes the player to the stop:
//
//   {"tid": 90010, "evt": {"map": "生活区", "characterId": 4101, "playerEvent": "按键点击"}, "next": [90001], "loop": true}
#pragma once

#include "engine/ui/widget.h"
#include "ui/screen/ui_base.h"

struct ElevatorTable;

namespace QV {

struct Task;

class UIElevator : public UIBase {
 public:
  Ref<Object> optionTemplate;  // pattern of a row: a cell with "normal", "focus" and a label "text"
  Ref<Object> optionParent;
  Ref<Widget> panel;  // background, as high as the rows
  RECORD(UIElevator, optionTemplate, optionParent, panel)

  std::shared_ptr<Task> doorTask;
  const ElevatorTable* currentLevel = nullptr;  // null in a room without a stop
  std::vector<const ElevatorTable*> tableList;  // by id

  void Init(const Value::List& data) override;  // data: the elevator's ObjectEvent
  void CreateOption(const std::string& text, std::uint32_t stop, bool enabled);
  void Trigger(Object* obj) override;
  void OnHoverOver(Object* obj) override;  // the focus follows the mouse
  void OnHoverOut(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

 private:
  void Ride(const ElevatorTable& to);
  float height_ = 0;
};

}  // namespace QV
