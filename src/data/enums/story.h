// How events of the story change the game.
#pragma once

#include "engine/core/enum.h"

namespace QV {

NAMED_ENUM(MotionMask, 淡入 = 0, 淡出, 立即黑屏, 立即淡出, 黑屏闪烁, 雪花屏打开, 雪花屏关闭)

}  // namespace QV
