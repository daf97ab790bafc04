// Data of notifications that show short messages.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(GlobalTipType, YesNo = 0, Ok = 1)

constexpr int kTipColor = 1;  // colour number for ShowFloatText: light letters on a dark plate, for players

// Body of "CV_GAME_INFO": a line in the middle of the game's screen.
struct TextInfo {
  std::string text;
  int size = 70;  // size of the letters
  int bgStyle = 0;
};

// Body of "SHOW_GLOBAL_TIP", from the network: ids of texts, 0 for none.
struct MsgBoxPara {
  std::uint32_t _desc = 0, _s1 = 0, _s2 = 0;
  GlobalTipType _tipType = GlobalTipType::YesNo;
  std::function<void()> _confirm, _cancle;
};

}  // namespace QV
