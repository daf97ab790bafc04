// A lesson: one picture over the game, until the player has seen it. Not every lesson is meant for every device: one
// without a picture closes at once.
#pragma once

#include "data/enums/screens.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIGuide : public UIBase {
 public:
  Ref<Object> guideTexture;
  RECORD(UIGuide, guideTexture)

  EGameGuide eGameGuide = EGameGuide::None;

  void Init(const Value::List& data) override;  // given an EGameGuide
  void InitTip() override;
  void Show() override;
  void OnUpdate() override;
  void HandleKeys() override;
  void OnClick(Object* obj) override;
  void Close(Object* go) override;  // some lead to another
  void OnClosed() override;

 private:
  bool hasPicture_ = false;
  bool holdsFight = false;  // the game stands while he reads
};

}  // namespace QV
