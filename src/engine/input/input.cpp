/*
 * Keeps the state of all controls and answers the game's questions about it. Send only queues
 * events; once a frame, in the input phase, the edges of the last frame are cleared, waiting
 * events are applied as far as one frame may show them, and the list of pointers is made anew.
 * SendNow applies an event at once unless it would end a tap. Queries go by a control's own name
 * or by a name from the loaded bindings, which lead to such controls. Everything lives in one
 * State, which Reset replaces.
 */
#include "engine/input/input.h"

#include <nlohmann/json.hpp>

#include "engine/core/run.h"
#include "engine/core/world.h"
#include "engine/input/devices.h"

namespace engine::input {
namespace {

using Kind = InputEvent::Kind;

// pressed and released last for one frame, until ForgetEdges; value stays until the next change.
struct Control {
  float value = 0;  // of a button: 1 while it is held
  bool pressed = false, released = false;
  bool isKey = false;
  int pad = 0;     // the pad that moved or pressed it last
  int number = 0;  // of its last press; all presses are counted
};

struct Pad {
  int id;
  std::string numbering;
};

// minus and plus list buttons that push the axis to -1 or 1, and axis names an analogue control
// added to them. rest is the value while nothing is touched.
struct AxisBinding {
  std::vector<std::string> minus, plus;
  std::string axis;
  float rest = 0;
};
// The control for each pad layout; the entry "" is for all of them.
using ButtonBinding = std::map<std::string, std::string>;

// std::less<> lets a string_view be looked up without building a string.
template <class T>
using ByName = std::map<std::string, T, std::less<>>;

// In the order of the button numbers that pointer events carry in id.
constexpr const char* kMouseButtons[] = {"MouseLeft", "MouseRight", "MouseMiddle"};
constexpr const char* kWheel = "Wheel";
constexpr const char* kTouchControls[] = {"TouchX",     "TouchY",      "TouchQ",     "TouchLB",
                                          "TouchDodge", "TouchStickX", "TouchStickY"};

// The map gets its complete set of names here. Later code only looks names up, so a name that
// isn't in it is not a control.
ByName<Control> AllControls() {
  ByName<Control> controls{{kWheel, {}}};
  const auto add = [&](const auto& names) {
    for (const auto& name : names) controls[name];
  };
  add(KeyNames());
  // Must run before the other names are added: at this point the map holds only keys and the
  // wheel.
  for (auto& [name, control] : controls) control.isKey = name != kWheel;
  add(kMouseButtons);
  add(kPadButtons);
  add(kPadAxes);
  add(kTouchControls);
  return controls;
}

// Its default values are the state at the start, as Reset relies on them.
struct State {
  std::vector<InputEvent> waiting;
  ByName<Control> controls = AllControls();
  int presses = 0;
  std::string typed;
  bool typing = false;
  bool cancelled = false;  // releases of this frame choose nothing
  Vec2 mouse, mouseMoved;
  std::vector<Pointer> touches;
  std::vector<Pointer> pointers;  // mouse buttons, then the touches
  std::vector<Pad> pads;
  std::string padKind;

  std::vector<std::string> printed;  // on the keys from A; none: the English letters
  int keyboardChanges = 0;

  float deadZone = 0;
  ByName<AxisBinding> axes;
  ByName<ButtonBinding> buttons;

