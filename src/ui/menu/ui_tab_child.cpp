#include "ui/menu/ui_tab_child.h"

#include "data/config/qv_config.h"
#include "engine/core/patch.h"
#include "framework/helper/qv_helper.h"

namespace QV {

REGISTER(UITabChild, UITabListChild)

constexpr float kRowForFingers = 80;

static void Show(const Ref<Object>& panel, bool shown) {
  if (panel) SetScale(*panel, shown ? 1 : 0);
}

void UITabChild::Init(UIBase& parent) {
  PATCHABLE(UITabChild::Init, parent);
  parentUI = &parent;
  if (QVConfig::IsTouchMode()) InitMobile();
  Show(panel, false);
}

void UITabChild::OpenUI() {
  PATCHABLE(UITabChild::OpenUI);
  Show(panel, true);
  PlayUISound(kOpenSound);
  InitTip();
}

void UITabChild::CloseUI() {
  PATCHABLE(UITabChild::CloseUI);
  Show(panel, false);
}

void UITabChild::InitTip() {
  PATCHABLE(UITabChild::InitTip);
  if (panel) parentUI->InitHints(QVHelper::FindChildNodeComponent<AdapterTip>(panel.get(), "按键提示"));
}

void UITabChild::PickOn(Object* obj) {
  PATCHABLE(UITabChild::PickOn, maybe(obj));
  OnFocus(obj, true, true);
}

void UITabChild::EndPickOn(Object* obj) {
  PATCHABLE(UITabChild::EndPickOn, maybe(obj));
  OnFocus(obj, false, true);
}

void UITabChild::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UITabChild::OnFocus, maybe(obj), isFocus, pickOn);
  parentUI->OnFocus(obj, isFocus, pickOn);
}

void UITabChild::OnHoverOver(Object* obj) {
  PATCHABLE(UITabChild::OnHoverOver, maybe(obj));
  if (!parentUI->HasFocus(obj)) OnFocus(obj, true, false);
}

void UITabChild::OnHoverOut(Object* obj) {
  PATCHABLE(UITabChild::OnHoverOut, maybe(obj));
  if (!parentUI->HasFocus(obj)) OnFocus(obj, false, false);
}

void UITabChild::OnClick(Object* obj) {
  PATCHABLE(UITabChild::OnClick, maybe(obj));
  parentUI->UIBase::OnClick(obj);
}

void UITabChild::Backspacing() {
  PATCHABLE(UITabChild::Backspacing);
  parentUI->Close(nullptr);
}

void UITabChild::InitMobile() { PATCHABLE(UITabChild::InitMobile); }
void UITabChild::RefreshUI(const Value::List& data) { PATCHABLE(UITabChild::RefreshUI, data); }
void UITabChild::Trigger(Object* obj) { PATCHABLE(UITabChild::Trigger, maybe(obj)); }
void UITabChild::OnScroll(float vr) { PATCHABLE(UITabChild::OnScroll, vr); }
void UITabChild::OnXDown() { PATCHABLE(UITabChild::OnXDown); }
void UITabChild::OnYUp() { PATCHABLE(UITabChild::OnYUp); }
void UITabChild::OnYDown() { PATCHABLE(UITabChild::OnYDown); }
void UITabChild::OnYKeep() { PATCHABLE(UITabChild::OnYKeep); }

// --- A list

void UITabListChild::InitMobile() {
  PATCHABLE(UITabListChild::InitMobile);
  if (tabGrid) tabGrid->cellHeight = kRowForFingers;
}

void UITabListChild::OpenUI() {
  PATCHABLE(UITabListChild::OpenUI);
  UITabChild::OpenUI();
  if (tabGrid) tabGrid->Reposition();
  if (scrollView) scrollView->ResetPosition();
  parentUI->InteractiveUIInit(gridInteractives, true);
}

void UITabListChild::InitGridItem(const std::string& itemName, std::uint32_t id, int index) {
  PATCHABLE(UITabListChild::InitGridItem, itemName, id, index);
  if (!gridItem || !tabGrid) return;
  Object* item = CloneEntry(*gridItem, &tabGrid->object());
  SetText(item, "name", itemName);
  auto* cell = item->GetOrAdd<UIInteractive>();
  cell->id = id;
  cell->y = index;
  gridInteractives.push_back(cell);
  parentUI->RegisterAllEvent(cell);
}

}  // namespace QV
