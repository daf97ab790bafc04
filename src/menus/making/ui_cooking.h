// Cooking: makes dishes from items and recipes in the bag. The player has to take the pot off the fire at the right
// moment; otherwise the dish fails.
#pragma once

#include "engine/animation/animator.h"
#include "menus/making/ui_making.h"

namespace QV {

class CookingAnimationController;

class UICooking : public UIMaking {
 public:
  Ref<CookingAnimationController> cookingAnimation;
  RECORD(UICooking, cookingAnimation)

  void Init(const Value::List& data) override;
  // While something cooks, these do nothing.
  bool SwitchTab(int tabIndex) override;
  void HandleKeys() override;
  void OnClick(Object* go) override;
  void Close(Object* go) override;

  std::vector<Making> Offers(int tab) const override;
  void StartMaking() override;
  void Serve(const ItemData& dish);  // called at the end: takes the costs from the bag, and adds the dish
  bool IsCooking() const;

 private:
  std::vector<std::shared_ptr<ItemData>> costs_;  // for what cooks now; still in the bag
};

// The pot. Its animator's clips for success and failure call ActiveSuccess and UnActiveSuccess.
class CookingAnimationController : public Component {
 public:
  Ref<Animator> animator;
  Ref<Object> cookingButton;  // hidden while something cooks
  Ref<Object> successButton;  // shown during the right moment
  RECORD(CookingAnimationController, animator, cookingButton, successButton)

  Ref<UICooking> uiCooking;
  bool isCooking = false;
  bool allowControl = false;  // the pot is still on the fire
  bool isShine = false;       // the right moment has come
  std::shared_ptr<ItemData> itemData;
  float cookingTime = 0, startTime = 0;  // seconds since the start; the right moment begins at startTime

  void StartCooking(const std::shared_ptr<ItemData>& itemData);
  void CookingResult();  // the pot was taken off, or forgotten
  void FinishCooking();
  void ActiveSuccess();
  void UnActiveSuccess();

  void OnUpdate() override;
};

}  // namespace QV
