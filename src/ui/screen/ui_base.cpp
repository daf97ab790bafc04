#include "ui/screen/ui_base.h"

#include <cmath>

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "fx/flip_service.h"
#include "fx/scene_camera_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "ui/screen/ui_service.h"

namespace QV {

REGISTER(UIBase)

namespace {

constexpr float kFlash = 0.06f;  // seconds that an answered button shows it
constexpr float kFrame = 12;     // layout units around a widget that has the focus

UIService& Screens() { return *UIService::Instance(); }

template <class T>
std::vector<T*> Below(const Object* obj) {
  return obj ? obj->InChildren<T>(true) : std::vector<T*>();
}

// Sprites and textures.
std::vector<Widget*> Pictures(const Object* obj) {
  auto widgets = Below<Widget>(obj);
  std::erase_if(widgets, [](Widget* w) { return dynamic_cast<Label*>(w); });
  return widgets;
}

void SetColor(const auto& widgets, const Color& color) {
  for (Widget* widget : widgets) widget->color = color;
}

void SetColorAlpha(const auto& widgets, float alpha) {
  for (Widget* widget : widgets) widget->color.a = alpha;
}

bool Continues(UIName name) {  // what opened it waits for its end
  return name == UIName::UIEquipStrenthen || name == UIName::UIAlchemy || name == UIName::UIDeal;
}

}  // namespace

bool UIBase::IsClosed() const {
  PATCHABLE(UIBase::IsClosed);
  return closed_;
}

bool UIBase::IsFuntionUI() const {
  PATCHABLE(UIBase::IsFuntionUI);
  return QVHelper::IsFuntionUI(_UIName);
}

// --- Its life

void UIBase::Init(const Value::List& data) {
  PATCHABLE(UIBase::Init, data);
  if (IsFuntionUI()) {
    InputService::SetDisablePlayerInput(true);
    hideInfoUI = true;
  }
  if (hideInfoUI) DisplayInfoUI(false);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (cameraBlur && camera) camera->OpenBlur();
  if (FormMode == UIFormMode::Pop) resetDepth = true;
  InitTip();
  if (QVConfig::IsTouchMode()) InitMobile();
  RegisterMediator(CurMediator);
}

void UIBase::InitTip() {
  PATCHABLE(UIBase::InitTip);
  adapterTip = QVHelper::FindChildNodeComponent<AdapterTip>(&object(), "按键提示");
  InitHints(adapterTip.get());
}

void UIBase::InitHints(AdapterTip* tip) {
  PATCHABLE(UIBase::InitHints, tip);
  if (!tip || tip->inited) return;
  tip->Init();
  if (!QVConfig::IsTouchMode()) return;
  if (Object* back = QVHelper::FindChildNode(tip->tipGo.get(), "返回")) {
    RegisterPress(back, "OnPress");
    RegisterRelease(back, "Close");
  }
}

void UIBase::InitMobile() { PATCHABLE(UIBase::InitMobile); }

void UIBase::OnStart() {
  PATCHABLE(UIBase::OnStart);
  if (!closed_) Show();
}

void UIBase::Show() {
  PATCHABLE(UIBase::Show);
  if (hasOpenSound && IsFuntionUI()) PlayUISound(kOpenSound);
  if (useAlpha) Run(AlphaUI(&object(), 0, 1, alphaTime, nullptr));
  if (useScale) Run(ScaleUI(&object(), nullptr));
  if (hasMask) mask = Screens().CreateMask(&object());
  if (mask && maskClose) RegisterClick(mask->Find("mask"), "Close");
  if (resetDepth) ResetPanel(&object());
}

void UIBase::Close(Object* go) {
  PATCHABLE(UIBase::Close, go);
  if (closed_) return;
  Screens().CloseUI(this);
  if (Continues(_UIName)) PlayerEventListener::TriggerCurrentEvent();
  if (IsFuntionUI()) PlayUISound(kCloseSound);
}

void UIBase::OnClosed() { PATCHABLE(UIBase::OnClosed); }

void UIBase::OnDestroy() {
  PATCHABLE(UIBase::OnDestroy);
  if (UIService* service = service_.get()) service->CloseUI(this);
}

void UIBase::Exit() {
  PATCHABLE(UIBase::Exit);
  closed_ = true;
  Facade* facade = Game::Get();
  if (CurMediator && facade && facade->RetrieveMediator(CurMediator->name) == CurMediator.get())
    RemoveMediator(CurMediator->name);  // it may have been another's name
  if (IsFuntionUI()) Screens().AllowPlayerInput();
  Destroy(&object());
  if (hideInfoUI) DisplayInfoUI(true);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (cameraBlur && camera && !Screens().IsSceneBlurred()) camera->CloseBlur();
  OnClosed();
}

// --- Mediator

std::string UIBase::MediatorName(const std::string& prefix) {
  PATCHABLE_STATIC(UIBase::MediatorName, prefix);
  static int count = 0;
  return prefix + std::to_string(++count);
}

void UIBase::RegisterMediator(std::shared_ptr<Mediator> mediator) {
  PATCHABLE(UIBase::RegisterMediator, mediator);
  if (CurMediator && Game::Get()) Game::Get()->RegisterMediator(std::move(mediator));
}

void UIBase::RemoveMediator(const std::string& name) {
  PATCHABLE(UIBase::RemoveMediator, name);
  if (Game::Get()) Game::Get()->RemoveMediator(name);
}

// --- Look

void UIBase::SetAlpha(float alpha) {
  PATCHABLE(UIBase::SetAlpha, alpha);
  if (basePanel) basePanel->alpha = alpha;
}

void UIBase::DisplayInfoUI(bool flag) {
  PATCHABLE(UIBase::DisplayInfoUI, flag);
  if (!Game::Get()) return;
  Game::Get()->SendNotification(QVEventType::UI_GAME_INFO_DISPLAY, flag);
  if (!QVConfig::IsTouchMode()) Game::Get()->SendNotification(QVEventType::UI_MINIMAP_DISPLAY, flag);
}

void UIBase::ResetPanel(Object* obj) {
  PATCHABLE(UIBase::ResetPanel, obj);
  for (Panel* panel : Below<Panel>(obj))
    if (&panel->object() != obj) PanelList.push_back(panel);
  int next = basePanel ? basePanel->depth : 0;
  for (const Ref<Panel>& panel : PanelList) {
    ++next;
    if (panel && panel->object().name != "UIMask") panel->depth = next;
  }
}

void UIBase::SetPanelZ() {
  PATCHABLE(UIBase::SetPanelZ);
  if (!basePanel) basePanel = object().Get<Panel>();
  if (basePanel) object().SetLocalPosition({0, 0, -0.01f * static_cast<float>(basePanel->depth)});
}

Routine UIBase::ScaleUI(Ref<Object> transform, std::function<void()> callback) {
  PATCHABLE_ROUTINE(UIBase::ScaleUI, transform, callback);
  co_await Animate(Clock::Real, QVConfig::uiScaleTime, [transform](float k) {
    if (transform) transform->SetLocalScale({k, k, k});
  });
  if (callback) callback();
}

Routine UIBase::AlphaUI(Ref<Object> transform, float start, float end, float seconds,
                        std::function<void()> finish) {
  PATCHABLE_ROUTINE(UIBase::AlphaUI, transform, start, end, seconds, finish);
  co_await Animate(Clock::Real, seconds,
                   [this, start, end](float k) { SetAlpha(k < 1 ? start + (end - start) * k : end); });
  if (end == 1) alphaEnd = true;
  if (finish) finish();
}

// --- Events of widgets

PointerBinding UIBase::GetEventDelegate(Object* item, const std::string& name, Component* target,
                                        Object* argument) {
  PATCHABLE(UIBase::GetEventDelegate, item, name, target, argument);
  if (!target) target = this;
  if (findOperations(typeid(*target), name).empty())
    LogError(target->type().name + " has no operation " + name + " for " + (item ? item->name : "a widget"));
  return {.component = target, .operation = name, .argument = argument ? argument : item};
}

void UIBase::Register(PointerEvent event, Object* item, const std::string& name, Component* target,
                      Object* argument) {
  PATCHABLE(UIBase::Register, event, item, name, target, argument);
  if (!item) return LogError(object().name + " has no widget that could call " + name);
  PointerBinding binding = GetEventDelegate(item, name, target, argument);
  binding.event = event;
  item->GetOrAdd<PointerTarget>()->bindings.push_back(std::move(binding));
}

#define REGISTRATION(Operation, event)                                                                 \
  void UIBase::Operation(Object* item, const std::string& name, Component* target, Object* argument) { \
    PATCHABLE(UIBase::Operation, item, name, target, argument);                                        \
    Register(PointerEvent::event, item, name, target, argument);                                       \
  }
REGISTRATION(RegisterClick, Click)
REGISTRATION(RegisterPress, Press)
REGISTRATION(RegisterRelease, Release)
REGISTRATION(RegisterMouseHoverOver, HoverOver)
REGISTRATION(RegisterMouseHoverOut, HoverOut)
REGISTRATION(RegisterDragOver, DragOver)
REGISTRATION(RegisterDragOut, DragOut)
#undef REGISTRATION

void UIBase::RegisterMouseHover(Object* item) {
  PATCHABLE(UIBase::RegisterMouseHover, item);
  RegisterMouseHoverOver(item, "OnHoverOver");
  RegisterMouseHoverOut(item, "OnHoverOut");
}

void UIBase::RegisterMouseEvent(Object* item) {
  PATCHABLE(UIBase::RegisterMouseEvent, item);
  RegisterClick(item, "OnClick");
  RegisterMouseHover(item);
}

void UIBase::RegisterClickPress(Object* item) {
  PATCHABLE(UIBase::RegisterClickPress, item);
  RegisterClick(item, "OnClick");
  RegisterPress(item, "OnPress");
  RegisterRelease(item, "OnRelease");
}

void UIBase::RegisterHandlePick(UIInteractive* interactive) {
  PATCHABLE(UIBase::RegisterHandlePick, interactive);
  interactive->pitchOn = GetEventDelegate(&interactive->object(), "PickOn");
  interactive->endPitchOn = GetEventDelegate(&interactive->object(), "EndPickOn");
}

void UIBase::RegisterHandleTrigger(UIInteractive* interactive) {
  PATCHABLE(UIBase::RegisterHandleTrigger, interactive);
  interactive->use = GetEventDelegate(&interactive->object(), "Trigger");
}

void UIBase::RegisterHandleEvent(UIInteractive* interactive) {
  PATCHABLE(UIBase::RegisterHandleEvent, interactive);
  RegisterHandlePick(interactive);
  RegisterHandleTrigger(interactive);
}

void UIBase::RegisterAllEvent(UIInteractive* interactive) {
  PATCHABLE(UIBase::RegisterAllEvent, interactive);
  RegisterHandleEvent(interactive);
  RegisterMouseEvent(&interactive->object());
}

Object* UIBase::RigisterButtonObjectEvent(const std::string& name, std::function<void()> handler) {
  PATCHABLE(UIBase::RigisterButtonObjectEvent, name, handler);
  Object* item = QVHelper::FindChildNode(&object(), name);
  if (!item) {
    QVLogger::LogError("error");
    return nullptr;
  }
  item->GetOrAdd<PointerTarget>()->clicked = std::move(handler);
  return item;
}

void UIBase::Trigger(Object* obj) { PATCHABLE(UIBase::Trigger, obj); }

void UIBase::PickOn(Object* obj) {
  PATCHABLE(UIBase::PickOn, obj);
  OnFocus(obj, true, true);
}

void UIBase::EndPickOn(Object* obj) {
  PATCHABLE(UIBase::EndPickOn, obj);
  OnFocus(obj, false, true);
}

void UIBase::OnHoverOver(Object* obj) {
  PATCHABLE(UIBase::OnHoverOver, obj);
  if (!HasFocus(obj)) OnFocus(obj, true, false);
}

void UIBase::OnHoverOut(Object* obj) {
  PATCHABLE(UIBase::OnHoverOut, obj);
  if (!HasFocus(obj)) OnFocus(obj, false, false);
}

void UIBase::OnClick(Object* obj) {
  PATCHABLE(UIBase::OnClick, obj);
  if (!obj || !CheckClickEffective()) return;
  if (auto* cell = obj->Get<UIInteractive>()) HandleUIInteractive(cell);
}

void UIBase::OnPress(Object* obj) {
  PATCHABLE(UIBase::OnPress, obj);
  OnFocus(obj, true, false);
}

void UIBase::OnRelease(Object* obj) {
  PATCHABLE(UIBase::OnRelease, obj);
  OnFocus(obj, false, false);
}

// --- How focus shows

bool UIBase::HasFocus(const Object* obj) const {
  PATCHABLE(UIBase::HasFocus, obj);
  return obj && nowUIInteractive && &nowUIInteractive->object() == obj;
}

void UIBase::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIBase::OnFocus, obj, isFocus, pickOn);
  if (pickOn) FocusBg(obj, isFocus);
  FocusLabel(obj, isFocus, pickOn);
  FocusSprite(obj, isFocus, pickOn);
  FocusScale(obj, isFocus, pickOn);
}

