// Shows that the player waits for the network. Whoever creates one calls Init, and stores it in UIService::_NetWaiting.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class TextureArrayAnimation;

class UINetWaiting : public Component {
 public:
  float showWaitTime = 1;  // seconds; shorter waits are not shown
  RECORD(UINetWaiting, showWaitTime)

  void Init();
  void Show(bool isShowText);
  void Hide();  // once for each Show

 private:
  Routine ShowLater();
  void Cover(float alpha);

  Ref<TextureWidget> sprite;
  Ref<TextureArrayAnimation> animation;
  Ref<SpriteWidget> mask;
  Ref<Label> netLabel;
  int count = 0;
};

}  // namespace QV