  Vec2 vibration;
};

State& state() {
  // Made at the first call, so the static objects below can use it while the program starts.
  static State s;
  return s;
}

const PerRun perRun(state());

// There is no check: the name must exist. Callers pass one from the tables above or ask IsControl
// first.
Control& Known(std::string_view name) { return state().controls.find(name)->second; }

// --- A frame

void Press(std::string_view name, bool down) {
  if (!IsControl(name)) return;
  Control& control = Known(name);
  // Without a change there is no edge, so a second release in a row isn't reported as one.
  if (down == (control.value != 0)) return;
  control.value = down ? 1 : 0;
  (down ? control.pressed : control.released) = true;
  // A running count, by which Axis finds the later of two opposite keys.
  if (down) control.number = ++state().presses;
}

void Touch(const InputEvent& event) {
  auto& touches = state().touches;
  auto touch =
      std::find_if(touches.begin(), touches.end(), [&](const Pointer& t) { return t.id == event.id; });
  if (touch == touches.end()) {
    // A movement or release of a finger that isn't listed, for instance after a cancellation,
    // starts nothing.
    if (event.kind != Kind::TouchDown) return;
    // Starts at the event's own position, so the first contact adds nothing to moved.
    touch = touches.insert(touch, {.id = event.id, .position = event.position});
  }
  if (!touch->held && event.kind == Kind::TouchMove) return;  // AllCancelled has released it
  touch->moved += event.position - touch->position;
  touch->position = event.position;
  touch->held = event.kind != Kind::TouchUp;
  touch->pressed |= event.kind == Kind::TouchDown;
  touch->released |= event.kind == Kind::TouchUp;
}

void RemovePad(int id) {
  // Then only the controls that this pad used last are let go; what a player holds on another pad
  // stays held.
  std::erase_if(state().pads, [id](const Pad& pad) { return pad.id == id; });
  for (const char* button : kPadButtons)
    if (Known(button).pad == id) Press(button, false);
  for (const char* axis : kPadAxes)
    if (Known(axis).pad == id) Known(axis).value = 0;
  // The first of the remaining pads decides which button layout applies.
  SetPadKind(state().pads.empty() ? "" : state().pads.front().numbering);
}

// A resting stick sends small values all the time. They must not replace those of another pad's stick.
void MoveAxis(const InputEvent& event) {
  if (!IsControl(event.name)) return;
  Control& axis = Known(event.name);
  // The pad that moved the axis last may also bring it back to rest. Another one takes over only
  // beyond the dead zone: with 0.2, its 0.05 is ignored and its 0.5 accepted.
  if (event.id != axis.pad && std::abs(event.value) <= state().deadZone) return;
  axis.pad = event.id;
  axis.value = event.value;
}

void CancelAll() {
  State& s = state();
  // Makes Released and ButtonReleased answer false for this frame, so letting go this way triggers
  // nothing.
  s.cancelled = true;
  // Sticks are controls too, so their values return to 0 as well.
  for (const auto& [name, control] : s.controls) Press(name, false);
  for (Pointer& touch : s.touches) touch.held = false, touch.released = true;
}

void SetKeyboard(const std::string& letters) {
  auto& printed = state().printed;
  printed.clear();
  for (const char byte : letters) {
    // Bytes of the form 10xxxxxx continue a letter. "É" is C3 89: C3 starts a new entry and 89
    // joins it.
    const bool continues = (byte & 0xC0) == 0x80;  // the UTF-8 of the last letter
    if (!continues || printed.empty()) printed.emplace_back();
    printed.back() += byte;
  }
  ++state().keyboardChanges;
}

void MoveMouse(Vec2 to) {
  // Adds up, since several movements can fall into one frame.
  state().mouseMoved += to - state().mouse;
  state().mouse = to;
}

void Apply(const InputEvent& event) {
  State& s = state();
  switch (event.kind) {
    case Kind::PadButton:
      // Noted on presses only, so that RemovePad can tell whose button it is.
      if (event.down && IsControl(event.name)) Known(event.name).pad = event.id;
      [[fallthrough]];
    case Kind::Key:
      Press(event.name, event.down);
      break;
    case Kind::Text:
      s.typed += event.name;
      break;
    case Kind::PointerMove:
      MoveMouse(event.position);
      break;
    case Kind::PointerButton:
      // In full screen, X11 also reports a finger as a mouse, which presses where it last was.
      if (event.down && Known(kMouseButtons[event.id]).value != 0) break;
      // Moved first, so that the press happens at the event's place and not where the mouse was
      // before.
      MoveMouse(event.position);
      Press(kMouseButtons[event.id], event.down);
      break;
    case Kind::Wheel:
      // Turns add up within a frame; ForgetEdges sets the wheel back to 0, as it has no release.
      Known(kWheel).value += event.value;
      break;
    case Kind::TouchDown:
    case Kind::TouchMove:
    case Kind::TouchUp:
      Touch(event);
      break;
    case Kind::PadAdded:
      s.pads.push_back({event.id, event.name});
      // The pad connected first keeps deciding the layout when others join.
      SetPadKind(s.pads.front().numbering);
      break;
    case Kind::PadRemoved:
      RemovePad(event.id);
      break;
    case Kind::PadAxis:
      MoveAxis(event);
      break;
    case Kind::Keyboard:
      SetKeyboard(event.name);
      break;
    case Kind::AllCancelled:
      CancelAll();
      break;
  }
}

void ForgetEdges() {
  State& s = state();
  for (auto& [name, control] : s.controls) control.pressed = control.released = false;
  Known(kWheel).value = 0;
  s.typed.clear();
  s.cancelled = false;
  s.mouseMoved = {};
  // A lifted finger stays listed for the frame of its release, so the game can see it, and goes
  // now.
  std::erase_if(s.touches, [](const Pointer& touch) { return !touch.held; });
  for (Pointer& touch : s.touches) touch.pressed = touch.released = false, touch.moved = {};
}

void ListPointers() {
  State& s = state();
  s.pointers.clear();
  for (int button = 0; button < 3; ++button) {
    const Control& c = Known(kMouseButtons[button]);
    // The left button is listed even when idle, because it also stands for the mouse's position;
    // the others only while in use. Their ids are -1, -2 and -3, apart from the fingers', which
    // start at 0.
    if (button == 0 || c.value != 0 || c.pressed || c.released)
      s.pointers.push_back({-1 - button, s.mouse, s.mouseMoved, c.pressed, c.value != 0, c.released});
  }
  s.pointers.insert(s.pointers.end(), s.touches.begin(), s.touches.end());
  // Lets the game tell a real release from one forced by CancelAll.
  for (Pointer& pointer : s.pointers) pointer.cancelled = s.cancelled && pointer.released;
}

void KeepVibrating() {
  State& s = state();
  // Comes first, so that the next line finds a pad whenever there is a vibration.
  if (s.pads.empty()) s.vibration = {};
  // One call runs the motors for only a quarter of a second, so it is repeated each frame.
  if (s.vibration != Vec2{}) Rumble(s.pads.front().id, s.vibration.x, s.vibration.y);
}

// The button, key or finger that an event presses or releases; empty for other events.
std::string ButtonOf(const InputEvent& event) {
  if (event.kind == Kind::Key || event.kind == Kind::PadButton) return event.name;
  if (event.kind == Kind::PointerButton) return kMouseButtons[event.id];
  const bool isFinger = event.kind == Kind::TouchDown || event.kind == Kind::TouchUp;
  // Numbered, so that taps of different fingers are counted apart. These names aren't controls, so
  // EndsTap is false for fingers, and a finger may be pressed and released in one frame.
  return isFinger ? "finger " + std::to_string(event.id) : "";
}

// True when the event releases what was pressed in this frame: a touchpad's tap takes no time.
bool EndsTap(const InputEvent& event) {
  const std::string button = ButtonOf(event);
  return !event.down && IsControl(button) && Known(button).pressed;
}

// Of each button, keeps the first two taps that wait. On a slow computer, fast clicks would pile up, and the hero would
// go on striking for seconds after the last one.
void ForgetOldTaps() {
  constexpr int kKeptTaps = 2;
  const auto presses = [](const InputEvent& event) { return event.down || event.kind == Kind::TouchDown; };
  std::map<std::string, int> taps;
  auto& waiting = state().waiting;
  for (auto event = waiting.begin(); event != waiting.end(); ++event) {
    if (!presses(*event)) continue;
    const std::string button = ButtonOf(*event);
    // The next event of the same button tells whether this press has already ended.
    const auto next = std::find_if(event + 1, waiting.end(),
                                   [&](const InputEvent& later) { return ButtonOf(later) == button; });
    const bool isTap = next != waiting.end() && !presses(*next);  // otherwise, it is still held
    // Of three waiting clicks, the third goes with its release. A last press without a release
    // stays, or the button would not count as held.
    if (!isTap || ++taps[button] <= kKeptTaps) continue;
    // The later one first: erasing the press would make this iterator invalid.
    waiting.erase(next);
    event = waiting.erase(event) - 1;  // there are earlier taps
  }
}

// Applies the waiting events. Movements after a press wait for the next frame, so that the game finds the
// pointer where it was pressed. A press after a release waits, too: a pointer can be pressed only once in a frame.
// So does the end of a tap: keys and buttons are held for at least a frame.
void ApplyWaiting() {
  const auto events = std::exchange(state().waiting, {});
  bool pressed = false, released = false;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const Kind kind = events[i].kind;
    const bool moves = kind == Kind::PointerMove || kind == Kind::TouchMove;
    const bool presses = (kind == Kind::PointerButton && events[i].down) || kind == Kind::TouchDown;
    // Of a press, a movement and a release that arrive together, only the press is applied now.
    // The other two follow in the next frame, after its edges have been cleared.
    if ((pressed && moves) || (released && presses) || EndsTap(events[i])) {
      // The rest goes back to the front, ahead of whatever was sent while the events were applied,
      // so the order is kept.
      state().waiting.insert(state().waiting.begin(), events.begin() + static_cast<std::ptrdiff_t>(i),
                             events.end());
      return;
    }
    pressed |= presses;
    released |= (kind == Kind::PointerButton && !events[i].down) || kind == Kind::TouchUp ||
                kind == Kind::AllCancelled;
    Apply(events[i]);
  }
}

// The order matters: old edges go before new ones come, surplus taps before they are applied, and
// the pointers are copied from the finished state.
const Token eachFrame = World::Get().Join(Phase::Input, [] {
  ForgetEdges();
  ForgetOldTaps();
  ApplyWaiting();
  ListPointers();
  KeepVibrating();
});

// --- Bindings

std::string KnownControl(const nlohmann::json& name) {
  auto control = name.get<std::string>();
  // Caught in LoadBindings, which logs it and drops only the binding that names the control.
  if (!IsControl(control)) throw std::runtime_error("there is no control \"" + control + "\"");
  return control;
}

AxisBinding ParseAxis(const nlohmann::json& json) {
  AxisBinding binding;
  for (const auto& [part, value] : json.items()) {
    if (part == "axis")
      binding.axis = KnownControl(value);
    else if (part == "rest")
      binding.rest = value.get<float>();
    else if (part == "minus" || part == "plus")
      for (const auto& control : value)
        (part == "plus" ? binding.plus : binding.minus).push_back(KnownControl(control));
    else
      throw std::runtime_error("\"" + part + "\" means nothing here");
  }
  return binding;
}

ButtonBinding ParseButton(const nlohmann::json& json) {
  // A plain string holds for all pads; an object gives one control for each layout, such as "PS4"
  // or "Xbox".
  if (json.is_string()) return {{"", KnownControl(json)}};
  ButtonBinding binding;
  for (const auto& [numbering, control] : json.items()) binding[numbering] = KnownControl(control);
  return binding;
}

// Returns the binding of that name. Logs a missing one and returns null.
template <class Binding>
const Binding* Find(const ByName<Binding>& bindings, std::string_view name) {
  const auto found = bindings.find(name);
  // Points into the map, so it is valid only until the bindings are loaded again or reset.
  if (found != bindings.end()) return &found->second;
  LogOnce("No input is bound to \"" + std::string(name) + "\".");
  return nullptr;
}

// Stands for whatever is unknown or blocked: not held, no edges, value 0. Callers needn't test for
// null.
const Control kNone;

const Control& Get(std::string_view name, bool typing = false) {
  const auto found = state().controls.find(name);
  if (found != state().controls.end())
    return state().typing && !typing && found->second.isKey ? kNone : found->second;
  LogOnce("There is no control \"" + std::string(name) + "\".");
  return kNone;
}

// The control that a named button has on the current pad.
const Control& Button(std::string_view name) {
  const ButtonBinding* binding = Find(state().buttons, name);
  if (!binding) return kNone;
  // The entry for all pads wins. A button bound only by layout does nothing while no pad of such a
  // layout is current.
  auto control = binding->find("");
  if (control == binding->end()) control = binding->find(state().padKind);
  return control == binding->end() ? kNone : Get(control->second);
}

float BeyondDeadZone(float value) {
  const float zone = state().deadZone;
  const float beyond = std::abs(value) - zone;
  // Stretches the rest of the range so that it starts from 0 without a jump: with a zone of 0.2,
  // 0.6 gives 0.4 / 0.8 = 0.5. The sign is put back at the end.
  return beyond <= 0 ? 0 : std::copysign(std::min(beyond / (1 - zone), 1.0f), value);
}

}  // namespace

