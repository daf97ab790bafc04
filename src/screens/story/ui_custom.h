// A picture of the story, in front of the game. Event scripts open, move and close it by its name; several can be open.
#pragma once

#include "data/story/event_data.h"
#include "engine/ui/picture.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UICustom : public UIBase {
 public:
  Ref<TextureWidget> imageSprite;
  RECORD(UICustom, imageSprite)

  std::shared_ptr<UIOperation> uiOperation;  // has opened the screen
  float closeTime = 0;                       // seconds since it was opened

  void Init(const Value::List& data) override;  // data: that operation
  void SetSprite();
  void Show() override;
  void OnUpdate() override;

  // Requests of scripts for the picture of that name; pictures of other names ignore them.
  void PicClose(const UIOperation& operation);
  void PicMove(const UIOperation& operation);

  void CheckClose(const UIOperation& operation);  // closes at once, or fades out
  Routine IEPicMove(Vec3 target, float seconds);

 private:
  bool closing_ = false;  // fades out; scripts still reach it
};

}  // namespace QV
