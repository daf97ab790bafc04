// The base of every screen. A new one is a name in UIName (data/enums/screens.h), a template of that name in
// content/Prefabs/UI, and a class that says what its cells do:
//
//   {"layer": "UI", "UIShop": {"FormMode": "Fix", "holdsPlayer": true, "hasMask": true, "clickUses": true}, "children": [
//     {"name": "buy", "template": "Prefabs/UI/SettingButton", "UIInteractive": {"y": 0}}, …]}
//
//   struct UIShop : UIBase { RECORD(UIShop) void Trigger(Object* cell) override; };   REGISTER(UIShop)
// The rest is done here: objects with a UIInteractive are its cells, which take the focus by keys, pad, mouse and
// touch; sliders and toggles on them answer the keys; a child named "返回" closes the screen.
//
// UIService opens and closes screens. Whatever a screen has to settle when it goes belongs in OnClosed, which
// runs once, whoever closed it. Its clocks are real time: it works while the game is paused.
#pragma once

#include <functional>
#include <string>

#include "data/enums/names.h"
#include "engine/facade/facade.h"
#include "engine/ui/panel.h"
#include "framework/names.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/screen/cell_grid.h"
#include "ui/screen/looks.h"
#include "ui/screen/widgets.h"

namespace QV {

class SceneProxy;
class UIService;

class UIBase : public Component {
 public:
  // --- Set in the template, or by a subclass before it calls Init
  UIFormMode FormMode = {};
  int depth = 1;                      // among the screens of its layer
  bool useAlpha = true;               // fades in
  float alphaTime = 0.2f;             // seconds
  bool useScale = false;              // grows in
  bool hasMask = false;               // a shade behind it, which keeps clicks and keys from what lies there
  bool maskClose = false;             // a click on the shade closes it
  bool hasOpenSound = true;           // function screens only
  bool hideInfoUI = false;            // function screens always do
  bool resetDepth = false;            // panels below it get the depths after its own; pop-ups always do
  bool cameraBlur = false;            // of the game's scene
  bool clickUses = false;             // a click uses a cell, too; else it only moves the focus there
  bool checkInteractiveExist = true;  // directions do nothing until a cell has the focus
  // What it is to the game, while it is open
  bool holdsPlayer = false;     // who leads nobody and sees no bars; the hero's death closes it
  bool holdsGame = false;       // which stands still behind it
  bool ofRoom = false;          // closes when the player leaves the room, as every pop-up does
  bool asks = false;            // stands before everything else until it has been answered
  bool continuesStory = false;  // the talk that opened it goes on when the player closes it
  float customFocusScale = ScreenConfig::uiFocusScale;
  float labelFocusAlpha = ScreenConfig::uiFocusAlpha;  // under the pointer
  Color spriteFocusColor = ScreenConfig::uiFocusColor, spritePickOnColor = ScreenConfig::uiNormalColor;
  RECORD(UIBase, FormMode, depth, useAlpha, alphaTime, useScale, hasMask, maskClose, hasOpenSound, hideInfoUI,
         resetDepth, cameraBlur, clickUses, checkInteractiveExist, holdsPlayer, holdsGame, ofRoom, asks,
         continuesStory, customFocusScale, labelFocusAlpha, spriteFocusColor, spritePickOnColor)

  // --- Its state
  UIName _UIName = {};
  SceneProxy* sceneProxy = nullptr;       // from before Init
  std::shared_ptr<Mediator> CurMediator;  // a subclass that hears something makes it before it calls Init
  Ref<Panel> basePanel;                   // on its root
  std::vector<Ref<Panel>> PanelList;      // below it
  Ref<Object> mask;
  Ref<AdapterTip> adapterTip;
  bool alphaEnd = false;    // has faded in
  bool tabOpening = false;  // a tab is being switched
  bool IsClosed() const;
  bool IsFuntionUI() const;  // one that is heard when it opens and closes

