// What the player wants: every question about input that the game asks, whichever device answers.
//
// In touch mode the touch controls answer for moving, X, Y and the cross; all else is asked of keyboard, mouse
// and pad. Of two devices the first to report anything answers. …Down: it was pressed in this frame; …Up:
// let go in this frame; neither: it is held.
#pragma once

#include "engine/math/vector.h"
#include "framework/singleton.h"

namespace QV {

class InputService : public SingletonComponent<InputService> {
 public:
  RECORD(InputService)

  // --- In the game
  static float GetMoveH(), GetMoveV();             // -1..1
  static bool CheckXDown(), CheckX();              // left mouse button: not over the user interface
  static bool CheckYDown(), CheckY(), CheckYUp();  // right mouse button
  static bool CheckOptionDown();                   // the menu: Escape or I
  static float GetCrossX(), GetCrossY();           // Z and C or the wheel; E and Q
  static bool CheckCrossYTop(), CheckCrossYBottom();
  static bool CheckRtGDown();  // G, or the right trigger as a button: true once each time it is pulled
  static bool CheckLBShiftDown(), CheckLBShift(), CheckLBShiftUp();
  static bool CheckRBAltDown(), CheckRBAlt(), CheckRBAltUp();
  static float CheckLTCtrl(), CheckRTTab();  // 0..1
  static Vec2 GetScreenClickPosition();      // the mouse; in touch mode the first finger, or 0, 0

  // --- On screens
  static bool CheckHandleKBOK();           // F
  static bool CheckHandleKBCancel();       // Escape
  static bool CheckHandleKBMouseCancel();  // or the right mouse button
  static bool CheckHandleKeyDown();        // any button of a pad is held

  // These hear nothing while a lesson or a question stands before the other screens, or the screen is covered.
  static bool CheckUIOK(), CheckUICancel();
  static bool CheckUIHandleYKeybordRDown(), CheckUIHandleYKeybordR(), CheckUIHandleYKeybordRUp();
  static bool CheckUIHandleXMouseDown();  // right mouse button
  static bool CheckUIHandleXDown(), CheckUIRightStickDown();

  // --- Devices
  // The pad was used last, or else keyboard and mouse, which have a cursor on the screen.
  static void ActiveHandler(bool flag);
  // The player has his hands off the characters: in no room, while a story plays, a screen stands before the game, or it
  // is paused. Whoever moves one asks. A script may take them, too, and gives them back by itself.
  static bool DisablePlayerInput();
  static void SetDisablePlayerInput(bool disable);

  // The pad shakes, when it is the device in use.
  void Viberate();  // for a moment
  void ViberateStart();
  void ViberateEnd();

  void OnUpdate() override;  // developer keys, and 0 for the other kind of pad

 private:
  Routine IEJoystickVibrate();

  static inline bool isRTOn = false;  // the right trigger is pulled
  static inline bool disablePlayerInput = false;
  int lastTouchCount = 0;
  static const PerRun perRun_;
};

}  // namespace QV
