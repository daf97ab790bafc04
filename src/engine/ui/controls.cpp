/*
 * Turns pointer events and typed text into the state of buttons, toggles, drop-downs, text inputs
 * and touch controls. Most subscribe in OnCreate, change their state in one setter and update the
 * picture there, while buttons and text inputs look at their state in every update. A single
 * shared reference says which text input has the keyboard, and touch controls pass their state on
 * as input events.
 */
#include "engine/ui/controls.h"

#include "engine/core/world.h"
#include "engine/input/input.h"

namespace engine {

void Button::OnLateUpdate() {
  const auto* target = object().Get<PointerTarget>();
  if (!picture || !target) return;
  if (!normalSprite.empty()) picture->spriteName = normalSprite;
  const Color* now = !target->enabled()    ? &disabled
                     : target->IsPressed() ? &pressed
                     : target->IsHovered() ? &hovered
                                           : &normal;
  // Compares which of the four colors applies, not its contents, so the picture is only written
  // when the state changes.
  if (std::exchange(shown_, now) != now) picture->color = *now;
}

// --- Toggle

void Toggle::OnCreate() {
  Listen(this, PointerEvent::Click, &Toggle::Flip);
  SetValue(value_, false);
}

void Toggle::Flip() {
  // In a group, clicking the toggle that is on does nothing, so a click cannot leave the group
  // with none on.
  if (group == 0 || !value_) SetValue(!value_);
}

void Toggle::SetValue(bool value, bool tell) {
  const bool isNew = std::exchange(value_, value) != value;
  if (mark) mark->SetEnabled(value);
  if (!isNew) return;
  // The others get false and so do not search the group in turn. Their events come before this
  // toggle's own.
  if (value && group != 0)
    for (Toggle* other : World::Get().All<Toggle>(true))
      if (other != this && other->group == group) other->SetValue(false, tell);
  if (tell) changed(value);
}

// --- Drop-down

void DropDown::OnCreate() {
  Listen(this, PointerEvent::Click, &DropDown::OpenOrClose);
  SetValue(value_, false);
}

void DropDown::SetValue(int value, bool tell) {
  const bool isNew = std::exchange(value_, value) != value;
  // An index outside the items is still stored and told, but shows an empty label.
  const bool known = value >= 0 && value < static_cast<int>(items.size());
  if (label) label->text = known ? items[value] : "";
  if (isNew && tell) changed(value);
}

void DropDown::Close() {
  // Walks over a copy, so that destroying children cannot disturb the loop.
  for (Object* old : std::vector(list->object().children())) Destroy(old);
}

void DropDown::OpenOrClose() {
  if (!list || !row) return;
  const bool wasOpen = !list->object().children().empty();
  Close();
  if (wasOpen) return;
  for (int i = 0; i < static_cast<int>(items.size()); ++i) {
    Object* entry = World::Get().Clone(*row, &list->object(), true);
    if (auto* text = entry->FirstInChildren<Label>()) text->text = items[i];
    // The Ref is tested because the drop-down may be gone when the click comes.
    entry->GetOrAdd<PointerTarget>()->On(PointerEvent::Click).Add([self = Ref(this), i] {
      if (!self) return;
      self->Close();
      self->SetValue(i);
    });
  }
  list->Reposition();
}

// --- Text input

namespace {

Ref<TextInput> writing;

// Counts UTF-8 characters by skipping continuation bytes, so "é", two bytes long, counts as one.
int Characters(const std::string& text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

// Removes the continuation bytes and then the byte that leads them, so no partial character
// remains.
void DropLast(std::string& text) {
  while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
  if (!text.empty()) text.pop_back();
}

}  // namespace

bool TextInput::HasKeyboard() const { return writing == this; }
void TextInput::TakeKeyboard() { writing = this; }
bool TextInput::AnyHasKeyboard() { return writing && writing->Active(); }

void TextInput::OnCreate() {
  Listen(this, PointerEvent::Click, &TextInput::TakeKeyboard);
  if (label) label->hasMarks = false;
}

void TextInput::OnUpdate() {
  if (HasKeyboard()) {
    const std::string before = text;
    text += input::TypedText();
    if (input::Pressed("Backspace")) DropLast(text);
    while (longest > 0 && Characters(text) > longest) DropLast(text);
    if (text != before) changed();
    const auto pointers = input::Pointers();
    // A press on nothing or on another object gives up the keyboard; a press on this one does not.
    const bool elsewhere = std::any_of(pointers.begin(), pointers.end(), [this](const input::Pointer& p) {
      const PointerTarget* under = p.pressed ? pointers::FrontAt(p.position) : nullptr;
      return p.pressed && (!under || &under->object() != &object());
    });
    if (elsewhere || input::Pressed("Return")) writing = nullptr;
  }
  if (!label) return;
  // Blinks: visible for the first 0.6 of each second.
  const bool cursor = HasKeyboard() && std::fmod(World::Get().RealTime(), 1.0) < 0.6;
  label->text = text.empty() && !HasKeyboard() ? defaultText : text + (cursor ? "|" : "");
}

// --- Touch controls

void TouchButton::OnCreate() {
  Listen(this, PointerEvent::Press, &TouchButton::Press);
  Listen(this, PointerEvent::Release, &TouchButton::Release);
  ShowPicture();
}

void TouchButton::Hold(bool held) {
  // Sends one event per change, so repeated calls with the same state press the key only once.
  if (std::exchange(held_, held) == held) return;
  input::SendNow({.kind = InputEvent::Kind::Key, .name = control, .down = held});
  ShowPicture();
}

void TouchButton::ShowPicture() {
  const auto& picture = held_ && pressed ? pressed : normal;
  if (auto* widget = object().Get<SpriteWidget>(); widget && picture) widget->sprite = picture;
}

void TouchStick::Follow(const Contact& contact) {
  if (contact.released) {
    Set({});
    return released();
  }
  // With radius 50, a pointer 100 to the right gives (2, 0), cut to (1, 0); within the circle the
  // value stays proportional.
  const Vec2 aside = object().ToLocal(contact.world).XY() / radius;
  Set(aside.Length() > 1 ? aside.Normalized() : aside);
}

void TouchStick::Set(Vec2 value) {
  if (value == value_) return;
  value_ = value;
  if (knob) knob->SetLocalPosition(Vec3(value * radius, knob->localPosition().z));
  input::SendNow({.kind = InputEvent::Kind::PadAxis, .name = "TouchStickX", .id = -1, .value = value.x});
  input::SendNow({.kind = InputEvent::Kind::PadAxis, .name = "TouchStickY", .id = -1, .value = value.y});
  moved(value);
}

}  // namespace engine