  // --- Its life, in this order
  // When it is opened, with what OpenUI was given. It may close itself in here.
  virtual void Init(const Value::List& data);
  virtual void InitTip();                // the key hints, a child named "按键提示"
  void InitHints(AdapterTip* tip);       // once; a touch on its "返回" closes the screen
  virtual void InitMobile();             // in touch mode
  virtual void Show();                   // before its first frame: how it appears
  virtual void Close(Object* go);        // the way out that its own buttons take
  virtual void CountsAsOpen(bool open);  // from before Init until before OnClosed
  // After it left the service, whichever way it went: closed by itself or others, replaced, or destroyed. Its
  // members can still be used, and other screens may be opened.
  virtual void OnClosed();

  // --- Mediator. A name for screens that can be open twice: MediatorName("UITextMediator_").
  static std::string MediatorName(const std::string& prefix);
  void RegisterMediator(std::shared_ptr<Mediator> mediator);
  void RemoveMediator(const std::string& name);

  // --- Look
  virtual void SetAlpha(float alpha);
  void DisplayInfoUI(bool flag);  // what the game shows of itself beside the screens
  void ResetPanel(Object* obj);   // panels below get the depths after its own, in their order
  void HoldGame();                // from now on
  void SetPanelZ();
  Routine ScaleUI(Ref<Object> transform, std::function<void()> callback);
  Routine AlphaUI(Ref<Object> transform, float start, float end, float seconds, std::function<void()> finish);

  // --- Events of widgets. Each calls the operation of that name: of this screen and with the widget's object,
  // unless told otherwise. Registered twice, it is called twice.
  void RegisterClick(Object* item, const std::string& name, Component* target = nullptr,
                     Object* argument = nullptr);
  void RegisterPress(Object* item, const std::string& name, Component* target = nullptr,
                     Object* argument = nullptr);
  void RegisterRelease(Object* item, const std::string& name, Component* target = nullptr,
                       Object* argument = nullptr);
  void RegisterMouseHoverOver(Object* item, const std::string& name, Component* target = nullptr,
                              Object* argument = nullptr);
  void RegisterMouseHoverOut(Object* item, const std::string& name, Component* target = nullptr,
                             Object* argument = nullptr);
  void RegisterDragOver(Object* item, const std::string& name, Component* target = nullptr,
                        Object* argument = nullptr);
  void RegisterDragOut(Object* item, const std::string& name, Component* target = nullptr,
                       Object* argument = nullptr);
  PointerBinding GetEventDelegate(Object* item, const std::string& name, Component* target = nullptr,
                                  Object* argument = nullptr);
  void RegisterMouseHover(Object* item);                   // OnHoverOver, OnHoverOut
  void RegisterMouseEvent(Object* item);                   // and OnClick
  void RegisterClickPress(Object* item);                   // OnClick, OnPress, OnRelease
  void RegisterHandlePick(UIInteractive* interactive);     // PickOn, EndPickOn
  void RegisterHandleTrigger(UIInteractive* interactive);  // Trigger
  void RegisterHandleEvent(UIInteractive* interactive);    // both
  void RegisterAllEvent(UIInteractive* interactive);       // and the mouse's
  // Replaces the one click handler of the child. Null, logged, when there is no such child.
  Object* RigisterButtonObjectEvent(const std::string& name, std::function<void()> handler);

  virtual void Trigger(Object* obj);      // a cell is used: a screen's rules begin here
  virtual void PickOn(Object* obj);       // a cell gains the focus
  virtual void EndPickOn(Object* obj);    // and loses it
  virtual void OnHoverOver(Object* obj);  // the mouse comes
  virtual void OnHoverOut(Object* obj);   // and goes
  virtual void OnClick(Object* obj);      // moves the focus there
  virtual void OnPress(Object* obj);
  virtual void OnRelease(Object* obj);

