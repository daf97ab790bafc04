#include "windows/messages.h"

#include "engine/core/world.h"
#include "framework/helper/ld_utils.h"

namespace Lodra {

using QV::LDUtils;

namespace {

void Play(const Ref<PositionTween>& tween) {
  if (!tween) return;
  tween->ResetToBeginning();
  tween->PlayForward();
}

}  // namespace

// --- MsgBox

MsgBox* MsgBox::getInstance() { return _instance.get(); }

void MsgBox::OnCreate() {
  UIWindow::OnCreate();
  _beDeleteWhenBackToLogin = false;
  _instance = this;
  object().SetActive(false);
}

void MsgBox::show(const std::string& str, ShowType type, Action callback, UI_LAYER layer,
                  Action cancelCallback) {
  if (_tip) _tip->text = str;
  if (callback_) {
    UIWindow::hide();
    _OpenAgain = true;
  }
  const int depth = static_cast<int>(layer);
  object().SetActive(true);
  object().SetLocalPosition({0, 0, -static_cast<float>(depth)});
  if (auto* panel = object().Get<Panel>()) panel->depth = depth;
  setWinAnimIgnoreTimeScale(World::Get().timeScale() != 1);
  show();
  hideAll();
  callback_ = std::move(callback);
  _cancelCallBack = std::move(cancelCallback);
  Object* buttons = type == ShowType::OK          ? _goOK.get()
                    : type == ShowType::YesCancel ? _goYesCancel.get()
                                                  : nullptr;
  if (buttons) buttons->SetActive(true);
}

void MsgBox::onOK() {
  if (const Action action = callback_) action();
  if (std::exchange(_OpenAgain, false)) return;
  hide();
  callback_ = nullptr;
}

void MsgBox::onCancel() {
  callback_ = nullptr;
  _OpenAgain = false;  // for the next question
  if (const Action action = std::exchange(_cancelCallBack, nullptr)) action();
  hide();
}

void MsgBox::hide() { UIWindow::hide(); }

void MsgBox::hideAll() {
  for (const auto& buttons : {_goOK, _goYesCancel})
    if (buttons) buttons->SetActive(false);
}

bool MsgBox::Visible() const { return object().activeSelf(); }

void MsgBox::resetWhenBackToLogin() { hide(); }

// --- WaitingWindow

void WaitingWindow::OnCreate() {
  _beDeleteWhenBackToLogin = false;
  object().SetActive(false);
}

void WaitingWindow::Wait(float showTipTime) {
  ++count;
  _time = 0;
  _tipShowTime = showTipTime;
  object().SetActive(true);
}

void WaitingWindow::OnUpdate() {
  if (_time > _tipShowTime && !isTipVisible()) setTipVisible(true);
  _time += FrameTime();
  if (_time <= _timeOut) return;
  if (AutoHideMsgBox* line = AutoHideMsgBox::getInstance())
    line->show(LDUtils::getLanguageString(_timeOutText));
  hide();
}

void WaitingWindow::hide() {
  if (--count <= 0) AllHide();
}

void WaitingWindow::AllHide() {
  object().SetActive(false);
  count = 0;
}

void WaitingWindow::resetWhenBackToLogin() { AllHide(); }

bool WaitingWindow::isTipVisible() const { return _back && _back->object().activeSelf(); }

void WaitingWindow::setTipVisible(bool visible) {
  if (_back) _back->object().SetActive(visible);
}

// --- Waiting

Waiting* Waiting::getInstance() { return _instance.get(); }

void Waiting::OnCreate() {
  _instance = this;
  WaitingWindow::OnCreate();
}

void Waiting::show() { show(true); }

void Waiting::show(bool showMsgVisible) { show("", 0.5f, showMsgVisible); }

void Waiting::show(const std::string& info, float showTipTime, bool showMsgVisible) {
  if (_text)
    _text->text = !info.empty() ? info : showMsgVisible ? LDUtils::getLanguageString("CodeItem145") : "";
  Wait(showTipTime);
  setTipVisible(false);
}

// --- NetWaiting

NetWaiting* NetWaiting::getInstance() { return _instance.get(); }

void NetWaiting::OnCreate() {
  _instance = this;
  _timeOut = 50000;
  _timeOutText = "CodeItem143";
  for (PositionTween* tween : object().InChildren<PositionTween>(true))
    (tween->group ? _tp2 : _tp1).push_back(tween);
  WaitingWindow::OnCreate();
}

void NetWaiting::show(const std::string& info, float showTipTime) {
  if (!object().activeSelf()) setTipVisible(false);
  Wait(showTipTime);
}

void NetWaiting::hide() {
  WaitingWindow::hide();
  if (count == 0) setTipVisible(false);
}

void NetWaiting::setTipVisible(bool visible) {
  WaitingWindow::setTipVisible(visible);
  if (!visible) return;
  for (const auto& tween : _tp1)
    if (tween) tween->ResetToBeginning();
}

void NetWaiting::OnUpdate() {
  WaitingWindow::OnUpdate();
  constexpr float kPairSeconds = 1 / 3.0f;
  constexpr std::size_t kPairCount = 6;
  _textTime += FrameTime();
  if (_textTime <= kPairSeconds) return;
  _textTime = 0;
  for (const auto* tweens : {&_tp2, &_tp1})
    if (_curTextId < tweens->size()) Play((*tweens)[_curTextId]);
  _curTextId = (_curTextId + 1) % kPairCount;
}

// --- AutoHideMsgBox

AutoHideMsgBox* AutoHideMsgBox::getInstance() { return _instance.get(); }

void AutoHideMsgBox::OnCreate() {
  _instance = this;
  object().SetActive(false);
}

void AutoHideMsgBox::show(const std::string& str) {
  constexpr float kPadding = 24;
  object().SetActive(true);
  if (_tip) _tip->text = str;
  if (auto* ground = object().FirstInChildren<SpriteWidget>(); ground && _tip)
    ground->SetWidth(_tip->Width() + kPadding);
  for (AlphaTween* tween : object().InChildren<AlphaTween>()) {
    tween->ResetToBeginning();
    tween->PlayForward();
  }
}

void AutoHideMsgBox::hideAll() {
  for (AlphaTween* tween : object().InChildren<AlphaTween>()) tween->ResetToBeginning();
  object().SetActive(false);
}

}  // namespace Lodra
