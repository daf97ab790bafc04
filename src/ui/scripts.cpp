// Gives scripts access to the screens over the fight, to tips and to lists.
#include "engine/core/makeable.h"
#include "ui/tips/tip_records.h"

namespace QV {

MAKEABLE(TextInfo)
MAKEABLE(TextInfo, std::string)
MAKEABLE(TextInfo, std::string, int, int)
MAKEABLE(MsgBoxPara)
MAKEABLE(MsgBoxPara, std::uint32_t, std::uint32_t, std::uint32_t, GlobalTipType, std::function<void()>,
         std::function<void()>)

}  // namespace QV
