// How screens receive the events of their widgets.
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "engine/core/world.h"
#include "framework/logger.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kFlashSeconds = 0.06f;
constexpr float kDoublePressSeconds = 0.25f;  // in which two presses count as one

// Operations of all screens, which widgets call directly. Subclasses override them.
template <void (UIBase::*operation)(Object*)>
void Tell(Component& screen, Object* widget) {
  (static_cast<UIBase&>(screen).*operation)(widget);
}
constexpr std::pair<std::string_view, void (*)(Component&, Object*)> kOperations[] = {
    {"Trigger", Tell<&UIBase::Trigger>},
    {"PickOn", Tell<&UIBase::PickOn>},
    {"EndPickOn", Tell<&UIBase::EndPickOn>},
    {"OnClick", Tell<&UIBase::OnClick>},
    {"OnHoverOver", Tell<&UIBase::OnHoverOver>},
    {"OnHoverOut", Tell<&UIBase::OnHoverOut>},
    {"OnPress", Tell<&UIBase::OnPress>},
    {"OnRelease", Tell<&UIBase::OnRelease>},
    {"Close", Tell<&UIBase::Close>},
};

}  // namespace

// --- Registration

PointerBinding UIBase::GetEventDelegate(Object* item, const std::string& name, Component* target,
                                        Object* argument) {
  if (!target) target = this;
  PointerBinding binding{.component = target, .operation = name, .argument = argument ? argument : item};
  const auto told = std::ranges::find(kOperations, name, [](const auto& one) { return one.first; });
  if (told != std::end(kOperations) && dynamic_cast<UIBase*>(target))
    binding.call = told->second;
  else if (findOperations(typeid(*target), name).empty())
    LogError(target->type().name + " has no operation " + name + " for " + (item ? item->name : "a widget"));
  return binding;
}

void UIBase::Register(PointerEvent event, Object* item, const std::string& name, Component* target,
                      Object* argument) {
  PATCHABLE(UIBase::Register, event, item, name, maybe(target), maybe(argument));
  if (!item) return LogError(object().name + " has no widget that could call " + name);
  PointerBinding binding = GetEventDelegate(item, name, target, argument);
  binding.event = event;
  item->GetOrAdd<PointerTarget>()->bindings.push_back(std::move(binding));
}

#define REGISTRATION(Operation, event)                                                                 \
  void UIBase::Operation(Object* item, const std::string& name, Component* target, Object* argument) { \
    PATCHABLE(UIBase::Operation, item, name, maybe(target), maybe(argument));                          \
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
  Object* item = object().Find(name);
  if (!item) {
    QVLogger::LogError("error");
    return nullptr;
  }
  item->GetOrAdd<PointerTarget>()->clicked = std::move(handler);
  return item;
}

// --- Events

void UIBase::Trigger(Object* obj) { PATCHABLE(UIBase::Trigger, obj); }

void UIBase::PickOn(Object* obj) { OnFocus(obj, true, true); }

void UIBase::EndPickOn(Object* obj) { OnFocus(obj, false, true); }

void UIBase::OnHoverOver(Object* obj) {
  if (!HasFocus(obj)) OnFocus(obj, true, false);
}

void UIBase::OnHoverOut(Object* obj) {
  if (!HasFocus(obj)) OnFocus(obj, false, false);
}

void UIBase::OnClick(Object* obj) {
  if (!obj || !CheckClickEffective()) return;
  const Ref<UIInteractive> cell = obj->Get<UIInteractive>();
  HandleUIInteractive(cell.get());
  if (cell && clickUses) cell->Use();
}

void UIBase::OnPress(Object* obj) { OnFocus(obj, true, false); }

void UIBase::OnRelease(Object* obj) { OnFocus(obj, false, false); }

bool UIBase::CheckClickEffective() {
  // Of two fingers that come up together, the first may have opened another screen.
  if (flashes_ || !UIService::Instance()->IsInFront(*this)) return false;
  if (QVConfig::IsTouchMode()) return true;
  constexpr int kLeftButton = -1;
  if (pointers::Current().id != kLeftButton) return false;
  InputService::ActiveHandler(false);
  return true;
}

void UIBase::Ask() { askedAt_ = World::Get().RealTime(); }

bool UIBase::CanBeAnswered() const {
  return World::Get().RealTime() - askedAt_ >= ScreenConfig::readingSeconds;
}

void UIBase::AnimaButton(Object* button, std::function<void()> callback) {
  Press(button, true, std::move(callback));
}

void UIBase::AnimaClick(Object* button, std::function<void()> callback) {
  Press(button, false, std::move(callback));
}

void UIBase::AllowRepeat() { pressed_ = nullptr; }

void UIBase::Press(Object* button, bool flashes, std::function<void()> callback) {
  const double now = World::Get().RealTime();
  const bool repeats = pressed_ == button && (now - pressedAt_ < kDoublePressSeconds || !CanBeAnswered());
  if (!button || closed_ || flashes_ || repeats) return;
  pressed_ = button;
  pressedAt_ = now;
  flashes_ = true;
  Run(Act(button, flashes, std::move(callback)));
}

Routine UIBase::Act(Ref<Object> button, bool flashes, std::function<void()> callback) {
  if (flashes) OnFocus(button.get(), true, true);
  co_await Seconds{kFlashSeconds, Clock::Real};
  flashes_ = false;
  if (flashes && button) OnFocus(button.get(), HasFocus(button.get()), true);
  if (callback) callback();
}

}  // namespace QV
