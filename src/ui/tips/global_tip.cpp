/*
 * Asks a question or shows a message, and runs the action that belongs to the answer. Init
 * prepares the buttons and the mediator; Show then stores the two actions and lays out the text
 * and the picture. Clicks and keys both end in Answer, which hands the chosen action to the
 * button's animation and closes the screen after it. OnClosed deals with a message that was closed
 * without an answer: a confirm that is still set tells it that there is something left to run.
 */
#include "ui/tips/global_tip.h"

#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/save_service.h"
#include "framework/helper/qv_helper.h"
#include "story/host/game_facade.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/global_proxy.h"

namespace QV {

constexpr float kTextWidthBesidePicture = 550;
constexpr float kScrollStep = -0.2f;

void UIGlobalTip::Init(const Value::List& data) {
  for (const auto& [button, operation] : {std::pair{btnConfirm, "ConfirmAct"}, {btnCancle, "CancleAct"}}) {
    RegisterClick(button.get(), operation);
    RegisterMouseHover(button.get());
  }
  // Read before ShowKeys, which moves the word to the button's origin when no pad is in use.
  if (const Object* word = btnConfirm->Find("word")) wordPlace_ = word->localPosition();
  ShowKeys();
  CurMediator = std::make_shared<UIGlobalMediator>(MediatorName("UIGlobalMediator_"), this);
  UIBase::Init({});
}

void UIGlobalTip::ShowKeys() {
  const bool aConfirms = SaveService::Instance()->GetConfirmStyle() == EConfirmStyle::A确认B取消;
  // The player's style swaps the letters; the buttons and their actions stay where they are.
  ShowKey(*btnConfirm, aConfirms ? "A" : "B");
  ShowKey(*btnCancle, aConfirms ? "B" : "A");
}

void UIGlobalTip::ShowKey(const Object& button, const std::string& padKey) {
  const bool byPad = QVConfig::handlerActive;
  ShowPart(&button, "keyboard", !byPad && !QVConfig::IsTouchMode());
  Object* word = button.Find("word");
  if (!word) return;
  SetText(word, "key", HandleInput::NameButtons(padKey));
  ShowPart(word, "icon", byPad);
  word->SetLocalPosition(byPad ? wordPlace_ : Vec3());
}

using Filling = void (UIGlobalTip::*)(const std::string&, const std::string&, GlobalTipType, bool,
                                      std::function<void()>, std::function<void()>, const std::string&);

void UIGlobalTip::Show(const std::string& title, const std::string& desc, GlobalTipType tipType, bool center,
                       std::function<void()> confirm, std::function<void()> cancle,
                       const std::string& texturePath) {
  this->confirm = std::move(confirm);
  this->cancle = std::move(cancle);
  btnCancle->SetActive(tipType == GlobalTipType::YesNo);
  if (tipType == GlobalTipType::Ok) {
    const Vec3 at = btnConfirm->localPosition();
    btnConfirm->SetLocalPosition({0, at.y, at.z});
  }
  fonttitle->text = QVHelper::BoldText(title);
  lblTips->align = center ? TextAlign::Center : TextAlign::Left;
  if (!texturePath.empty()) {
    icon->texture = TextureService::Instance()->LoadTextureFullPath(texturePath);
    // Keeps the picture's proportions: a width of 300 and a picture of 600 x 400 give a height of
    // 300 * 400 / 600 = 200. Without a texture the height stays as it was.
    if (const Texture* picture = icon->texture.get())
      icon->SetHeight(icon->Width() * static_cast<float>(picture->height()) /
                      static_cast<float>(picture->width()));
    icon->object().SetActive(true);
    lblTips->SetWidth(kTextWidthBesidePicture);
  }
  // Comes after the alignment is set, because SetDesc chooses the scroll position by it.
  SetDesc(desc);
}

void UIGlobalTip::SetDesc(const std::string& str) {
  lblTips->text = QVHelper::WrapLine(str);
  tipScrollView->ScrollTo({0, lblTips->align == TextAlign::Center ? 0.5f : 0});
}

void UIGlobalTip::HandleKeys() {
  ShowKeys();  // the device may have changed
  // A message has its cancel button hidden, so the cancel key does nothing there.
  if (InputService::CheckHandleKBMouseCancel() && btnCancle->active()) CancleAct(btnCancle.get());
  if (InputService::CheckHandleKBOK()) ConfirmAct(btnConfirm.get());
  const float v = HandleInput::GetRightStickV();
  // A stick at 0.5 changes the bar by 0.5 * -0.2 = -0.1 in each call.
  if (v != 0 && tipBar->visible()) tipBar->SetValue(tipBar->value() + v * kScrollStep);
}

void UIGlobalTip::ConfirmAct(Object* go) { Answer(go, confirm); }

void UIGlobalTip::CancleAct(Object* go) { Answer(go, cancle); }

void UIGlobalTip::Answer(Object* button, std::function<void()> action) {
  if (!button || !CanBeAnswered()) return;
  AnimaButton(button, [this, action = std::move(action)] {
    // Emptied before the action runs, whichever answer was given. Otherwise OnClosed could run it
    // a second time, or run it after a cancel that has no action of its own.
    confirm = nullptr;
    if (action) {
      action();
      PlayUISound(kChooseSound);
    }
    Close(nullptr);
  });
}

// The action of a message, such as a reward, also runs when a change of rooms closes the message unread.
void UIGlobalTip::OnClosed() {
  UIBase::OnClosed();
  const auto announced = std::exchange(confirm, nullptr);
  // A cancel action marks a real question; closing that one unread runs neither action.
  if (announced && !cancle && GameFacade::Get()) announced();
}

}  // namespace QV
