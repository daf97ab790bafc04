// The player's input, combined from all devices.
//
// In touch mode, the touch controls supply movement, X, Y and the vertical cross; everything else comes from keyboard,
// mouse and pad. The first device with an answer counts. …Down: pressed in this frame; …Up: released in this frame;
// neither: held.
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

  // False while a lesson or a question is open in front of the other screens, or the screen is covered.
  static bool CheckUIOK(), CheckUICancel();
  static bool CheckUIHandleYKeybordRDown(), CheckUIHandleYKeybordR(), CheckUIHandleYKeybordRUp();
  static bool CheckUIHandleXMouseDown();  // right mouse button
  static bool CheckUIHandleXDown(), CheckUIRightStickDown();

  // --- Devices
  // Sets the device in use: true for the pad, false for keyboard and mouse, which need the cursor.
  static void ActiveHandler(bool flag);
  // True when the player cannot control the characters: outside of rooms, in story scenes, behind a screen or a cover,
  // during a pause, or after SetDisablePlayerInput(true). Code that moves a character for the player checks this.
  static bool DisablePlayerInput();
  // True when a press can be meant for a person or thing in the room: the player has control, and has seen the room
  // for a moment. An earlier press was meant for the lesson, talk or loading screen that has just closed.
  static bool CanUseThings();
  // For scripts. It lasts until the next room, or until UIService::AllowPlayerInput.
  static void SetDisablePlayerInput(bool disable);

  // These vibrate the pad if it is the device in use.
  void Viberate();  // for a moment
  void ViberateStart();
  void ViberateEnd();

  void OnUpdate() override;  // also developer keys, and 0 to change the pad's numbering

 private:
  Routine IEJoystickVibrate();

  static inline bool isRTOn = false;  // the right trigger is pulled
  static inline bool disablePlayerInput = false;
  static inline double lastDisabled = -1;  // real time when the player last had no control
  int lastTouchCount = 0;
  static const PerRun perRun_;
};
extern template class SingletonComponent<InputService>;

}  // namespace QV
