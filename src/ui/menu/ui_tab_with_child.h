// A menu that shows one of several panels, chosen by tabs. A subclass puts its panels into uiChilds in its Init,
// and begins with the first:
//
//   UIFrame::Init(data);
//   AddPanels({&missions, &guide});
#pragma once

#include <vector>

#include "ui/menu/ui_frame.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

class UITabWithChild : public UIFrame {
 public:
  RECORD(UITabWithChild)

  int nowPanelIndex = -1;
  int maxTabIndex = 0;  // for subclasses
  Dictionary<int, UITabChild*> uiChilds;

  // Adds the panels as 0, 1, … and listens for clicks on their tabs; opens the first.
  void AddPanels(const std::vector<UITabChild*>& panels);

  bool SwitchTab(int index) override;    // false for the open one
  virtual int GetTabIndex(Object* obj);  // of a tab's button; else -1
  void SetTabFocus(int tabIndex, bool isFocus);

  // --- Passed to the open panel
  void Backspacing();
  void OnScroll(float vr);
  void OnXDown();
  void OnYUp();
  void OnYDown();
  void OnYKeep();

  void HandleKeys() override;
  void Back() override;
  void Trigger(Object* obj) override;
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;
  void OnHoverOver(Object* obj) override;
  void OnHoverOut(Object* obj) override;
  void OnClick(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

 protected:
  UITabChild* ChildAt(int index);  // null when there is none
};

}  // namespace QV
