// Where a screen's focus is, how that shows, and the keys that move it.
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/screens.h"
#include "engine/core/world.h"
#include "engine/ui/bars.h"
#include "fx/flip_service.h"
#include "ui/screen/ui_service.h"

namespace QV {

constexpr float kSliderStep = 0.01f;  // part of a slider that a held stick moves in 1/60 s

static void Use(const Ref<UIInteractive>& cell) {
  if (auto* control = cell ? cell->object().Get<PointerTarget>() : nullptr)
    control->On(PointerEvent::Click)();
  if (cell) cell->Use();
}

static void MoveSlider(Slider& slider) {
  const float turn = HandleInput::GetRightStickH(), step = kSliderStep * static_cast<float>(FramesPassed());
  if (turn != 0) slider.SetValue(slider.value() + (turn > 0 ? step : -step));
}

// --- How focus shows

bool UIBase::HasFocus(const Object* obj) const {
  return obj && nowUIInteractive && &nowUIInteractive->object() == obj;
}

void UIBase::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  if (pickOn) FocusBg(obj, isFocus);
  FocusLabel(obj, isFocus, pickOn);
  FocusSprite(obj, isFocus, pickOn);
  FocusScale(obj, isFocus, pickOn);
}

void UIBase::FocusScale(Object* obj, bool isFocus, bool pickOn) {
  if (!obj || !pickOn) return;
  const float from = isFocus ? 1 : customFocusScale, to = isFocus ? customFocusScale : 1;
  if (obj->localScale().x == from) SetScale(*obj, to);
}

void UIBase::FocusLabel(Object* obj, bool isFocus, bool pickOn) {
  SetTextAlpha(obj, isFocus && !pickOn ? labelFocusAlpha : 1);
}

void UIBase::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  SetPictureAlpha(obj, isFocus && !pickOn ? labelFocusAlpha : 1);
}

void UIBase::FocusBg(Object* obj, bool isFocus) {
  if (!obj || ShowFocusBackground(*obj, isFocus)) return;
  if (!isFocus) return focusFrame_.Hide(obj);
  if (!QVConfig::IsTouchMode()) focusFrame_.Show(obj);  // in touch mode no keys move the focus
}

void UIBase::SetSpriteColor(Object* obj, const Color& color) { SetPictureColor(obj, color); }

void UIBase::DisableLabel(Object* obj, bool isDisable) {
  SetTextColor(obj, isDisable ? QVConfig::uiDiableColor : QVConfig::uiNormalColor);
}

void UIBase::DisableSprite(Object* obj, bool isDisable) {
  SetSpriteColor(obj, isDisable ? QVConfig::uiDiableColor : QVConfig::uiNormalColor);
}

void UIBase::DisableWindowLabel(Object* obj, bool isDisable) {
  SetTextColor(obj, isDisable ? QVConfig::uiWindowDisableColor : QVConfig::uiWindowNormalColor);
}

void UIBase::ActiveButton(Object* button, bool active, bool setCollider) {
  auto* target = button ? button->Get<PointerTarget>() : nullptr;
  if (target && setCollider) target->SetEnabled(active);
  DisableSprite(button, !active);
  DisableLabel(button, !active);
}

// --- Keys and pads

void UIBase::OnUpdate() {
  if (HearsKeys()) HandleKeys();
}

bool UIBase::HearsKeys() const {
  return !flashes_ && !QVConfig::IsTouchMode() && !FlipService::IsCovered() &&
         UIService::Instance()->IsInFront(*this);
}

void UIBase::HandleKeys() {
  if (!hasMask && interactives.empty()) return;
  InputKey();
  if (auto* slider = nowUIInteractive ? nowUIInteractive->object().Get<Slider>() : nullptr)
    MoveSlider(*slider);
  if (InputService::CheckUIOK()) return Use(Ref(nowUIInteractive));
  if (CheckBack()) Back();
}

bool UIBase::CheckBack() { return FormMode != UIFormMode::InScene && InputService::CheckUICancel(); }

void UIBase::Back() { Close(nullptr); }