void UIBase::FocusScale(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIBase::FocusScale, obj, isFocus, pickOn);
  if (!obj || !pickOn) return;
  const float from = isFocus ? 1 : customFocusScale, to = isFocus ? customFocusScale : 1;
  if (obj->localScale().x == from) obj->SetLocalScale({to, to, to});
}

void UIBase::FocusLabel(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIBase::FocusLabel, obj, isFocus, pickOn);
  SetColorAlpha(Below<Label>(obj), isFocus && !pickOn ? labelFocusAlpha : 1);
}

void UIBase::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIBase::FocusSprite, obj, isFocus, pickOn);
  SetColorAlpha(Pictures(obj), isFocus && !pickOn ? labelFocusAlpha : 1);
}

void UIBase::FocusBg(Object* obj, bool isFocus) {
  PATCHABLE(UIBase::FocusBg, obj, isFocus);
  if (!obj) return;
  Object* background = QVHelper::FindChildNode(obj, "bgPickOn");
  if (!background) return ShowFocusFrame(obj, isFocus);
  background->SetActive(isFocus);
  const Color color = isFocus ? QVConfig::uiWindowNormalColor : QVConfig::uiNormalColor;
  const auto isPlain = [](const Widget* widget) {
    const Color& c = widget->color;
    return c == QVConfig::uiWindowNormalColor || c == QVConfig::uiNormalColor || c == QVConfig::uiFocusColor;
  };
  for (Label* label : Below<Label>(obj))
    if (isPlain(label)) label->color = color;
  for (SpriteWidget* sprite : Below<SpriteWidget>(obj))
    if (!isPlain(sprite) && &sprite->object() != background) sprite->color = color;
}

