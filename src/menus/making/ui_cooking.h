// Cooking: dishes out of what is in the bag, after recipes that are there, too. The player takes the pot off the fire
// at the right moment; otherwise it comes to nothing good.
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
  // Nothing else happens while something is on the fire.
  bool SwitchTab(int tabIndex) override;
  void HandleKeys() override;
  void OnClick(Object* go) override;
  void Close(Object* go) override;

  std::vector<Making> Offers(int tab) const override;
  void StartMaking() override;
  void Serve(const ItemData& dish);  // it is done: what it took is gone, and the player has it
  bool IsCooking() const;

 private:
  std::vector<std::shared_ptr<ItemData>> costs_;  // of what is on the fire; still in the bag
};

// The pot. Its animator's clips for the two ends call ActiveSuccess and UnActiveSuccess.
class CookingAnimationController : public Component {
 public:
  Ref<Animator> animator;
  Ref<Object> cookingButton;  // not seen while something cooks
  Ref<Object> successButton;  // seen while it is the right moment
  RECORD(CookingAnimationController, animator, cookingButton, successButton)

  Ref<UICooking> uiCooking;
  bool isCooking = false;
  bool allowControl = false;  // the player has not taken it off yet
  bool isShine = false;       // it is the right moment
  std::shared_ptr<ItemData> itemData;
  float cookingTime = 0, startTime = 0;  // seconds; the moment begins at startTime

  void StartCooking(const std::shared_ptr<ItemData>& itemData);
  void CookingResult();  // taken off, or forgotten
  void FinishCooking();
  void ActiveSuccess();
  void UnActiveSuccess();

  void OnUpdate() override;
};

}  // namespace QV
