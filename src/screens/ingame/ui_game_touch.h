// Everything that fingers can do in the game: a stick, and buttons that hold the controls of their names, so that the
// characters read them like keys. What is no control calls an operation below.
#pragma once

#include "engine/ui/controls.h"
#include "framework/names.h"

namespace QV {

class UIGame;

class UIGameTouch : public Component {
 public:
  Ref<Object> touchCopy;         // what only fights need
  Ref<Object> touchNotTimeStop;  // what has to wait while time is stopped
  Ref<TouchStick> touchJoystick;
  Ref<TouchButton> touchX, touchY, touchDodge, touchLB, touchQ;
  Ref<Object> touchInteractive, touchG, touchRt, touchMenu, touchMinimap;
  std::shared_ptr<Sprite> defaultX, defaultY;          // the hero's weapons
  std::shared_ptr<Atlas> skills;                       // the partner's, by their names
  Ref<Object> joystickBg;                              // points to where the stick leads
  Ref<SpriteWidget> dodgeDisable, xDisable, yDisable;  // dark as long as they cool down
  RECORD(UIGameTouch, touchCopy, touchNotTimeStop, touchJoystick, touchX, touchY, touchDodge, touchLB, touchQ,
         touchInteractive, touchG, touchRt, touchMenu, touchMinimap, defaultX, defaultY, skills, joystickBg,
         dodgeDisable, xDisable, yDisable)

  void Init(UIGame& screen);
  void OnUpdate() override;
  void Display(bool flag);
  void EnableInput(bool flag);     // they stay where they are
  bool ShowsTimeStop() const;      // its button can be pressed
  void DisplayQTECopy(bool flag);  // it can, wherever the player is; then all is as it was
  void RefreshType();              // another room
  void RefreshRefit();             // another weapon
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
  bool enabled = true, forCopy = false;
};

// Opens the ring of items under the finger, and uses the one where the finger leaves.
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