void UIBase::ShowFocusFrame(Object* obj, bool shown) {
  PATCHABLE(UIBase::ShowFocusFrame, obj, shown);
  if (focusFrame_ && (!shown || focusFrame_->parent() != obj)) Destroy(focusFrame_.get());
  const Widget* widget = obj->Get<Widget>();
  if (!shown || !widget || focusFrame_) return;
  focusFrame_ = Screens().CreatePart("UIFocus", obj);
  if (!focusFrame_) return;
  const Rect box = widget->Box();
  focusFrame_->SetLocalPosition({box.x + box.width / 2, box.y + box.height / 2});
  if (auto* frame = focusFrame_->Get<Widget>())
    frame->SetSize(box.width + 2 * kFrame, box.height + 2 * kFrame);
}

void UIBase::SetSpriteColor(Object* obj, const Color& color) {
  PATCHABLE(UIBase::SetSpriteColor, obj, color);
  SetColor(Pictures(obj), color);
}

void UIBase::DisableLabel(Object* obj, bool isDisable) {
  PATCHABLE(UIBase::DisableLabel, obj, isDisable);
  SetColor(Below<Label>(obj), isDisable ? QVConfig::uiDiableColor : QVConfig::uiNormalColor);
}

void UIBase::DisableSprite(Object* obj, bool isDisable) {
  PATCHABLE(UIBase::DisableSprite, obj, isDisable);
  SetSpriteColor(obj, isDisable ? QVConfig::uiDiableColor : QVConfig::uiNormalColor);
}

