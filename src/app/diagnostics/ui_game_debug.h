// The developers' panel over the game: speed, ways to every door and screen, and cheats. It shows while
// QVConfig::showDebug is on.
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

  // Only the first of these that is open shows.
  bool showDoor = false, showUI = false, showAttribute = false;
  bool showItemNote = false;
  std::string itemTypeStr, itemIdStr;

  float f_Fps = 0;
  double f_LastInterval = 0;  // when it was measured
  int i_Frames = 0;           // since then
};

}  // namespace QV
