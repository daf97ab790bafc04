// The items in the hero's pockets: a bar that is turned and used by the cross, or a ring around a finger.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class UIGame;

class UIGameItem : public Component {
 public:
  RECORD(UIGameItem)

  void Init(UIGame& screen);
  void InitTouch();
  void Display(bool flag);  // time stop hides it
  void RefreshItems();

  // --- By touch: the ring opens under the finger, which is lifted over what it wants
  void ShowItemInMobile();
  void UseItemOfId();
};

}  // namespace QV