void UIBase::DisableWindowLabel(Object* obj, bool isDisable) {
  PATCHABLE(UIBase::DisableWindowLabel, obj, isDisable);
  SetColor(Below<Label>(obj), isDisable ? QVConfig::uiWindowDisableColor : QVConfig::uiWindowNormalColor);
}

void UIBase::ActiveButton(Object* button, bool active, bool setCollider) {
  PATCHABLE(UIBase::ActiveButton, button, active, setCollider);
  auto* target = button ? button->Get<PointerTarget>() : nullptr;
  if (target && setCollider) target->SetEnabled(active);
  DisableSprite(button, !active);
  DisableLabel(button, !active);
}

void UIBase::AnimaButton(Object* button, std::function<void()> callback) {
  PATCHABLE(UIBase::AnimaButton, button, callback);
  if (button && !closed_) Run(Act(button, true, std::move(callback)));
}

void UIBase::AnimaClick(Object* button, std::function<void()> callback) {
  PATCHABLE(UIBase::AnimaClick, button, callback);
  if (button && !closed_) Run(Act(button, false, std::move(callback)));
}

Routine UIBase::Act(Ref<Object> button, bool flashes, std::function<void()> callback) {
  PATCHABLE_ROUTINE(UIBase::Act, button, flashes, callback);
  if (flashes) OnFocus(button.get(), true, true);
  co_await Seconds{kFlash, Clock::Real};
  if (flashes && button) OnFocus(button.get(), false, true);
  if (callback) callback();
}

