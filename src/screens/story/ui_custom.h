// A picture of the story, before the game. Event scripts open it, move it and take it away by its name; several can be
// open.
#pragma once

#include "data/story/event_data.h"
#include "ui/screen/ui_base.h"

namespace engine {
class TextureWidget;
}

namespace QV {

class UICustom : public UIBase {
 public:
  RECORD(UICustom)

  Ref<TextureWidget> imageSprite;
  std::shared_ptr<UIOperation> uiOperation;  // that opened it
  float closeTime = 0;                       // seconds that it has been open

  void Init(const Value::List& data) override;  // given that operation
  void SetSprite();
  void Show() override;
  void OnUpdate() override;

  // What scripts ask of the picture of that name; other ones do nothing.
  void PicClose(const UIOperation& operation);
  void PicMove(const UIOperation& operation);

  void CheckClose(const UIOperation& operation);  // at once, or fading out
  Routine IEPicMove(Vec3 target, float seconds);

 private:
  bool closing_ = false;  // it fades out; scripts still reach it
};

}  // namespace QV
