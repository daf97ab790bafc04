#include "menus/making/ui_cooking.h"

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/items.h"
#include "data/tables/table_service.h"
#include "engine/core/random.h"
#include "engine/input/input.h"
#include "menus/item_lists.h"
#include "player/bag/bag_mgr.h"

namespace QV {

namespace {

// The right moment begins at some time between these, and ends when the dish burns.
constexpr float kEarliestSeconds = 2, kLatestSeconds = 4, kBurntSeconds = 5;
enum Pot { kIdle, kCooking, kReady, kFailed, kDone };  // the animator's "state"

}  // namespace

void UICooking::Init(const Value::List& data) {
  cookingAnimation->uiCooking = this;
  // It looks like a button, so a click on it takes the pot off, too.
  cookingAnimation->successButton->GetOrAdd<PointerTarget>()->clicked = [pot = cookingAnimation] {
    if (pot) pot->CookingResult();
  };
  UIMaking::Init(data);
}

bool UICooking::IsCooking() const { return cookingAnimation->isCooking; }

bool UICooking::SwitchTab(int tabIndex) { return !IsCooking() && UIMaking::SwitchTab(tabIndex); }

void UICooking::HandleKeys() {
  if (!IsCooking()) UIMaking::HandleKeys();
}

void UICooking::OnClick(Object* go) {
  if (!IsCooking()) UIMaking::OnClick(go);
}

void UICooking::Close(Object* go) {
  if (!IsCooking()) UIMaking::Close(go);
}

std::vector<Making> UICooking::Offers(int tab) const {
  std::vector<Making> offers;
  const BagMgr* bag = GameFacade::GetBagMgr();
  if (!bag) return offers;
  const auto rows = TableService::Instance()->GetRecipeTablesByType(tab);
  for (const auto& recipe : bag->GetItemListByType(EItemType::食谱))
    for (const RecipeTable* row : rows) {
      auto costs = row->id == recipe->itemId ? ReadItems(row->cookingIdName) : std::nullopt;
      if (costs)
        offers.push_back({row->id, row->name,
                          *ItemData::Create(row->itemId, row->cookingNum, EItemType::料理),
                          std::move(*costs)});
    }
  return offers;
}

void UICooking::StartMaking() {
  const Making* dish = Chosen();
  if (!dish) return;
  costs_ = Times(dish->costs, chooseNum);
  if (numParent) numParent->SetActive(false);
  Ask();  // the second press on the start button does not take the pot off
  cookingAnimation->StartCooking(
      ItemData::Create(dish->product.itemId, dish->product.num * chooseNum, dish->product.itemType));
}

// The costs are taken only now, so that nothing is lost when the game ends while the pot cooks.
void UICooking::Serve(const ItemData& dish) { Exchange(std::exchange(costs_, {}), dish); }

// --- The pot

void CookingAnimationController::StartCooking(const std::shared_ptr<ItemData>& itemData) {
  this->itemData = itemData;
  startTime = Random(kEarliestSeconds, kLatestSeconds);
  cookingTime = 0;
  isCooking = allowControl = true;
  isShine = false;
  animator->SetInt("state", kCooking);
  cookingButton->SetActive(false);
}

void CookingAnimationController::OnUpdate() {
  if (!allowControl) return;
  cookingTime += FrameTime();
  if (cookingTime >= kBurntSeconds) {
    isShine = false;
    return CookingResult();
  }
  if (cookingTime >= startTime && !isShine) {
    isShine = true;
    animator->SetInt("state", kReady);
    successButton->SetActive(true);
    if (auto* tip = successButton->FirstInChildren<AdapterTip>()) tip->Init();
  }
  const bool takesOff = QVConfig::IsTouchMode()
                            ? std::ranges::any_of(input::Touches(), &input::Pointer::pressed)
                            : InputService::CheckUIHandleXMouseDown();
  if (takesOff && uiCooking && uiCooking->CanBeAnswered()) CookingResult();
}

void CookingAnimationController::CookingResult() {
  allowControl = false;
  animator->SetInt("state", isShine ? kDone : kFailed);
  successButton->SetActive(false);
}

void CookingAnimationController::FinishCooking() {
  isShine = isCooking = allowControl = false;
  cookingTime = 0;
  animator->SetInt("state", kIdle);
  cookingButton->SetActive(true);
}

void CookingAnimationController::ActiveSuccess() {
  if (!isCooking) return;
  FinishCooking();
  if (uiCooking && itemData) uiCooking->Serve(*itemData);
}

void CookingAnimationController::UnActiveSuccess() {
  if (!isCooking) return;
  FinishCooking();
  constexpr auto kFailedDish = static_cast<std::uint32_t>(EItemId::失败的料理);
  if (uiCooking) uiCooking->Serve(*ItemData::Create(kFailedDish, 1, EItemType::料理));
}

}  // namespace QV
