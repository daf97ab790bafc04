#include "ui/menu/ui_tab_no_child.h"

#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/ui/scroll_view.h"
#include "ui/screen/ui_service.h"

namespace QV {

static const engine::CanBeEmpty optionalNumber(UITabNoChild::description(), {"numParent"});

constexpr float kTouchInterval = 0.15f, kCrossInterval = 0.5f;  // seconds

// True while the wheel turns over a list: then it scrolls the list, not the number.
static bool IsScrollingList() {
  if (engine::input::Wheel() == 0) return false;
  const auto* under = engine::pointers::FrontAt(InputService::GetScreenClickPosition());
  return under && (under->object().InParents<ScrollView>() || under->object().InParents<DragsView>());
}

void UITabNoChild::Init(const Value::List& data) {
  UIFrame::Init(data);
  hasOpenSound = false;
  for (int i = 0; i < static_cast<int>(tabArr.size()); ++i) {
    if (CheckTabOpen(i))
      RegisterClick(tabArr[i].get(), "OnClick");
    else
      DisableLabel(tabArr[i].get(), true);
  }
  if (hasChoosNum) InitNumber();
  SwitchTab(initTabIndex);
}

void UITabNoChild::InitNumber() {
  Object* chooser = numParent ? UIService::Instance()->CreatePart("ChooseNum", numParent.get()) : nullptr;
  if (!chooser) return;
  BindChildren(*chooser, {{"Title", numTitle},
                          {"Title/Num", numLabel},
                          {"Slider", numSlider},
                          {"Left", minusBtn},
                          {"Right", plusBtn}});
  Write(numTitle, numTitleStr);
  if (numSlider) numSlider->changed.Add(WhileThere(this, [this] { UpdateNumber(); }));
  for (const Ref<Object>& button : {minusBtn, plusBtn}) {
    if (!button) continue;
    RegisterMouseHover(button.get());
    RegisterClickPress(button.get());
  }
}

// --- Tabs

bool UITabNoChild::SwitchTab(int tabIndex) {
  if (tabIndex == nowTabIndex || !CheckTabOpen(tabIndex)) return false;
  SetTabFocus(nowTabIndex, false);
  SetTabFocus(tabIndex, true);
  nowTabIndex = tabIndex;
  PlayUISound(kOpenSound);
  return true;
}

bool UITabNoChild::CheckTabOpen(int tabIndex) { return tabIndex <= maxTabIndex; }

int UITabNoChild::GetTabIndex(Object* obj) {
  const auto found = std::find(tabArr.begin(), tabArr.end(), Ref(obj));
  return obj && found != tabArr.end() ? static_cast<int>(found - tabArr.begin()) : -1;
}

void UITabNoChild::SetTabFocus(int tabIndex, bool isFocus) {
  if (tabIndex >= 0 && tabIndex < static_cast<int>(tabArr.size())) ShowTab(tabArr[tabIndex].get(), isFocus);
}

void UITabNoChild::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  const int tab = GetTabIndex(obj);
  if (tab < 0 || (tabSwitchable && tab != nowTabIndex)) UIFrame::OnFocus(obj, isFocus, pickOn);
}

void UITabNoChild::OnClick(Object* go) {
  if (!CheckClickEffective()) return;
  if (const int offset = Offset(go)) return ChangeNumber(offset);
  const int tab = GetTabIndex(go);
  if (tab < 0) {
    UIFrame::OnClick(go);
    PlayUISound(kChooseSound);
  } else if (tabSwitchable) {
    SwitchTab(tab);
  }
}

// --- The number

void UITabNoChild::EnableNumber(int most) {
  maxMakingNum = std::max(most, 0);
  if (numParent) numParent->SetActive(maxMakingNum > 0);
  if (maxMakingNum == 0) return;
  if (numSlider) numSlider->SetValue(maxMakingNum > 1 ? 0 : 1, false);
  UpdateNumber();
}

void UITabNoChild::ChangeNumber(int offset) {
  if (maxMakingNum <= 1) return;
  const int number = std::clamp(chooseNum + offset, 1, maxMakingNum);
  if (numSlider) numSlider->SetValue(static_cast<float>(number - 1) / static_cast<float>(maxMakingNum - 1));
  chooseNum = number;
  Write(numLabel, std::to_string(number));
}

void UITabNoChild::UpdateNumber() {
  if (!numSlider) return;
  const int steps = std::max(maxMakingNum - 1, 0);
  chooseNum = static_cast<int>(numSlider->value() * static_cast<float>(steps)) + 1;
  Write(numLabel, std::to_string(chooseNum));
}

int UITabNoChild::Offset(const Object* obj) const {
  if (!obj) return 0;
  return obj == minusBtn.get() ? -1 : obj == plusBtn.get() ? 1 : 0;
}

void UITabNoChild::OnPress(Object* obj) {
  const int offset = Offset(obj);
  if (!offset) return;
  touchOffset = offset;
  crossTime = World::Get().RealTime();
}

void UITabNoChild::OnRelease(Object* obj) { touchOffset = 0; }

void UITabNoChild::Repeat(int offset, float after) {
  const double now = World::Get().RealTime();
  if (!offset || !numSlider || now - crossTime <= after) return;
  ChangeNumber(offset);
  crossTime = now;
}

void UITabNoChild::OnUpdate() {
  if (QVConfig::IsTouchMode()) Repeat(touchOffset, kTouchInterval);
  UIFrame::OnUpdate();
}

void UITabNoChild::HandleKeys() {
  if (tabSwitchable)
    if (const int tab = TabAfterKeys(nowTabIndex, maxTabIndex); tab != nowTabIndex) SwitchTab(tab);
  const float x = IsScrollingList() ? 0 : InputService::GetCrossX();
  if (std::abs(x) > QVConfig::CrossThreashold)
    Repeat(x > 0 ? 1 : -1, kCrossInterval);
  else
    crossTime = -kCrossInterval;  // each press counts, however soon it follows
  // With several columns, the pad's stick moves between them, and its cross only changes the number.
  const bool counts = numParent && numParent->active() && interactiveUIMap.width() > 1;
  if (counts && HandleInput::GetCrossX() != 0) ResetTimeCount(1);
  UIFrame::HandleKeys();
}

}  // namespace QV
