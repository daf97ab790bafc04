// The game's screen: cooldowns, and the weapon that the hero chose.
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "engine/core/world.h"
#include "fx/go_cache_service.h"
#include "player/hero/doll.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "player/weapon_mgr.h"
#include "screens/ingame/ui_game.h"
#include "screens/ingame/ui_game_touch.h"

namespace QV {

namespace {

// Layouts of the magazine. The first row counts whose `atLeast` the capacity reaches.
struct BulletLayout {
  int atLeast;
  Vec2 icon, cell;
  int perLine;
};
constexpr int kMaxBullets = 100;  // more would not fit
constexpr BulletLayout kBulletLayouts[] = {
    {17, {10, 40}, {14, 50}, 12}, {9, {15, 40}, {22, 50}, 8}, {5, {25, 40}, {40, 50}, 4},
    {3, {30, 80}, {40, 80}, 4},   {0, {50, 80}, {80, 80}, 4},
};
constexpr BulletLayout kTouchBulletLayouts[] = {
    {17, {15, 40}, {20, 50}, 12},
    {9, {25, 40}, {30, 50}, 8},
    {5, {25, 80}, {30, 80}, 8},
    {0, {40, 80}, {60, 80}, 8},
};
const BulletLayout& LayoutFor(int capacity) {
  const bool touch = QVConfig::IsTouchMode();
  const BulletLayout* row = touch ? kTouchBulletLayouts : kBulletLayouts;
  while (capacity < row->atLeast) ++row;
  return *row;
}

// Returns the hero, or null while he has no chosen weapon.
const Hero* ArmedHero() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  return hero && hero->weaponConfigRefit && hero->weaponInfoRefit ? hero : nullptr;
}

}  // namespace

void UIGame::StartDodgeCD(float seconds) {
  dodgeCD.Run(this, Animate(Clock::Game, seconds, [this](float k) { SetDodgeFill(1 - k); }));
}

void UIGame::StartXCD(float seconds) {
  xCD.Run(this, Animate(Clock::Game, seconds, [this](float k) { SetXFill(1 - k); }));
}

void UIGame::StartYCD(float seconds) {
  if (QVConfig::IsTouchMode())
    yCD.Run(this, Animate(Clock::Game, seconds, [this](float k) { SetYFill(1 - k); }));
  StartBulletCD(seconds);
}

void UIGame::StartBulletCD(float seconds) {
  bulletCD.Run(this, Animate(Clock::Game, seconds, [this](float k) { SetBulletCD(1 - k); }));
}

void UIGame::DollCD(int dollIndex, float seconds) {
  if (dollIndex < 1 || dollIndex > static_cast<int>(dollArr.size())) return;
  Run(Animate(Clock::Game, seconds, [shade = dollArr[dollIndex - 1], dollIndex](float k) {
    const Doll* doll = GoCacheService::Instance()->GetDollByIndex(dollIndex);
    shade->fill = doll && doll->usable ? 0 : 1 - k;  // dolls in a new room are usable at once
  }));
}

void UIGame::SetDodgeFill(float fill) {
  dodgeMask->fill = fill;
  if (QVConfig::IsTouchMode()) uiTouch->SetDodgeFill(fill);
}

void UIGame::SetXFill(float fill) {
  nailGunMask->fill = fill;
  if (QVConfig::IsTouchMode()) uiTouch->SetXFill(fill);
}

void UIGame::SetYFill(float fill) { uiTouch->SetYFill(fill); }

void UIGame::SetBulletCD(float fill) {
  const Hero* hero = ArmedHero();
  if (!hero) return;
  const auto bullets = bulletGrid->Cells();
  for (std::size_t i = std::max(hero->weaponInfoRefit->bulletCount, 0); i < bullets.size(); ++i)
    if (auto* shade = bullets[i]->Child("shade")->Get<SpriteWidget>()) shade->fill = fill;
}

// --- The chosen weapon

void UIGame::RefreshBulletRefit() {
  const Hero* hero = ArmedHero();
  const std::uint32_t item = hero ? hero->weaponConfigRefit->weaponItemId : 0;
  const std::size_t style = item == EItemId::守护之誓改装 ? 0 : item == EItemId::娃娃改装 ? 1 : 2;
  for (std::size_t i = 0; i < weaponStyle.size(); ++i) weaponStyle[i]->SetActive(hero && i == style);
  const WeaponMgr* weapons = GameFacade::GetWeaponMgr();
  StartYCD(hero && weapons ? weapons->SecondsToLoad(*hero) : 0);
  InitBulletRefit();
  DisplayEnegyCollection(hero && hero->info && hero->info->harmCount > 0);
}

void UIGame::InitBulletRefit() {
  const Hero* hero = ArmedHero();
  if (!hero) return;
  const WeaponInfo& weapon = *hero->weaponInfoRefit;
  const std::uint32_t item = hero->weaponConfigRefit->weaponItemId;
  if (item == EItemId::娃娃改装) return InitRefitDollInfo(weapon.bulletCapacity);
  if (item != EItemId::守护之誓改装) return InitRefitJuJiInfo(weapon.bulletCount, weapon.bulletCapacity);
  const auto capacity = static_cast<float>(weapon.bulletCapacity);
  zhiYuanPingPic->fill = capacity > 0 ? weapon.bulletCount / capacity : 0;
}

void UIGame::InitRefitDollInfo(int dolls) {
  for (int i = 0; i < static_cast<int>(dollArr.size()); ++i) {
    dollArr[i]->object().parent()->SetActive(i < dolls);
    if (i >= dolls) continue;
    dollArr[i]->fill = 0;
    GoCacheService::Instance()->InitDoll(i + 1);
  }
  if (auto* row = weaponStyle[1]->FirstInChildren<Grid>(true)) row->Reposition();
}

void UIGame::InitRefitJuJiInfo(int bullets, int capacity) {
  capacity = std::clamp(capacity, 0, kMaxBullets);
  Object& row = bulletGrid->object();
  while (static_cast<int>(row.children().size()) < capacity) {
    const auto index = std::to_string(row.children().size());
    CloneEntry(*bulletTemplate, &row)->name = index;
  }
  const Hero* hero = ArmedHero();
  const std::string icon =
      hero && hero->weaponConfigRefit->weaponItemId == EItemId::盾牌改装 ? "shield" : "bullet";
  const BulletLayout& layout = LayoutFor(capacity);
  int index = 0;
  for (Object* bullet : row.children()) {
    bullet->SetActive(index < capacity);
    auto *picture = bullet->Get<SpriteWidget>(), *shade = bullet->Child("shade")->Get<SpriteWidget>();
    for (SpriteWidget* widget : {picture, shade}) widget->SetSize(layout.icon.x, layout.icon.y);
    picture->spriteName = icon;
    shade->spriteName = icon + "Shade";
    shade->fill = index < bullets ? 0 : 1;
    ++index;
  }
  bulletGrid->maxPerLine = layout.perLine;
  bulletGrid->cellWidth = layout.cell.x;
  bulletGrid->cellHeight = layout.cell.y;
  bulletGrid->Reposition();
}

}  // namespace QV
