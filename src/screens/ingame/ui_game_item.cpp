#include "screens/ingame/ui_game_item.h"

#include <algorithm>

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"
#include "framework/helper/qv_helper.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game.h"
#include "story/host/event_mgr.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/widgets.h"

namespace QV {

constexpr float kSlotSlideSeconds = 0.2f, kOpenSeconds = 0.1f;
constexpr double kStepInterval = 0.5;  // seconds

// Layout units
constexpr float kSlotDistance = 120;
constexpr float kRingRadius = 160;  // around the button
// The slots touch each other, so that a hasty thumb finds one.
constexpr Vec2 kTouchSize{220, 220};

constexpr float kFocusedScale = 1, kAsideScale = 0.6f, kRingScale = 0.7f;

constexpr Color kFrameColor{1, 1, 1, 0.4f}, kFocusFrameColor{1, 0.972549f, 0.76862746f, 1};

void UIGameItem::Init(UIGame& screen) {
  uiGame = &screen;
  for (int i = 0; i < kVisibleSlots; ++i) ItemPosFixed[i] = {static_cast<float>(i - 1) * kSlotDistance, 0, 0};
  listening_ = LocalizationService::onLanguageChanged.Add([this] { RefreshItems(); });
}

void UIGameItem::OnDestroy() { listening_.Remove(); }

void UIGameItem::InitTouch() {
  ItemFocus->SetActive(false);
  for (int i = 0; i < kVisibleSlots; ++i)
    ItemPosFixed[i] = Quat::AboutZ(static_cast<float>(1 - i) * 60) * Vec3{0, kRingRadius, 0};
  if (auto* anchor = object().Get<Anchor>()) anchor->SetEnabled(false);
  Display(false);
}

void UIGameItem::Display(bool flag) { object().GetOrAdd<OverFight>()->Show(flag); }

void UIGameItem::PlayEvent(const std::shared_ptr<EventData>& eventData) {
  PATCHABLE(UIGameItem::PlayEvent, maybe(eventData));
  GameFacade::GetEventMgr()->PlayEvent(eventData);
}

// --- Slots

void UIGameItem::RefreshItems() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  std::vector<std::uint32_t> ids;
  if (hero && hero->info)
    for (const auto& item : GameFacade::GetBagMgr()->GetItemListByIdList(hero->info->pocket.idList))
      ids.push_back(item->itemId);
  const int items = static_cast<int>(ids.size());
  while (ids.size() < kVisibleSlots) ids.push_back(0);
  const bool stay = std::ranges::equal(slots_, ids, {}, &Slot::itemId);
  if (!stay) {
    for (const Slot& slot : slots_) Destroy(slot.object.get());
    slots_.clear();
    for (const std::uint32_t id : ids) AddSlot(id);
  }
  for (int i = 0; i < static_cast<int>(slots_.size()); ++i) FillSlot(i);
  const int focused = std::clamp(CurrentItemIndex, 0, std::max(0, items - 1));
  if (stay && focused == CurrentItemIndex) return;  // keeps a slide that still runs, and an open ring
  CurrentItemIndex = focused;
  FocusItem(0);
}

void UIGameItem::AddSlot(std::uint32_t itemId) {
  Object* slot = CloneEntry(*ItemTemplate, &object());
  slot->name = std::to_string(itemId);
  slot->SetLocalScale({});
  slots_.push_back({slot, itemId});
  if (QVConfig::IsTouchMode()) {
    slot->GetOrAdd<PointerTarget>()->size = kTouchSize;
    uiGame->RegisterDragOver(slot, "DragOverItem", this);
    uiGame->RegisterDragOut(slot, "DragOutItem", this);
  }
}

void UIGameItem::FillSlot(int index) {
  const auto& [slot, itemId] = slots_[index];
  if (itemId == 0) return;
  Ref<TextureWidget> icon;
  Ref<Label> name, count;
  BindChildren(*slot, {{"icon", icon}, {"label", name}, {"num", count}});
  const ItemTable* row = TableService::GetItemTable(itemId);
  const auto item = GameFacade::GetBagMgr()->GetItemData(itemId);
  if (icon) icon->texture = QVConfig::GetItemTexture(itemId, row);
  if (row) Write(name, Say(row->name));
  Write(count, QVHelper::BoldText(std::to_string(item ? item->num : 0)));
}

void UIGameItem::FocusItem(int step) {
  const int count = static_cast<int>(slots_.size());
  const bool touch = QVConfig::IsTouchMode();
  const int first = touch ? 0 : CurrentItemIndex + count - 1;
  std::vector<int> seen(kVisibleSlots);
  for (int i = 0; i < kVisibleSlots; ++i) {
    seen[i] = (first + i) % count;
    SetItemDepth(seen[i], i + 1, false);
  }
  ShowPart(ItemFocus.get(), "key", slots_[CurrentItemIndex].itemId != 0);
  ScaleItem(step != 0 || touch ? kAsideScale : kFocusedScale, kAsideScale);
  move_.Run(this, MoveItem(seen));
}

