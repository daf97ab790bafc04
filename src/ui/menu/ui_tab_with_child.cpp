#include "ui/menu/ui_tab_with_child.h"

#include "data/config/qv_config.h"
#include "data/lookup.h"

namespace QV {

void UITabWithChild::AddPanels(const std::vector<UITabChild*>& panels) {
  int index = 0;
  for (UITabChild* panel : panels) {
    uiChilds[index++] = panel;
    panel->Init(*this);
    RegisterMouseEvent(panel->labelBut.get());
  }
  SwitchTab(0);
}

UITabChild* UITabWithChild::ChildAt(int index) { return data::Lookup(uiChilds, index); }

bool UITabWithChild::SwitchTab(int index) {
  UITabChild* next = ChildAt(index);
  if (index == nowPanelIndex || !next) return false;
  UIFrame::SwitchTab(index);
  InteractiveUIInit({}, false);
  if (UITabChild* old = ChildAt(nowPanelIndex)) old->CloseUI();
  SetTabFocus(nowPanelIndex, false);
  SetTabFocus(index, true);
  nowPanelIndex = index;
  tabOpening = true;
  next->OpenUI();
  if (interactives.empty()) InitCells(!QVConfig::IsTouchMode(), next->panel.get());
  tabOpening = false;
  return true;
}

int UITabWithChild::GetTabIndex(Object* obj) {
  for (const auto& [index, panel] : uiChilds)
    if (obj && panel->labelBut.get() == obj) return index;
  return -1;
}

void UITabWithChild::SetTabFocus(int tabIndex, bool isFocus) {
  if (UITabChild* panel = ChildAt(tabIndex)) ShowTab(panel->labelBut.get(), isFocus);
}

void UITabWithChild::HandleKeys() {
  const int tab = TabAfterKeys(nowPanelIndex, static_cast<int>(uiChilds.size()) - 1);
  if (tab != nowPanelIndex) SwitchTab(tab);
  UIFrame::HandleKeys();
}

void UITabWithChild::Back() { Backspacing(); }

void UITabWithChild::Trigger(Object* obj) {
  if (UITabChild* panel = ChildAt(nowPanelIndex)) panel->Trigger(obj);
  PlayUISound(kChooseSound);
}

// Passes what happens to a tab to the screen itself, and anything else to the open panel.
#define PASS_ON(Operation)                                                 \
  void UITabWithChild::Operation(Object* obj) {                            \
    PATCHABLE(UITabWithChild::Operation, obj);                             \
    if (GetTabIndex(obj) >= 0) return UIFrame::Operation(obj);             \
    if (UITabChild* panel = ChildAt(nowPanelIndex)) panel->Operation(obj); \
  }
PASS_ON(PickOn)
PASS_ON(EndPickOn)
PASS_ON(OnHoverOver)
PASS_ON(OnHoverOut)
#undef PASS_ON

void UITabWithChild::OnClick(Object* obj) {
  if (!CheckClickEffective()) return;
  if (const int tab = GetTabIndex(obj); tab >= 0)
    SwitchTab(tab);
  else if (UITabChild* panel = ChildAt(nowPanelIndex))
    panel->OnClick(obj);
}

void UITabWithChild::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  const int tab = GetTabIndex(obj);
  if (tab < 0 || tab != nowPanelIndex) UIFrame::OnFocus(obj, isFocus, pickOn);
}

#define TO_PANEL(Operation)                                             \
  void UITabWithChild::Operation() {                                    \
    PATCHABLE(UITabWithChild::Operation);                               \
    if (UITabChild* panel = ChildAt(nowPanelIndex)) panel->Operation(); \
  }
TO_PANEL(Backspacing)
TO_PANEL(OnXDown)
TO_PANEL(OnYUp)
TO_PANEL(OnYDown)
TO_PANEL(OnYKeep)
#undef TO_PANEL

void UITabWithChild::OnScroll(float vr) {
  if (UITabChild* panel = ChildAt(nowPanelIndex)) panel->OnScroll(vr);
}

}  // namespace QV
