#include "menus/pause/ui_menu.h"

#include <cmath>

#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "enemies/enemy_service.h"
#include "framework/helper/qv_helper.h"
#include "framework/timer_service.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(UIMenu)

namespace {

constexpr float kFocusScale = 1.2f;
constexpr float kPauseAfter = 1;  // second

struct Choice {
  const char* name;
  Ref<Object> UIMenu::*button;
  UIName screen;
};
// Counter-clockwise, from the right
constexpr Choice kRing[] = {
    {"NoteBtn", &UIMenu::btnNote, UIName::UILog},
    {"RoleBtn", &UIMenu::btnRole, UIName::UIRole},
    {"BagBtn", &UIMenu::btnBag, UIName::UIBag},
    {"IllustrationBtn", &UIMenu::btnIllustration, UIName::UIIllustration},
    {"SettingBtn", &UIMenu::btnSetting, UIName::UISetUp},
    {"MapBtn", &UIMenu::btnMap, UIName::UIMap},
};

const Choice& ChoiceAt(float degrees) {
  constexpr float kSector = 360.0f / std::size(kRing);
  const float sector = std::ceil((degrees - kSector / 2) / kSector);  // 0 and 6 are both the first
  return kRing[static_cast<std::size_t>(std::max(sector, 0.0f)) % std::size(kRing)];
}

}  // namespace

void UIMenu::Init(const Value::List& data) {
  PATCHABLE(UIMenu::Init, data);
  cameraBlur = hasMask = maskClose = clickUses = true;
  customFocusScale = kFocusScale;
  UIBase::Init({});
  Run(PauseLater());
  isFighting = MapMgr::currentMapType == EMapType::副本 && MapMgr::nowMapId != EGameMap::工坊二楼 &&
               !EnemyService::Instance()->CheckEnemyAllDead();
  InitCells(false);
  for (const Choice& choice : kRing) {
    const Ref<Object>& button = this->*choice.button;
    if (Has(*this, button, choice.name) && !Usable(button.get())) DisableSprite(button->Find("Sprite"), true);
  }
}

Routine UIMenu::PauseLater() {
  PATCHABLE_ROUTINE(UIMenu::PauseLater);
  co_await Seconds{kPauseAfter};
  PauseDelay();
}

void UIMenu::PauseDelay() {
  PATCHABLE(UIMenu::PauseDelay);
  HoldGame();
}

bool UIMenu::Usable(const Object* button) {
  PATCHABLE(UIMenu::Usable, maybe(button));
  return !isFighting || button == btnSetting.get();
}

void UIMenu::HandleKeys() {
  PATCHABLE(UIMenu::HandleKeys);
  float h = InputService::GetMoveH(), v = InputService::GetMoveV();
  if (h == 0 && v == 0) h = HandleInput::GetCrossX(), v = HandleInput::GetCrossY();
  if (h != 0 || v != 0) {
    const float degrees = std::fmod(std::atan2(v, h) * 180 / std::numbers::pi_v<float> + 360, 360.0f);
    const Object* button = (this->*ChoiceAt(degrees).button).get();
    auto* cell = button ? button->Get<UIInteractive>() : nullptr;
    if (cell && cell != nowUIInteractive.get()) HandleUIInteractive(cell);
  }
  UIBase::HandleKeys();
}

bool UIMenu::CheckBack() {
  PATCHABLE(UIMenu::CheckBack);
  return InputService::CheckOptionDown() || InputService::CheckUICancel();
}

void UIMenu::OnClick(Object* obj) {
  PATCHABLE(UIMenu::OnClick, maybe(obj));
  UIBase::OnClick(obj);
}

void UIMenu::Trigger(Object* obj) {
  PATCHABLE(UIMenu::Trigger, maybe(obj));
  const auto choice =
      std::ranges::find_if(kRing, [&](const Choice& each) { return obj && obj->name == each.name; });
  if (choice == std::end(kRing) || !Usable(obj)) return;
  UIService::Instance()->OpenUI(choice->screen);
  Close(nullptr);
}

void UIMenu::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIMenu::OnFocus, maybe(obj), isFocus, pickOn);
  if (!obj || !Usable(obj)) return;
  if (Object* mark = obj->Find("PickOn")) mark->SetActive(isFocus);
  FocusScale(obj->Find("Sprite"), isFocus, true);
  if (isFocus) PlayUISound(kMoveSound);
}

}  // namespace QV
