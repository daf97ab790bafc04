// The comic words about a character's head.
#pragma once

#include "data/enums/names.h"

namespace QV {

MEMBERS_OF(EHeadWord, 默认 = 0, 击碎, 啪, 嗖, 嗵1, 嗵2, 噗, 感叹号, 滋啦, 唰, 咻, 哒, 叮, 突, 嘭)

}  // namespace QV