void UIBase::InputKey() {
  if (checkInteractiveExist && !nowUIInteractive) return;
  const float crossX = HandleInput::GetCrossX(), crossY = HandleInput::GetCrossY();
  const int x = timeCountX.Poll(InputService::GetMoveH(), crossX);
  const int y = timeCountY.Poll(InputService::GetMoveV(), crossY);
  constexpr float kAfterStick = 1, kAfterCross = 3;
  if (x) ResetTimeCount(x * crossX > 0 ? kAfterCross : kAfterStick);
  if (y) ResetTimeCount(y * crossY > 0 ? kAfterCross : kAfterStick);
  HandleUIInteractive(y < 0   ? EDirection::向下
                      : y > 0 ? EDirection::向上
                      : x < 0 ? EDirection::向左
                      : x > 0 ? EDirection::向右
                              : EDirection::None);
}

void UIBase::ResetTimeCount(float ratio) {
  timeCountX.Wait(ratio);
  timeCountY.Wait(ratio);
}

// --- The cell that has the focus

void UIBase::InitCells(bool focus, Object* part) {
  std::vector<Ref<UIInteractive>> cells;
  for (UIInteractive* cell : (part ? part : &object())->InChildren<UIInteractive>()) {
    cells.emplace_back(cell);
    if (cell->use.component) continue;  // already registered
    RegisterAllEvent(cell);
    if (cell->object().Get<Slider>())
      Register(PointerEvent::DragStart, &cell->object(), "OnClick", nullptr, nullptr);
  }
  InteractiveUIInit(cells, focus);
}

void UIBase::InteractiveUIInit(const std::vector<Ref<UIInteractive>>& cells, bool focus) {
  cellsGiven_ = true;
  if (nowUIInteractive) {
    SetFocus(nullptr);
    interactiveUIMap.Clear();
  }
  interactives = cells;
  if (cells.empty()) return;
  interactiveUIMap = CellGrid(cells);
  if (!focus) return;
  UIInteractive* first = interactiveUIMap.First();
  for (const auto& cell : cells)
    if (cell && cell->defaultFocus) first = cell.get();
  SetFocus(first);
}

// The cell that loses the focus is told first.
void UIBase::SetFocus(UIInteractive* interactive) {
  const Ref<UIInteractive> next = interactive;
  if (nowUIInteractive) nowUIInteractive->EndPitchOn();
  nowUIInteractive = next;
  if (next) next->PitchOn();
}

UIInteractive* UIBase::HandleUIInteractive(EDirection direction) {
  if (direction == EDirection::None) return nullptr;
  UIInteractive* next = nullptr;
  if (direction == EDirection::向上) next = UIInteractiveUp();
  if (direction == EDirection::向下) next = UIInteractiveDown();
  if (direction == EDirection::向左) next = UIInteractiveLeft();
  if (direction == EDirection::向右) next = UIInteractiveRight();
  HandleUIInteractive(next);
  return nowUIInteractive.get();
}

void UIBase::HandleUIInteractive(UIInteractive* interactive) {
  if (interactive && interactive->Active()) SetFocus(interactive);
}

bool UIBase::SwitchToUIInteractive(int x, int y) {
  UIInteractive* cell = interactiveUIMap.At(x, y);
  if (!cell || !cell->object().active()) return false;
  SetFocus(cell);
  return true;
}

#define NEIGHBOUR(Operation, side, Next, step)                              \
  UIInteractive* UIBase::Operation() {                                      \
    PATCHABLE(UIBase::Operation);                                           \
    const UIInteractive* now = nowUIInteractive.get();                      \
    if (!now) return nullptr;                                               \
    return now->side ? now->side.get() : interactiveUIMap.Next(*now, step); \
  }
NEIGHBOUR(UIInteractiveUp, up, NextRow, -1)
NEIGHBOUR(UIInteractiveDown, down, NextRow, 1)
NEIGHBOUR(UIInteractiveLeft, left, NextColumn, -1)
NEIGHBOUR(UIInteractiveRight, right, NextColumn, 1)
#undef NEIGHBOUR

}  // namespace QV
