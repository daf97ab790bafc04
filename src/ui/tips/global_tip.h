// A question, or a message that waits until it has been read. UIService::ShowGlobalTip opens it.
#pragma once

#include <functional>
#include <string>

#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "ui/screen/ui_base.h"
#include "ui/tips/tip_records.h"

namespace QV {

class UIGlobalTip : public UIBase {
 public:
  Ref<ScrollBar> tipBar;
  Ref<ScrollView> tipScrollView;
  Ref<Label> lblTips;
  Ref<TextureWidget> icon;
  Ref<Label> fonttitle;
  Ref<Object> btnConfirm, btnCancle;
  RECORD(UIGlobalTip, tipBar, tipScrollView, lblTips, icon, fonttitle, btnConfirm, btnCancle)

  using UIBase::Show;
  // Only one of the actions runs, and only once. In the game, a message's action also runs when the message is closed
  // unread. An empty path means no picture.
  void Show(const std::string& title, const std::string& desc, GlobalTipType tipType, bool center,
            std::function<void()> confirm, std::function<void()> cancle, const std::string& texturePath);
  void SetDesc(const std::string& str);

  void ConfirmAct(Object* go);
  void CancleAct(Object* go);

  void Init(const Value::List& data) override;
  void HandleKeys() override;
  void OnClosed() override;

 private:
  void ShowKeys();
  void ShowKey(const Object& button, const std::string& padKey);
  void Answer(Object* button, std::function<void()> action);

  std::function<void()> cancle, confirm;
  Vec3 wordPlace_;  // of an answer, beside its pad button
};

}  // namespace QV
