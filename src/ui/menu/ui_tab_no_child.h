// A menu whose tabs change what the screen itself shows, with a chooser for numbers: how many to use, sell or
// make. A subclass overrides SwitchTab to fill its lists:
//
//   bool SwitchTab(int index) override { return UITabNoChild::SwitchTab(index) && ShowItems(index); }
#pragma once

#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "ui/menu/ui_frame.h"

namespace QV {

class UITabNoChild : public UIFrame {
 public:
  std::vector<Ref<Object>> tabArr;  // the buttons
  Ref<Object> numParent;            // the chooser's place
  std::string numTitleStr;
  bool hasChoosNum = true;
  int initTabIndex = 0, maxTabIndex = 0;  // tabs beyond the last open one are grey
  bool tabSwitchable = true;
  RECORD(UITabNoChild, tabArr, numParent, numTitleStr, hasChoosNum, initTabIndex, maxTabIndex, tabSwitchable)

  int nowTabIndex = -1;
  int chooseNum = 1;
  int maxMakingNum = 0;  // the largest that can be chosen

  void Init(const Value::List& data) override;
  bool SwitchTab(int tabIndex) override;  // false for the current tab, and for one that is not open
  virtual int GetTabIndex(Object* obj);   // of a tab's button; else -1
  virtual void EnableNumber(int most);    // 0: there is nothing to choose
  void ChangeNumber(int offset);
  void UpdateNumber();
  bool CheckTabOpen(int tabIndex);
  void SetTabFocus(int tabIndex, bool isFocus);

  void OnUpdate() override;
  void HandleKeys() override;
  void OnClick(Object* go) override;
  void OnPress(Object* obj) override;
  void OnRelease(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

 private:
  void InitNumber();
  int Offset(const Object* obj) const;   // -1 and 1 for the chooser's buttons
  void Repeat(int offset, float after);  // changes the number, that many seconds after the last change

  Ref<Slider> numSlider;
  Ref<Object> minusBtn, plusBtn;
  Ref<Label> numLabel, numTitle;
  double crossTime = 0;
  int touchOffset = 0;  // offset of the button that a finger holds
};

}  // namespace QV