  // --- How focus shows. pickOn: the focus of keys and pads, else only the pointer.
  virtual void OnFocus(Object* obj, bool isFocus, bool pickOn);
  virtual void FocusScale(Object* obj, bool isFocus, bool pickOn);
  virtual void FocusLabel(Object* obj, bool isFocus, bool pickOn);
  virtual void FocusSprite(Object* obj, bool isFocus, bool pickOn);
  // By the child "bgPickOn". Widgets without one get a frame.
  void FocusBg(Object* obj, bool isFocus);
  void SetSpriteColor(Object* obj, const Color& color);
  void DisableLabel(Object* obj, bool isDisable);
  void DisableSprite(Object* obj, bool isDisable);
  void DisableWindowLabel(Object* obj, bool isDisable);
  void ActiveButton(Object* button, bool active, bool setCollider);  // colliders: whether it takes clicks
  // The button flashes, or nothing is seen; then it acts, on what was chosen when it was pressed: keys and clicks wait
  // meanwhile. Not after the screen has closed, and only once for a press that was meant as one: for a quarter of a
  // second the same button does not hear another.
  void AnimaButton(Object* button, std::function<void()> callback);
  void AnimaClick(Object* button, std::function<void()> callback);
  // A question takes no answer before it can have been read: whoever answers one asks for that. Each screen asks when it
  // opens, and one that goes on to another question asks anew.
  void Ask();
  bool CanBeAnswered() const;

  // By a finger or the left mouse button, and not while a pressed button flashes.
  bool CheckClickEffective();

  // --- Keys and pads
  // Not in touch mode, under a cover, while a pressed button flashes, or while another screen stands before it and keeps them.
  bool HearsKeys() const;
  // In every frame in which it hears them. Moves the focus, uses the cell that has it or turns its slider, and goes
  // back; nothing on a screen without cells and shade. A screen with keys of its own asks for them here, too.
  virtual void HandleKeys();
  virtual bool CheckBack();  // the player wants to go back
  virtual void Back();       // closes it
  void InputKey();           // moves the focus
  void ResetTimeCount(float ratio);

  // --- The cell that has the focus
  std::vector<Ref<UIInteractive>> interactives;
  CellGrid interactiveUIMap;
  Ref<UIInteractive> nowUIInteractive;
  bool HasFocus(const Object* obj) const;
  // All active cells below the screen, or below one part of it. Done after Init, unless Init has chosen some.
  void InitCells(bool focus, Object* part = nullptr);
  // These cells. With focus, the last cell marked defaultFocus gets it, else the first in the grid.
  void InteractiveUIInit(const std::vector<Ref<UIInteractive>>& cells, bool focus);
  virtual UIInteractive* HandleUIInteractive(EDirection direction);  // one step; returns where it is then
  virtual void HandleUIInteractive(UIInteractive* interactive);      // unless that cell is off
  bool SwitchToUIInteractive(int x, int y);
  UIInteractive* UIInteractiveUp();
  UIInteractive* UIInteractiveDown();
  UIInteractive* UIInteractiveLeft();
  UIInteractive* UIInteractiveRight();

  void OnStart() override;  // Show
  void OnUpdate() override;
  void OnDestroy() override;  // subclasses that override it call it

 private:
  friend class UIService;
  void Begin();  // after Init
  void Exit();   // everything that closing means; once
  void Register(PointerEvent event, Object* item, const std::string& name, Component* target,
                Object* argument);
  void SetFocus(UIInteractive* interactive);
  void Press(Object* button, bool flashes, std::function<void()> callback);
  Routine Act(Ref<Object> button, bool flashes, std::function<void()> callback);

  Ref<UIService> service_;  // that opened it
  FocusFrame focusFrame_;
  Ref<Object> pressed_;  // the last button that acted, and when
  double pressedAt_ = 0, askedAt_ = 0;
  bool closed_ = false, cellsGiven_ = false, flashes_ = false;
  AxisRepeat timeCountX{.crossStep = 1.5f}, timeCountY{.crossStep = 2};
};

}  // namespace QV
