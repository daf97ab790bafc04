// Fields of timers for scripts.
#include "engine/core/reachable.h"
#include "framework/timer_service.h"

namespace QV {

REACHABLE(Timer, AS(b_loop, "Isloop"))

}  // namespace QV
