// The developers' panel over the game: frame rate, jumps to every door and screen, and cheats. Visible while
// QVConfig::showDebug is set.
#pragma once

#include <string>

#include "framework/names.h"

namespace QV {

class UIGameDebug : public Component {
 public:
  RECORD(UIGameDebug)

  void OnUpdate() override;
  void OnGui() override;

 private:
  void ShowDoors();
  void ShowAttributes();
  void ShowWorld();
  void SendItem();

  // Only the first open one is shown.
  bool showDoor = false, showUI = false, showAttribute = false;
  bool showItemNote = false;
  std::string itemTypeStr, itemIdStr;

  float f_Fps = 0;
  double f_LastInterval = 0;  // when it was measured
  int i_Frames = 0;           // since then
};

}  // namespace QV