void Send(InputEvent event) { state().waiting.push_back(std::move(event)); }
// The end of a tap has to wait for the next frame, or the press would never be seen as held.
void SendNow(const InputEvent& event) { EndsTap(event) ? Send(event) : Apply(event); }

// --- Controls

bool IsControl(std::string_view name) { return state().controls.contains(name); }
bool Held(std::string_view control) { return Get(control).value != 0; }
bool Pressed(std::string_view control) { return Get(control).pressed; }
bool Released(std::string_view control) { return Get(control).released && !state().cancelled; }
bool Cancelled() { return state().cancelled; }

bool AnyPressed() {
  const State& s = state();
  const auto isPressed = [&](const auto& c) { return c.second.pressed && !(s.typing && c.second.isKey); };
  return std::any_of(s.controls.begin(), s.controls.end(), isPressed) ||
         std::any_of(s.touches.begin(), s.touches.end(), [](const Pointer& t) { return t.pressed; });
}

// The triggers are axes here and don't count.
bool AnyPadButtonHeld() {
  return std::any_of(std::begin(kPadButtons), std::end(kPadButtons),
                     [](const char* name) { return Held(name); });
}

void Consume() {
  // Later queries in this frame see no press, but the controls stay held. Touches and the list of
  // pointers keep their own flags.
  for (auto& [name, control] : state().controls) control.pressed = false;
}

