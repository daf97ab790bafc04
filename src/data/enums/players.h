// The player's characters, and the player's own nature.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Players: 1 to 99. The partner is 2 in her first style and 51 in her second.
MEMBERS_OF(EPlayerId, None = 0, 瓦德 = 1, 红莲 = 2, 凯夏 = 3, 浮叶 = 51, 浮叶刀偶 = 98)

// The player's own nature: the first three are the hero's, the others his partner's.
MEMBERS_OF(EAttributeType, None = 0, 街头习性, 理性思考, 热血笨蛋, 偷窃, 感知, 砍价)

}  // namespace QV
