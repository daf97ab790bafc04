// Messages for windows: a question, two waiting signs, and a line that disappears by itself. The scene holds one of
// each, hidden until it is needed.
#pragma once

#include "engine/ui/label.h"
#include "windows/window_manager.h"

namespace Lodra {

class MsgBox : public UIWindow {
 public:
  enum class ShowType { OK, YesCancel, EscCancel };
  using Action = std::function<void()>;

  Ref<Label> _tip;
  Ref<Object> _goOK, _goYesCancel;  // the buttons, which call onOK and onCancel
  RECORD(MsgBox, _tip, _goOK, _goYesCancel)

  static MsgBox* getInstance();
  using UIWindow::show;
  void show(const std::string& str, ShowType type, Action callback, UI_LAYER layer,
            Action cancelCallback = nullptr);
  void onOK();  // keeps the box open when the action calls show
  void onCancel();
  void hide() override;
  void hideAll();  // hides the buttons
  bool Visible() const;
  void resetWhenBackToLogin() override;
  void OnCreate() override;

 private:
  static inline Ref<MsgBox> _instance;
  bool _OpenAgain = false;
  Action callback_, _cancelCallBack;
};

// Shown until hide was called as often as show. The tip appears after a delay.
class WaitingWindow : public UIWindow {
 public:
  Ref<Label> _text;
  Ref<Widget> _back;  // the tip
  RECORD(WaitingWindow, _text, _back)

  int count = 0;  // calls of show without a hide

  using UIWindow::show;
  void hide() override;
  void AllHide();
  bool isTipVisible() const;
  virtual void setTipVisible(bool visible);
  void resetWhenBackToLogin() override;
  void OnCreate() override;
  void OnUpdate() override;

 protected:
  void Wait(float showTipTime);
  float _time = 0, _tipShowTime = 1, _timeOut = 15;  // seconds
  const char* _timeOutText = "XXX";
};

class Waiting : public WaitingWindow {
 public:
  RECORD(Waiting)
  static Waiting* getInstance();
  using WaitingWindow::show;
  void show() override;
  void show(bool showMsgVisible);
  void show(const std::string& info, float showTipTime, bool showMsgVisible);
  void OnCreate() override;

 private:
  static inline Ref<Waiting> _instance;
};

class NetWaiting : public WaitingWindow {
 public:
  RECORD(NetWaiting)
  static NetWaiting* getInstance();
  using UIWindow::show;
  void show(const std::string& info, float showTipTime);
  void hide() override;
  void setTipVisible(bool visible) override;
  void OnCreate() override;
  void OnUpdate() override;

 private:
  static inline Ref<NetWaiting> _instance;
  std::vector<Ref<PositionTween>> _tp1, _tp2;  // played in pairs, one after the other
  std::size_t _curTextId = 0;
  float _textTime = 0;
};

class AutoHideMsgBox : public Component {
 public:
  Ref<Label> _tip;
  RECORD(AutoHideMsgBox, _tip)

  static AutoHideMsgBox* getInstance();
  void show(const std::string& str);
  void hideAll();
  void OnCreate() override;

 private:
  static inline Ref<AutoHideMsgBox> _instance;
};

}  // namespace Lodra