const std::string& TypedText() { return state().typed; }

std::string_view PrintedOn(char key) {
  constexpr std::string_view kEnglish = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
  const auto& printed = state().printed;
  // Expects a capital from A to Z: 'C' gives 2. The view returned can point into printed, so it
  // shouldn't be kept beyond a change of keyboard.
  const auto place = static_cast<std::size_t>(key - 'A');
  return place < printed.size() ? printed[place] : kEnglish.substr(place, 1);
}
int KeyboardChanges() { return state().keyboardChanges; }

void SetTyping(bool typing) { state().typing = typing; }
// Passes typing as true, so these two still see the keys that Get hides from the game.
bool KeyHeld(std::string_view key) { return Get(key, true).value != 0; }
bool KeyPressed(std::string_view key) { return Get(key, true).pressed; }

// --- Named axes and buttons

bool LoadBindings(std::string_view json) {
  State& s = state();
  // The old bindings go first and don't come back if the new file is damaged.
  s.axes.clear();
  s.buttons.clear();
  bool sound = true;
  // Used in two layers: a faulty axis or button is logged and costs only itself, while a file that
  // can't be parsed or lacks a part ends the reading there.
  const auto attempt = [&](const std::string& what, const auto& read) {
    try {
      read();
    } catch (const std::exception& error) {
      LogError(what + ": " + error.what());
      sound = false;
    }
  };
  attempt("Input bindings", [&] {
    const auto file = nlohmann::json::parse(json);
    // At most 0.9, because BeyondDeadZone divides by 1 minus the zone.
    s.deadZone = std::clamp(file.at("deadZone").get<float>(), 0.0f, 0.9f);
    for (const auto& [name, binding] : file.at("axes").items())
      attempt("Input axis \"" + name + "\"", [&] { s.axes[name] = ParseAxis(binding); });
    for (const auto& [name, binding] : file.at("buttons").items())
      attempt("Input button \"" + name + "\"", [&] { s.buttons[name] = ParseButton(binding); });
  });
  return sound;
}

