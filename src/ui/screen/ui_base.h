// The base of every screen. A new one is a name in UIName (data/enums/screens.h), a template of that name in
// content/Prefabs/UI, and a class that says what its cells do:
//
//   {"layer": "UI", "UIShop": {"FormMode": "Fix", "holdsPlayer": true, "hasMask": true, "clickUses": true}, "children": [
//     {"name": "buy", "template": "Prefabs/UI/SettingButton", "UIInteractive": {"y": 0}}, …]}
//
//   struct UIShop : UIBase { RECORD(UIShop) void Trigger(Object* cell) override; };
//
// The base class does the rest: objects with a UIInteractive are the screen's cells, which take the focus by keys, pad,
// mouse and touch; sliders and toggles on them answer the keys; a child named "返回" closes the screen.
//
// UIService opens and closes screens. Clean-up belongs in OnClosed, which runs once, whoever closed the screen.
// Animations run in real time, so a screen works while the game is paused.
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
  bool hasMask = false;               // a shade behind it; keeps clicks and keys from what is there
  bool maskClose = false;             // a click on the shade closes it
  bool hasOpenSound = true;           // function screens only
  bool hideInfoUI = false;            // hides the game's own display; function screens always do
  bool resetDepth = false;            // panels below it get the depths after its own; pop-ups always do
  bool cameraBlur = false;            // blurs the game's scene
  bool clickUses = false;             // a click also uses a cell; false: it only moves the focus there
  bool checkInteractiveExist = true;  // directions do nothing until a cell has the focus
  // Effects on the game, while the screen is open
  bool holdsPlayer = false;     // the player controls nobody, sees no bars; the hero's death closes it
  bool holdsGame = false;       // pauses the game
  bool ofRoom = false;          // closes when the player leaves the room, as every pop-up does
  bool ofMenu = false;          // the menu, and what the player opens from it: closes when a talk begins
  bool asks = false;            // a question: in front of everything else until it is answered
  bool continuesStory = false;  // the dialogue that opened it continues when the player closes it
  float customFocusScale = ScreenConfig::uiFocusScale;
  float labelFocusAlpha = ScreenConfig::uiFocusAlpha;  // opacity of a label under the pointer
  Color spriteFocusColor = ScreenConfig::uiFocusColor, spritePickOnColor = ScreenConfig::uiNormalColor;
  RECORD(UIBase, FormMode, depth, useAlpha, alphaTime, useScale, hasMask, maskClose, hasOpenSound, hideInfoUI,
         resetDepth, cameraBlur, clickUses, checkInteractiveExist, holdsPlayer, holdsGame, ofRoom, ofMenu,
         asks, continuesStory, customFocusScale, labelFocusAlpha, spriteFocusColor, spritePickOnColor)

  // --- Its state
  UIName _UIName = {};
  SceneProxy* sceneProxy = nullptr;       // set before Init
  std::shared_ptr<Mediator> CurMediator;  // created before Init is called, by subclasses that listen
  Ref<Panel> basePanel;                   // on the screen's root
  std::vector<Ref<Panel>> PanelList;      // panels below the root
  Ref<Object> mask;
  Ref<AdapterTip> adapterTip;
  bool alphaEnd = false;    // has faded in
  bool tabOpening = false;  // a tab is being switched
  bool IsClosed() const;
  // True for the screens 180 to 249, which are heard when they open and close. UIService::HasFuntionUIOpened asks for
  // holdsPlayer instead.
  bool IsFuntionUI() const;

  // --- Life cycle, in this order
  // Called when the screen is opened, with the data given to OpenUI. The screen may close itself here.
  virtual void Init(const Value::List& data);
  virtual void InitTip();                // the key hints, a child named "按键提示"
  void InitHints(AdapterTip* tip);       // called once; a touch on the hint "返回" closes the screen
  virtual void InitMobile();             // in touch mode
  virtual void Show();                   // before the first frame: fades or grows in
  virtual void Close(Object* go);        // called by the screen's own buttons
  virtual void CountsAsOpen(bool open);  // true: before Init; false: before OnClosed
  // Called once after the service has removed the screen, whether it was closed, replaced or destroyed. Its members can
  // still be used, and other screens may be opened.
  virtual void OnClosed();

  // --- Mediator. A name for screens that can be open twice: MediatorName("UITextMediator_").
  static std::string MediatorName(const std::string& prefix);
  void RegisterMediator(std::shared_ptr<Mediator> mediator);
  void RemoveMediator(const std::string& name);

  // --- Look
  virtual void SetAlpha(float alpha);
  void DisplayInfoUI(bool flag);  // the game's own display beside the screens
  void ResetPanel(Object* obj);   // panels below get the depths after its own, in their order
  void HoldGame();                // pauses the game from now on
  void SetPanelZ();
  Routine ScaleUI(Ref<Object> transform, std::function<void()> callback);
  Routine AlphaUI(Ref<Object> transform, float start, float end, float seconds, std::function<void()> finish);

  // --- Events of widgets. The operation of that name is called on the target (default: this screen), with the argument
  // (default: the widget's object). An event registered twice calls it twice.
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
  void RegisterMouseEvent(Object* item);                   // those and OnClick
  void RegisterClickPress(Object* item);                   // OnClick, OnPress, OnRelease
  void RegisterHandlePick(UIInteractive* interactive);     // PickOn, EndPickOn
  void RegisterHandleTrigger(UIInteractive* interactive);  // Trigger
  void RegisterHandleEvent(UIInteractive* interactive);    // PickOn, EndPickOn, Trigger
  void RegisterAllEvent(UIInteractive* interactive);       // those, and the mouse's events
  // Replaces the only click handler of the child. Without such a child, it logs that and returns null.
  Object* RigisterButtonObjectEvent(const std::string& name, std::function<void()> handler);

  virtual void Trigger(Object* obj);      // a cell is used: a screen's rules begin here
  virtual void PickOn(Object* obj);       // a cell gains the focus
  virtual void EndPickOn(Object* obj);    // a cell loses the focus
  virtual void OnHoverOver(Object* obj);  // the mouse enters
  virtual void OnHoverOut(Object* obj);   // the mouse leaves
  virtual void OnClick(Object* obj);      // moves the focus there
  virtual void OnPress(Object* obj);
  virtual void OnRelease(Object* obj);

  // --- How focus shows. pickOn: the focus of keys and pads, else only the pointer.
  virtual void OnFocus(Object* obj, bool isFocus, bool pickOn);
  virtual void FocusScale(Object* obj, bool isFocus, bool pickOn);
  virtual void FocusLabel(Object* obj, bool isFocus, bool pickOn);
  virtual void FocusSprite(Object* obj, bool isFocus, bool pickOn);
  // Shows focus by the child "bgPickOn". Widgets without one get a frame.
  void FocusBg(Object* obj, bool isFocus);
  void SetSpriteColor(Object* obj, const Color& color);
  void DisableLabel(Object* obj, bool isDisable);
  void DisableSprite(Object* obj, bool isDisable);
  void DisableWindowLabel(Object* obj, bool isDisable);
  void ActiveButton(Object* button, bool active, bool setCollider);  // setCollider: also enables its clicks
  // Both run the callback after a moment: AnimaButton makes the button flash, AnimaClick shows nothing. Keys and clicks
  // wait meanwhile, and a closed screen does not act. Two presses of a button within a quarter of a second count as
  // one, and so does a second press before CanBeAnswered is true.
  void AnimaButton(Object* button, std::function<void()> callback);
  void AnimaClick(Object* button, std::function<void()> callback);
  void AllowRepeat();  // the next press of that button counts, however soon it follows
  // Ask starts the short time in which a question is read; until it is over, CanBeAnswered is false and answers are
  // ignored. Every screen calls Ask when it opens, and again when it shows another question.
  void Ask();
  bool CanBeAnswered() const;

  // True for a finger or the left mouse button, unless a pressed button still flashes or another screen is in front.
  bool CheckClickEffective();

  // --- Keys and pads
  // False in touch mode, under a cover, while a pressed button flashes, and while another screen in front keeps the
  // keys.
  bool HearsKeys() const;
  // Called every frame while HearsKeys is true. Moves the focus, uses the focused cell or turns its slider, and goes
  // back; does nothing on a screen without cells and shade. A screen with keys of its own polls them here, too.
  virtual void HandleKeys();
  virtual bool CheckBack();  // the player wants to go back
  virtual void Back();       // closes the screen
  void InputKey();           // moves the focus
  void ResetTimeCount(float ratio);

  // --- The cell that has the focus
  std::vector<Ref<UIInteractive>> interactives;
  CellGrid interactiveUIMap;
  Ref<UIInteractive> nowUIInteractive;
  bool HasFocus(const Object* obj) const;
  // Takes all active cells below the screen, or below one part of it. Called after Init, unless Init has chosen cells.
  void InitCells(bool focus, Object* part = nullptr);
  // Takes these cells. With focus, the last cell marked defaultFocus gets it, else the first in the grid.
  void InteractiveUIInit(const std::vector<Ref<UIInteractive>>& cells, bool focus);
  virtual UIInteractive* HandleUIInteractive(EDirection direction);  // one step; returns the focused cell
  virtual void HandleUIInteractive(UIInteractive* interactive);      // to that cell, unless inactive
  bool SwitchToUIInteractive(int x, int y);
  UIInteractive* UIInteractiveUp();
  UIInteractive* UIInteractiveDown();
  UIInteractive* UIInteractiveLeft();
  UIInteractive* UIInteractiveRight();

  void OnStart() override;  // calls Show
  void OnUpdate() override;
  void OnDestroy() override;  // subclasses that override it call it

 private:
  friend class UIService;
  void Begin();  // called after Init
  void Exit();   // does all that closing needs, once
  void Register(PointerEvent event, Object* item, const std::string& name, Component* target,
                Object* argument);
  void SetFocus(UIInteractive* interactive);
  void Press(Object* button, bool flashes, std::function<void()> callback);
  Routine Act(Ref<Object> button, bool flashes, std::function<void()> callback);

  Ref<UIService> service_;  // has opened the screen
  FocusFrame focusFrame_;
  Ref<Object> pressed_;  // last button that was pressed, and when
  double pressedAt_ = 0, askedAt_ = 0;
  bool closed_ = false, cellsGiven_ = false, flashes_ = false;
  AxisRepeat timeCountX{.crossStep = 1.5f}, timeCountY{.crossStep = 2};
};

}  // namespace QV
