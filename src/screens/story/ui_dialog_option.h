// The answers of a dialogue. The table says to which line each belongs, when it is offered, which style values, items
// and money it needs, what it changes in them, and where it leads.
#pragma once

#include <vector>

#include "data/tables/texts.h"
#include "engine/core/object.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "framework/names.h"

namespace QV {

class UIDialog;

class UIDialogOption : public Component {
 public:
  Ref<UIDialog> uiDialog;
  Ref<Object> optionTemplate;        // "text" on "bg" with "normal" and "focus"
  Ref<Object> attributeIconTmplate;  // "icon", "item", "num", "link"
  Ref<Object> missionIconTmplate;    // "主线", "支线"
  Ref<ScrollView> view;              // scroll view of the answers
  RECORD(UIDialogOption, uiDialog, optionTemplate, attributeIconTmplate, missionIconTmplate, view)

  float floor = 0;  // how much higher than usual the view begins, because the line below is long

  void LoadOption(std::uint32_t dialogId);  // loads all answers to the line
  bool HasOptions() const;
  bool InitOption();  // shows those offered now; false when there are none
  void Reset();       // removes all answers

  // --- The focus. At first no answer has it; the first step begins where the focus was among the answers before.
  bool HasFocus() const;
  void NextOption();  // round and round; skips answers that cannot be chosen
  void LastOption();
  void FocusClosing();  // focuses the answer that ends the dialogue, if there is exactly one
  void OptionAction();  // chooses the focused answer

 private:
  using Row = DialogOptionTable;
  struct Shown {
    const Row* row;
    Ref<Object> entry;
    bool enabled, chosenBefore;
    std::vector<std::pair<Ref<Label>, Color>> texts{};  // texts, and their colours without focus
  };
  std::vector<const Row*> FilterOptionTable() const;  // those offered now
  bool CheckOptionTime(const Row& row) const;
  bool CheckOptionEnable(const Row& row) const;
  // "1,20": a style value, "7,40,2": items, "8,100": money. Any other condition holds.
  bool CheckOptionCondtionEnable(const std::string& condition) const;
  void CheckOptionBuff(const Row& row);  // applies what the answer changes
  void ListOptions();                    // those offered now; answers that end the dialogue stand last
  void CreateOption(Shown& option, int number);
  float AddIcons(const Row& row, Object& entry);
  void PlaceOptions();
  void MakeRoom(float height, float lowest, float highest);
  void SetCurrentOption(int index);
  void Light(Object* entry);  // shows the focus on that answer only; null: on none
  void MoveFocus(int step);
  void Reveal(const Object& entry);
  void ChooseOption(const Row& row);
  void GoOnWith(int dialogId);

  std::vector<const Row*> allOptionList;
  std::vector<Shown> optionList;
  std::uint32_t dialogId_ = 0;
  int currentOptionIndex = -1, defaultDloseOptionIndex = -1;
  Ref<Object> optionGo, currentOption;
};

}  // namespace QV
