#include "ui/menu/ui_tab_child.h"

#include "data/config/qv_config.h"
#include "engine/core/patch.h"
#include "framework/helper/qv_helper.h"

namespace QV {

constexpr float kRowForFingers = 80;

static void Show(const Ref<Object>& panel, bool shown) {
  if (panel) SetScale(*panel, shown ? 1 : 0);
}

void UITabChild::Init(UIBase& parent) {
  parentUI = &parent;
  if (QVConfig::IsTouchMode()) InitMobile();
  Show(panel, false);
}

void UITabChild::OpenUI() {
  Show(panel, true);
  PlayUISound(kOpenSound);
  InitTip();
}

void UITabChild::CloseUI() { Show(panel, false); }

void UITabChild::InitTip() {
  if (panel) parentUI->InitHints(QVHelper::FindChildNodeComponent<AdapterTip>(panel.get(), "按键提示"));
}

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

void UITabListChild::InitMobile() {
  if (tabGrid) tabGrid->cellHeight = kRowForFingers;
}

void UITabListChild::OpenUI() {
  UITabChild::OpenUI();
  if (tabGrid) tabGrid->Reposition();
  if (scrollView) scrollView->ResetPosition();
  parentUI->InteractiveUIInit(gridInteractives, true);
}

void UITabListChild::InitGridItem(const std::string& itemName, std::uint32_t id, int index) {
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
