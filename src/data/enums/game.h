// Running modes, items and sounds.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Normal play, or the test of a story flow or of an event script.
MEMBERS_OF(ERunningMode, None = 0, 正常运行, 测试流程, 测试演出)
MEMBERS_OF(EServerEnv, Prd = 0, Dev)

// Which of a pad's buttons confirms, and which cancels.
MEMBERS_OF(EConfirmStyle, A确认B取消 = 0, B确认A取消)

// An item's kind is that of the table with its id. Gold and experience have no items.
MEMBERS_OF(EItemType, None = 0, 消耗, 材料, 珍贵, 装备, 料理, 食谱, 饰品, 金币 = 11, 经验)

// Music, effects, voices, and the sounds of a place.
MEMBERS_OF(EAudioType, None = 0, 背景音, 音效, 配音, 环境音)

}  // namespace QV
