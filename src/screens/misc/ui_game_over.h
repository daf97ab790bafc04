// Shown when the hero has died. Any key leads back to the title.
#pragma once

#include "engine/ui/text.h"
#include "ui/screen/ui_base.h"

namespace QV {

struct GameOverInfo {
  std::string title;
  int titleFontSize;
  TextAlign titleAlignment = TextAlign::Center;
  std::string content = {};  // below the title
  int contentFontSize = 60;
  float alphaTime = 0;  // seconds in which it fades in
};

class UIGameOver : public UIBase {
 public:
  RECORD(UIGameOver)

  bool clickFlag = false;  // the screen is about to leave for the title

  void Init(const Value::List& data) override;  // data: a GameOverInfo; destroys the room
  void OnUpdate() override;
  void BackHome();
};

}  // namespace QV
