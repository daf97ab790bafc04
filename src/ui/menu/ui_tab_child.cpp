#include "ui/menu/ui_tab_child.h"

#include "data/config/qv_config.h"

namespace QV {

constexpr float kTouchRowHeight = 80;

void UITabChild::Init(UIBase& parent) {
  parentUI = &parent;
  if (QVConfig::IsTouchMode()) InitMobile();
  SetScale(*panel, 0);
}

void UITabChild::OpenUI() {
  SetScale(*panel, 1);
  PlayUISound(kOpenSound);
  InitTip();
}

void UITabChild::CloseUI() { SetScale(*panel, 0); }

void UITabChild::InitTip() { parentUI->InitHints(panel->Find<AdapterTip>("按键提示")); }

void UITabChild::PickOn(Object* obj) { OnFocus(obj, true, true); }

void UITabChild::EndPickOn(Object* obj) { OnFocus(obj, false, true); }

void UITabChild::OnFocus(Object* obj, bool isFocus, bool pickOn) { parentUI->OnFocus(obj, isFocus, pickOn); }

void UITabChild::OnHoverOver(Object* obj) {
  if (!parentUI->HasFocus(obj)) OnFocus(obj, true, false);
}

void UITabChild::OnHoverOut(Object* obj) {
  if (!parentUI->HasFocus(obj)) OnFocus(obj, false, false);
}

void UITabChild::OnClick(Object* obj) { parentUI->UIBase::OnClick(obj); }

void UITabChild::Backspacing() { parentUI->Close(nullptr); }

void UITabChild::InitMobile() {}
void UITabChild::RefreshUI(const Value::List& data) {}
void UITabChild::Trigger(Object* obj) {}
void UITabChild::OnScroll(float vr) {}
void UITabChild::OnXDown() {}
void UITabChild::OnYUp() {}
void UITabChild::OnYDown() {}
void UITabChild::OnYKeep() {}

// --- A list

void UITabListChild::InitMobile() { tabGrid->cellHeight = kTouchRowHeight; }

void UITabListChild::OpenUI() {
  UITabChild::OpenUI();
  tabGrid->Reposition();
  scrollView->ResetPosition();
  parentUI->InteractiveUIInit(gridInteractives, true);
}

void UITabListChild::InitGridItem(const std::string& itemName, std::uint32_t id, int index) {
  Object* item = CloneEntry(*gridItem, &tabGrid->object());
  SetText(item, "name", itemName);
  auto* cell = item->GetOrAdd<UIInteractive>();
  cell->id = id;
  cell->y = index;
  gridInteractives.push_back(cell);
  parentUI->RegisterAllEvent(cell);
}

}  // namespace QV
