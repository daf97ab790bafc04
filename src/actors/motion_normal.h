// The values that the notification "CV_GAME_MOTION" sends to the screens.
#pragma once

#include "engine/types/enum.h"

namespace QV {

NAMED_ENUM(MotionNormal, None = 0, 蓄力中 = 2, 蓄力满 = 3, 展示黑白相机 = 101, 隐藏黑白相机 = 102)

}  // namespace QV
