// The game's touch controls: a stick, and buttons that press the controls of their names, so that the characters read
// them like keys. Dodge, time stop and the buttons without a control call an operation below.
#pragma once

#include "engine/ui/controls.h"
#include "framework/names.h"

namespace QV {

class UIGame;

class UIGameTouch : public Component {
 public:
  Ref<Object> touchCopy;         // what only fights need
  Ref<Object> touchNotTimeStop;  // hidden while time is stopped
  Ref<TouchStick> touchJoystick;
  Ref<TouchButton> touchX, touchY, touchDodge, touchLB, touchQ;
  Ref<Object> touchInteractive, touchG, touchRt, touchMenu, touchMinimap;
  std::shared_ptr<Sprite> defaultX, defaultY;          // the hero's weapons
  std::shared_ptr<Atlas> skills;                       // pictures of the partner's skills, by name
  Ref<Object> joystickBg;                              // points in the stick's direction
  Ref<SpriteWidget> dodgeDisable, xDisable, yDisable;  // dark during their cooldowns
  RECORD(UIGameTouch, touchCopy, touchNotTimeStop, touchJoystick, touchX, touchY, touchDodge, touchLB, touchQ,
         touchInteractive, touchG, touchRt, touchMenu, touchMinimap, defaultX, defaultY, skills, joystickBg,
         dodgeDisable, xDisable, yDisable)

  void Init(UIGame& screen);
  void OnUpdate() override;
  void Display(bool flag);
  void EnableInput(bool flag);     // the controls stay visible
  bool ShowsTimeStop() const;      // true when the time stop button can be pressed
  void DisplayQTECopy(bool flag);  // true: the time stop button shows in any room; false: all as before
  void WaitForPrompt(bool waits);  // true: the controls take touches also while the player has no control
  void RefreshType();              // called in a new room
  void RefreshRefit();             // called for a new weapon
  void RefreshDiru(bool partnerOpen, bool timeStopOpen);
  void RefreshInteractive();
  void DisplayStopTime(bool flag);

  void EnableDodge(bool flag), EnableX(bool flag), EnableY(bool flag);
  void SetDodgeFill(float fill), SetXFill(float fill), SetYFill(float fill);

  // --- Called by the buttons
  void TouchJoystickSpeed(Vec2 speed);
  void TouchJoystickEnd();
  void DodgeDown();
  void InteractiveDown();
  void LBDown();
  void GDown();
  void RtDown();
  void OpenMenu();
  void SwitchMinimap();  // one tap shows it, the next one hides it
  void ShowMinimap(), HideMinimap();

 private:
  void RefreshSpecial();
  Ref<UIGame> uiGame;
  bool showsMinimap = false;
  bool enabled = true, forPrompt = false;
};

// Opens the ring of items under the finger, and uses the item over which the finger is lifted.
class TouchItemSelector : public Component {
 public:
  RECORD(TouchItemSelector)
  void OnPointerDown();
  void OnPointerUp();
  void OnDisable() override;  // the ring closes with its button

 protected:
  void OnCreate() override;
};

}  // namespace QV
