// The partner's current activity, shown on the game's screen by the name of the member.
#pragma once

#include "engine/types/enum.h"

namespace QV {

NAMED_ENUM(EDiruState, None = 0, 休息, 参战, 随行, 探索, 蹲防, 时停, 发呆)

}  // namespace QV