float Axis(std::string_view name) {
  const AxisBinding* binding = Find(state().axes, name);
  if (!binding) return 0;
  // Of two opposite keys, the last one counts: who turns quickly presses it before he lets go of the other.
  const auto last = [](const std::vector<std::string>& names) {
    int number = 0;
    for (const std::string& name : names)
      if (const Control& control = Get(name); control.value != 0) number = std::max(number, control.number);
    return number;
  };
  const int plus = last(binding->plus), minus = last(binding->minus);
  // Left pressed as number 7 and then right as 8 gives 1. Letting go of right gives -1 again, as
  // left is still held.
  float value = plus > minus ? 1 : plus < minus ? -1 : 0;
  // The wheel's value is a number of notches, so it has no dead zone and isn't limited to 1.
  if (binding->axis == kWheel)
    value += Known(kWheel).value;
  else if (!binding->axis.empty())
    value += BeyondDeadZone(Get(binding->axis).value);
  // Moves the resting point while 1 stays 1: with rest 0.25, an untouched axis gives 0.25 and a
  // full one 1.
  return binding->rest + value * (1 - binding->rest);
}

bool ButtonHeld(std::string_view name) { return Button(name).value != 0; }
bool ButtonPressed(std::string_view name) { return Button(name).pressed; }
bool ButtonReleased(std::string_view name) { return Button(name).released && !state().cancelled; }

