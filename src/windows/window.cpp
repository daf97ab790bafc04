#include "windows/window.h"

#include "app/host/game.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/helper/ld_utils.h"
#include "windows/messages.h"
#include "windows/window_manager.h"

namespace Lodra {

using QV::LDUtils;

static float Now() { return static_cast<float>(World::Get().RealTime()); }

// --- UIObject

void UIObject::OnCreate() {
  if (_winOpenAnimType == WinOpenAnimType::Pop) createPopAnim();
}

void UIObject::createPopAnim() {
  _openTa = object().Add<AlphaTween>();
  _openTa->duration = 1 / 6.0f;
  _openTa->from = 0.01f;
  _openTs = object().Add<ScaleTween>();
  _openTs->duration = 0.5f;
  _openTs->from = {0.6f, 0.6f, 0.6f};
  _openTs->curve = {{{0, 0, 2.987178f, 2.987178f},
                     {0.5285335f, 1.095492f, 0, 0},
                     {0.7976344f, 0.9515332f, 0, 0},
                     {1, 1, 0.5183413f, 0.5183413f}}};
  for (Tween* tween : {static_cast<Tween*>(_openTa.get()), static_cast<Tween*>(_openTs.get())}) {
    tween->realTime = false;
    tween->SetEnabled(false);
  }
  _openTs->finished.Add([self = Ref(this)] {
    if (self) self->onOpenAnimFinished();
  });
}

void UIObject::playPopAnim() {
  for (Tween* tween : {static_cast<Tween*>(_openTs.get()), static_cast<Tween*>(_openTa.get())}) {
    if (!tween) continue;
    tween->ResetToBeginning();
    tween->PlayForward();
  }
}

void UIObject::setWinAnimIgnoreTimeScale(bool isIgnore) {
  if (_winOpenAnimType != WinOpenAnimType::Pop) return;
  if (_openTa) _openTa->realTime = isIgnore;
  if (_openTs) _openTs->realTime = isIgnore;
}

void UIObject::show() {
  object().SetActive(true);
  if (_winOpenAnimType == WinOpenAnimType::Pop) playPopAnim();
}

void UIObject::hide() { object().SetActive(false); }

void UIObject::onMaskClose() { hide(); }

void UIObject::onOpenAnimFinished() {
  object().SetLocalScale({1, 1, 1});
  onOpenAnimFinishedCallback();
}

void UIObject::onOpenAnimFinishedCallback() {}

void CacheWinInfo::resumeWin() {
  if (_resume) _resume(*this);
}

// --- UIWindow

void UIWindow::OnCreate() {
  UIObject::OnCreate();
  regEvent();
}

void UIWindow::OnDestroy() { removeEvent(); }

void UIWindow::show() {
  showTimeBegin();
  UIObject::show();
  auto* manager = QV::Game::Get() ? QV::Game::Get()->findObject<UIWindowManager>() : nullptr;
  if (_hideOtherWindowWhenShow && !visible_ && manager) manager->hideOtherWindow(this);
  object().SetActive(true);
  if (_isHide3DObjectWhenVisible && !_customSet3DObjectVisible) LDUtils::set3DObjectVisible(false);
  visible_ = true;
}

void UIWindow::show(CacheWinInfo& info) { show(); }

void UIWindow::hide() {
  UIObject::hide();
  realHide();
}

void UIWindow::realHide() {
  object().SetActive(false);
  if (_isHide3DObjectWhenVisible) LDUtils::set3DObjectVisible(true);
  visible_ = false;
}

void UIWindow::setVisible(bool visible) {
  object().SetActive(visible);
  visible_ = visible;
}

bool UIWindow::isVisible() const { return visible_; }

void UIWindow::resetWhenBackToLogin() { hide(); }

std::shared_ptr<CacheWinInfo> UIWindow::saveState() { return nullptr; }

void UIWindow::JumpNextViwe() {}
void UIWindow::regEvent() {}
void UIWindow::removeEvent() {}
void UIWindow::finalize() {}

void UIWindow::showTimeBegin() {
  if (_showBeginTime == 0) _showBeginTime = Now();
}

void UIWindow::setShowTimeBegin(float time) { _showBeginTime = time; }

void UIWindow::showTimeEnd() {
  const float spent = Now() - _showBeginTime;
  if (spent <= 1 || spent >= 10) return;
  const std::string text = windowName + LDUtils::getLanguageString("CodeItem140");
  if (MsgBox* box = MsgBox::getInstance())
    box->show(text, MsgBox::ShowType::OK, nullptr, UI_LAYER::COMMON_UI);
  LogError(text);
}

std::shared_ptr<Atlas> UIWindow::getTemplateUIAtlas(const std::string& atlasName) const {
  for (const auto& atlas : atlas_)
    if (atlas && atlas->path.substr(atlas->path.rfind('/') + 1) == atlasName) return atlas;
  LogError("can't find atlas " + atlasName);
  return nullptr;
}

std::shared_ptr<Atlas> UIWindow::getTemplateUIAtlas(int index) const {
  if (index >= 0 && index < std::ssize(atlas_)) return atlas_[index];
  LogError("can't find atlas " + std::to_string(index));
  return nullptr;
}

}  // namespace Lodra
