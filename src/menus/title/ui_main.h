// The title. Every game begins here, and whoever leaves one comes back.
#pragma once

#include "engine/graphics/sprite_renderer.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIMain : public UIBase {
 public:
  Ref<Object> anyKey, logo;
  Ref<Object> btnContinue, btnNew, btnSetting, btnExit, btnAbout, btnStore;
  Ref<Object> btnTestMovie, btnTestSave;  // in test builds: drop-down lists
  Ref<Object> pitchOn;                    // stands on the button that has the focus
  Ref<Object> diruParent;                 // the portrait goes here
  RECORD(UIMain, anyKey, logo, btnContinue, btnNew, btnSetting, btnExit, btnAbout, btnStore, btnTestMovie,
         btnTestSave, pitchOn, diruParent)

  Ref<Object> button;  // all buttons stand below it
  std::vector<Ref<SpriteRenderer>> coverControllerArr;

  // Given whether it waits for any key before it shows its buttons.
  void Init(const Value::List& data) override;
  // Without a save there is nothing to choose: a new game begins, except in test builds.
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
  void NewGame(Object* go);       // asks first when that would cost an automatic save
  void BeginGame();               // once
  void ContinueGame(Object* go);  // from the automatic save
  void LoadFiles(Object* go);     // lets the player choose a save
  void OpenGame();                // with the save that is installed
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
