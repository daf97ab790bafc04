// A lesson: one picture over the game, until the player has seen it. Not every lesson is meant for every device: one
// without a picture closes at once.
#pragma once

#include "data/enums/names.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIGuide : public UIBase {
 public:
  Ref<Object> guideTexture;
  RECORD(UIGuide, guideTexture)

  EGameGuide eGameGuide = {};

  void Init(const Value::List& data) override;  // data: an EGameGuide
  void InitTip() override;
  void Show() override;
  void OnUpdate() override;  // pauses a fight
  void HandleKeys() override;
  void OnPress(Object* obj) override;
  void OnClick(Object* obj) override;
  void Close(Object* go) override;  // one lesson opens another

 private:
  bool hasPicture_ = false;
  bool forPad_ = false;  // what the lesson says
};

}  // namespace QV
