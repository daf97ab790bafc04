// What scripts reach of what stands over the fight, of tips and lists.
#include "engine/core/makeable.h"
#include "ui/tips/tip_records.h"

namespace QV {

MAKEABLE(TextInfo)
MAKEABLE(MsgBoxPara)

}  // namespace QV