// --- Keys and pads

bool UIBase::CheckClickEffective() {
  PATCHABLE(UIBase::CheckClickEffective);
  if (QVConfig::IsTouchMode()) return true;
  constexpr int kLeftButton = -1;
  if (pointers::Current().id != kLeftButton) return false;
  InputService::ActiveHandler(false);
  return true;
}

bool UIBase::HearsKeys() const {
  PATCHABLE(UIBase::HearsKeys);
  return !QVConfig::IsTouchMode() && !FlipService::IsCovered() && !UIService::IsGlobalOpened();
}

void UIBase::InputKey() {
  PATCHABLE(UIBase::InputKey);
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
  PATCHABLE(UIBase::ResetTimeCount, ratio);
  timeCountX.Wait(ratio);
  timeCountY.Wait(ratio);
}

// --- The cell that has the focus

void UIBase::InteractiveUIInit(const std::vector<Ref<UIInteractive>>& cells, bool focus) {
  PATCHABLE(UIBase::InteractiveUIInit, cells, focus);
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

// The cell that had it hears first.
void UIBase::SetFocus(UIInteractive* interactive) {
  PATCHABLE(UIBase::SetFocus, interactive);
  const Ref<UIInteractive> next = interactive;
  if (nowUIInteractive) nowUIInteractive->EndPitchOn();
  nowUIInteractive = next;
  if (next) next->PitchOn();
}

UIInteractive* UIBase::HandleUIInteractive(EDirection direction) {
  PATCHABLE_OVERLOAD(UIInteractive * (UIBase::*)(EDirection), UIBase::HandleUIInteractive, direction);
  UIInteractive* next = nullptr;
  switch (direction) {
    case EDirection::None:
      return nullptr;
    case EDirection::向上:
      next = UIInteractiveUp();
      break;
    case EDirection::向下:
      next = UIInteractiveDown();
      break;
    case EDirection::向左:
      next = UIInteractiveLeft();
      break;
    case EDirection::向右:
      next = UIInteractiveRight();
      break;
    default:
      break;
  }
  HandleUIInteractive(next);
  return nowUIInteractive.get();
}

void UIBase::HandleUIInteractive(UIInteractive* interactive) {
  PATCHABLE_OVERLOAD(void(UIBase::*)(UIInteractive*), UIBase::HandleUIInteractive, interactive);
  if (interactive && interactive->Active()) SetFocus(interactive);
}

bool UIBase::SwitchToUIInteractive(int x, int y) {
  PATCHABLE(UIBase::SwitchToUIInteractive, x, y);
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
