// A prompt that explains how to stop time. It holds the game until the player does so.
#pragma once

#include "data/enums/names.h"
#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class UIGameTouch;

class QTE : public Component {
 public:
  Ref<Slider> bar;
  Ref<Object> describe;
  Ref<Label> describeLeft, describeRight;
  Ref<SpriteWidget> describeIcon;
  RECORD(QTE, bar, describe, describeLeft, describeRight, describeIcon)

  EQTEType qteType = {};
  void Init(EQTEType type);
  void Refresh(float rate);
  void Close();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void ShowHint();
  bool HidesBehindScreen();
  void End();  // lets the game and the touch controls continue; does nothing the second time
  Ref<Panel> maskPanel;
  Ref<UIGameTouch> controls;  // null outside touch mode
  bool needStopGame = false;
  bool touchFlag = false;  // the button was visible before the prompt
};

}  // namespace QV