// --- Pointers and pads

std::span<const Pointer> Pointers() { return state().pointers; }
Vec2 MousePosition() { return state().mouse; }
float Wheel() { return Known(kWheel).value; }
// A view of the live list, which the next events can change; it shouldn't be kept from frame to
// frame.
std::span<const Pointer> Touches() { return state().touches; }

std::vector<std::string> PadNames() {
  std::vector<std::string> names;
  for (const Pad& pad : state().pads) names.push_back(pad.numbering);
  return names;
}

void SetPadKind(const std::string& kind) {
  // Stored before the listeners are called, so that they already find the buttons of the new
  // layout. They are called even when the kind is the same.
  state().padKind = kind;
  PadKindSet()(kind);
}
Event<const std::string&>& PadKindSet() {
  // Kept outside State, so Reset doesn't remove its listeners.
  static Event<const std::string&> set;
  return set;
}

void Vibrate(float slow, float fast) {
  State& s = state();
  if (s.pads.empty()) return;
  // Remembered for KeepVibrating, which goes on until other strengths are set or no pad is left.
  s.vibration = {slow, fast};
  // Called here as well, because strengths of 0 must stop the motors and KeepVibrating skips them.
  Rumble(s.pads.front().id, slow, fast);
}

Vec2 Vibration() { return state().vibration; }

// Bindings, pads and waiting events go, too; the bindings must be loaded again before named axes
// and buttons work.
void Reset() { state() = State(); }

}  // namespace engine::input
