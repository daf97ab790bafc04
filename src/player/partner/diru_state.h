// What the partner is busy with, as the game's screen shows it. The members' names are what the player reads.
#pragma once

#include "engine/types/enum.h"

namespace QV {

NAMED_ENUM(EDiruState, None = 0, 休息, 参战, 随行, 探索, 蹲防, 时停, 发呆)

}  // namespace QV
