#include "menus/pause/ui_menu.h"

#include <cmath>
#include <utility>

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "enemies/enemy_service.h"
#include "framework/timer_service.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kPauseDelaySeconds = 1;

struct Choice {
  const char* name;
  Ref<Object> UIMenu::*button;
  UIName screen;
};
// Counter-clockwise, beginning at the right.
constexpr Choice kRing[] = {
    {"NoteBtn", &UIMenu::btnNote, UIName::UILog},
    {"RoleBtn", &UIMenu::btnRole, UIName::UIRole},
    {"BagBtn", &UIMenu::btnBag, UIName::UIBag},
    {"IllustrationBtn", &UIMenu::btnIllustration, UIName::UIIllustration},
    {"SettingBtn", &UIMenu::btnSetting, UIName::UISetUp},
    {"MapBtn", &UIMenu::btnMap, UIName::UIMap},
};

}  // namespace

void UIMenu::Init(const Value::List& data) {
  UIBase::Init({});
  Run(PauseLater());
  isFighting = MapMgr::nowMapId != EGameMap::工坊二楼 && EnemyService::Instance()->FightGoesOn();
  InitCells(false);
  for (const Choice& choice : kRing) {
    const Ref<Object>& button = this->*choice.button;
    if (!IsUsable(button.get())) SetEntryLook(*button, EntryLook::Disabled);
  }
}

Routine UIMenu::PauseLater() {
  co_await Seconds{kPauseDelaySeconds};
  PauseDelay();
}

void UIMenu::PauseDelay() { HoldGame(); }

bool UIMenu::IsUsable(const Object* button) { return !isFighting || button == btnSetting.get(); }

// Each button has a sixth of the ring: the direction of the stick or keys selects the button. Keys select when they are
// pressed: nobody releases two in the same frame, and the last one would select its own button. Near its middle, a stick
// that springs back would select another one, too.
void UIMenu::HandleKeys() {
  const Vec2 way{InputService::GetMoveH(), InputService::GetMoveV()}, before = std::exchange(way_, way);
  const auto isPressed = [](float now, float last) { return now != 0 && now != last; };
  const bool selects = QVConfig::handlerActive ? way.Length() > QVConfig::JoystickThreashold
                                               : isPressed(way.x, before.x) || isPressed(way.y, before.y);
  if (selects) {
    constexpr float kSector = 360.0f / std::size(kRing);
    const float angle = std::fmod(AngleOf(way) + 360, 360.0f);
    const auto place = static_cast<std::size_t>(std::ceil((angle - kSector / 2) / kSector));
    const Ref<Object>& button = this->*kRing[place % std::size(kRing)].button;
    if (!HasFocus(button.get())) HandleUIInteractive(button->Get<UIInteractive>());
  }
  UIBase::HandleKeys();
}

// No steps from button to button: HandleKeys selects by direction.
UIInteractive* UIMenu::HandleUIInteractive(EDirection direction) { return nowUIInteractive.get(); }

bool UIMenu::CheckBack() { return InputService::CheckOptionDown(); }

void UIMenu::OnClick(Object* obj) { UIBase::OnClick(obj); }

void UIMenu::Trigger(Object* obj) {
  const auto choice =
      std::ranges::find_if(kRing, [&](const Choice& each) { return obj && obj->name == each.name; });
  if (choice == std::end(kRing) || !IsUsable(obj)) return;
  UIService::Instance()->OpenUI(choice->screen);
  Close(nullptr);
}

void UIMenu::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  if (!obj || !IsUsable(obj)) return;
  ShowPart(obj, "PickOn", isFocus);
  FocusScale(obj->Find("Sprite"), isFocus, true);
  if (isFocus) PlayUISound(kMoveSound);
}

}  // namespace QV
