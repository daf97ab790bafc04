// A bar that fills while the player holds a button: to talk to the partner, or to leave a battle of the story.
#pragma once

#include "engine/core/object.h"
#include "engine/types/enum.h"
#include "engine/ui/bars.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(EOPType, None = 0, 迪鲁互动)

class OperationProgress : public Component {
 public:
  Ref<Object> opTip;  // its children are the hints, by their kind's name
  Ref<Object> allowLeavingGo;
  Ref<Slider> opBar;
  RECORD(OperationProgress, opTip, allowLeavingGo, opBar)

  void DisplayOperationProgress(bool flag, EOPType opType);
  void RefreshOperationProgress(float rate);  // 0 hides the bar, and leaves the hint

  // --- Leaving a battle. Once allowed, it stays so until the room is left.
  void ShowAllowLeaving();
  bool CheckLeavingInput();
  float bCount = 0;    // frames that the button was held; frames while aiming count less
  int bCountMax = 30;  // the player leaves when bCount exceeds it
  bool allowLeaving = false, leaveClicked = false;

  void OnCreate() override;
  void OnUpdate() override;

 private:
  void Leave();
  // The button was pressed for a menu, or in the fight before the player could leave. It must be released first. In
  // touch mode all fingers must, also after one of them has walked.
  bool isOtherPress_ = false;
  Vec3 place_;
};

}  // namespace QV