void UIGameItem::ScaleItem(float focused, float others) {
  for (int i = 0; i < static_cast<int>(slots_.size()); ++i) {
    const bool seen = std::ranges::find(ItemShowSet, i) != ItemShowSet.end();
    const float scale = !seen ? 0 : i == CurrentItemIndex ? focused : others;
    SetScale(*slots_[i].object, scale);
  }
}

void UIGameItem::SetItemDepth(int index, int first, bool markFocus) {
  if (index < 0 || index >= static_cast<int>(slots_.size())) return;
  for (const char* name : {"bg", "itemFrame", "icon", "label", "num"}) {
    const Object* part = slots_[index].object->Child(name);
    if (auto* widget = part ? part->Get<Widget>() : nullptr) widget->depth = first++;
  }
  // Names beside the middle slot would be too small to read.
  ShowPart(slots_[index].object.get(), "label", markFocus || QVConfig::IsTouchMode());
  const Object* frame = slots_[index].object->Child("itemFrame");
  if (auto* widget = frame ? frame->Get<Widget>() : nullptr)
    widget->color = markFocus && index == CurrentItemIndex ? kFocusFrameColor : kFrameColor;
}

Routine UIGameItem::MoveItem(std::vector<int> to) {
  const bool touch = QVConfig::IsTouchMode();
  std::array<Vec3, kVisibleSlots> from;
  for (int i = 0; i < kVisibleSlots; ++i) from[i] = slots_[to[i]].object->localPosition();
  const auto slide = [this, from, to](float k) {  // named: see routine.h
    for (int i = 0; i < kVisibleSlots; ++i)
      slots_[to[i]].object->SetLocalPosition(from[i] + (ItemPosFixed[i] - from[i]) * k);
  };
  co_await Animate(Clock::Game, touch ? 0 : kSlotSlideSeconds, slide);
  ItemShowSet = to;
  ScaleItem(touch ? kAsideScale : kFocusedScale, kAsideScale);
  SetItemDepth(CurrentItemIndex, 11, true);
}

// --- The bar

void UIGameItem::OnUpdate() {
  if (!uiGame || QVConfig::IsTouchMode()) return;
  if (InputService::DisablePlayerInput() || IsFlat(object())) {
    isOnClik = false;  // a button that moves the focus of a screen must be released before it uses an item
    return;
  }
  if (!InputService::CheckCrossYBottom())
    isOnClik = true;
  else if (std::exchange(isOnClik, false))
    UseItemOfIndex();

  const double now = World::Get().GameTime();
  const float cross = InputService::GetCrossX();
  if (now - time <= kStepInterval || std::abs(cross) <= ScreenConfig::CrossThreashold) return;
  time = now;
  MonitorItem(cross > 0 ? 1 : -1);
}

void UIGameItem::MonitorItem(int step) {
  const int count = static_cast<int>(slots_.size());
  if (count == 0 || step == 0) return;
  CurrentItemIndex = (CurrentItemIndex + step + count) % count;
  FocusItem(step);
}

void UIGameItem::UseItemOfIndex() {
  if (!slots_.empty()) UseItem(slots_[CurrentItemIndex].itemId);
}

void UIGameItem::UseItem(std::uint32_t itemId) {
  if (itemId != 0) GameFacade::GetBagMgr()->UseItemById(itemId);
}

// --- The ring

void UIGameItem::ShowItemInMobile() {
  if (slots_.empty()) return;
  selectedItemId = 0;
  for (int i = 0; i < kVisibleSlots; ++i) uiGame->OnFocus(slots_[i].object.get(), false, false);
  Display(true);
  move_.Run(this, IEShowItem());
}

Routine UIGameItem::IEShowItem() {
  co_await Animate(Clock::Game, kOpenSeconds, [this](float k) {
    for (int i = 0; i < kVisibleSlots; ++i) {
      slots_[i].object->SetLocalPosition(ItemPosFixed[i] * k);
      SetScale(*slots_[i].object, kRingScale * k);
    }
  });
}

void UIGameItem::DragOverItem(Object* slot) {
  PATCHABLE(UIGameItem::DragOverItem, slot);
  const auto found = std::ranges::find(slots_, slot, [](const Slot& one) { return one.object.get(); });
  if (found == slots_.end() || found->itemId == 0) return;
  selectedItemId = found->itemId;
  uiGame->OnFocus(slot, true, false);
}

void UIGameItem::DragOutItem(Object* slot) {
  PATCHABLE(UIGameItem::DragOutItem, slot);
  if (selectedItemId == 0 || slot->name != std::to_string(selectedItemId)) return;
  selectedItemId = 0;
  uiGame->OnFocus(slot, false, false);
}

void UIGameItem::UseItemOfId() {
  const std::uint32_t chosen = std::exchange(selectedItemId, 0);
  if (!IsFlat(object())) UseItem(chosen);  // the ring is hidden when a dialogue began under the finger
}

}  // namespace QV
