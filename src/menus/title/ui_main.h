// The title screen. Every game begins here, and returns here at its end.
#pragma once

#include "engine/graphics/sprite_renderer.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIMain : public UIBase {
 public:
  Ref<Object> anyKey, logo;
  Ref<Object> btnContinue, btnNew, btnSetting, btnExit, btnAbout, btnStore;
  Ref<Object> btnTestMovie, btnTestSave;  // lists for test builds
  Ref<Object> pitchOn;                    // marks the focused button
  Ref<Object> diruParent;                 // parent of the portrait
  RECORD(UIMain, anyKey, logo, btnContinue, btnNew, btnSetting, btnExit, btnAbout, btnStore, btnTestMovie,
         btnTestSave, pitchOn, diruParent)

  Ref<Object> button;  // parent of all buttons
  std::vector<Ref<SpriteRenderer>> coverControllerArr;

  // data: true to wait for any key before the buttons show.
  void Init(const Value::List& data) override;
  // Shows the buttons. Without any save a new game begins at once, except in test builds.
  void InitButton();
  void SetAlpha(float alpha) override;
  void OnUpdate() override;

  void Trigger(Object* obj) override;
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;
  void OnHoverOver(Object* obj) override;
  void OnHoverOut(Object* obj) override;
  void OnClick(Object* obj) override;

  // --- What the buttons do
  void NewGame(Object* go);       // asks first when an automatic save would be lost
  void BeginGame();               // runs only once
  void ContinueGame(Object* go);  // loads the automatic save
  void LoadFiles(Object* go);     // opens the list of saves
  void OpenGame();                // opens the game with the installed save
  void SettingGame(Object* go);
  void ExitGame(Object* go);  // asks first
  void OpenStore(Object* go);
  void TestSave(Object* go);
  void TestMovie(Object* go);

 private:
  void ShowTestTools();
  void LayOutForTouch();
  void TestKeys();

  bool btnNewClicked = false;
  int lastTouchCount = 0;
};

}  // namespace QV
