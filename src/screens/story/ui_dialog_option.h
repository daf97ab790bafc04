// The answers of a dialogue. The table says for which line each is, when it is offered, what it asks of the hero's ways,
// items and money, what it changes in them, and where it leads.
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
  Ref<ScrollView> view;              // in whose window they stand
  RECORD(UIDialogOption, uiDialog, optionTemplate, attributeIconTmplate, missionIconTmplate, view)

  float floor = 0;  // how much higher than usual their window begins, since the line below is long

  void LoadOption(std::uint32_t dialogId);  // all that belong to the line
  bool HasOptions() const;
  bool InitOption();  // shows those that are for now; false when there are none
  void Reset();       // none any more

  // --- The focus. At first no answer has it; it begins beside the place where it was among the answers before.
  bool HasFocus() const;
  void NextOption();  // round and round, past those that cannot be chosen
  void LastOption();
  void FocusClosing();  // the one that ends the dialogue, if there is just one
  void OptionAction();  // chooses

 private:
  using Row = DialogOptionTable;
  struct Shown {
    const Row* row;
    Ref<Object> entry;
    bool enabled, chosenBefore;
    std::vector<std::pair<Ref<Label>, Color>> texts{};  // with their colours while it has no focus
  };
  std::vector<const Row*> FilterOptionTable() const;  // what is offered now
  bool CheckOptionTime(const Row& row) const;
  bool CheckOptionEnable(const Row& row) const;
  // "1,20" a way, "7,40,2" items, "8,100" money; whatever else it is, it holds.
  bool CheckOptionCondtionEnable(const std::string& condition) const;
  void CheckOptionBuff(const Row& row);  // what choosing it changes
  void CreateOption(Shown& option, int number);
  float AddIcons(const Row& row, Object& entry);
  void MakeRoom(float height, float highest);
  void SetCurrentOption(int index);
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
