// What others send for the short messages on the screen.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(GlobalTipType, YesNo = 0, Ok = 1)

constexpr int kTipColor = 1;  // of ShowFloatText, for what players read: light letters on a dark ground

// Body of "CV_GAME_INFO": a line in the middle of the game's screen.
struct TextInfo {
  std::string text;
  int size = 70;  // of the letters
  int bgStyle = 0;
};

// Body of "SHOW_GLOBAL_TIP", from the network: numbers of texts, 0 for none.
struct MsgBoxPara {
  std::uint32_t _desc = 0, _s1 = 0, _s2 = 0;
  GlobalTipType _tipType = GlobalTipType::YesNo;
  std::function<void()> _confirm, _cancle;
};

}  // namespace QV
