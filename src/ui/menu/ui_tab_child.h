// One panel of a menu with several. It is a plain member of its screen, whose template names its widgets:
//
//   struct GuidePanel : UITabListChild { RECORD(GuidePanel) void Init(UIBase& parent) override; };
//   class UIJournal : public UITabWithChild { GuidePanel guide; RECORD(UIJournal, guide) … };
//   "UIJournal": {"guide": {"labelBut": "tabs/Guide", "panel": "guide"}}
#pragma once

#include <vector>

#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UITabChild : public Lent {
 public:
  virtual ~UITabChild() = default;

  Ref<Object> labelBut;  // button of the panel's tab
  Ref<Object> panel;     // hidden by its scale, so it stays active
  RECORD(UITabChild, labelBut, panel)

  UIBase* parentUI = nullptr;  // the screen; set by Init
  template <class T>
  T& Parent() const {
    return dynamic_cast<T&>(*parentUI);
  }

  virtual void Init(UIBase& parent);
  virtual void InitMobile();  // in touch mode
  virtual void OpenUI();
  virtual void CloseUI();
  virtual void RefreshUI(const Value::List& data);
  virtual void InitTip();  // the panel's own key hints, a child named "按键提示"

  // --- What the screen passes on, as in UIBase
  virtual void PickOn(Object* obj);
  virtual void EndPickOn(Object* obj);
  virtual void Trigger(Object* obj);
  virtual void OnFocus(Object* obj, bool isFocus, bool pickOn);
  virtual void OnHoverOver(Object* obj);
  virtual void OnHoverOut(Object* obj);
  virtual void OnClick(Object* obj);
  virtual void Backspacing();  // closes the screen
  virtual void OnScroll(float vr);
  virtual void OnXDown();
  virtual void OnYUp();
  virtual void OnYDown();
  virtual void OnYKeep();
};

// A panel with a scrolling list of named rows.
class UITabListChild : public UITabChild {
 public:
  Ref<ScrollView> scrollView;
  Ref<ScrollBar> scrollBar;
  Ref<Grid> tabGrid;
  Ref<Object> gridItem;  // the rows' pattern, with a label "name"
  RECORD(UITabListChild, scrollView, scrollBar, tabGrid, gridItem)

  std::vector<Ref<UIInteractive>> gridInteractives;

  void InitMobile() override;
  void OpenUI() override;
  void InitGridItem(const std::string& itemName, std::uint32_t id, int index);  // rows from 0
};

}  // namespace QV
