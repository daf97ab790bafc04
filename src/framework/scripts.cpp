// What scripts reach of timers.
#include "engine/core/reachable.h"
#include "framework/timer_service.h"

namespace QV {

REACHABLE(Timer, tick, AS(b_loop, "Isloop"))
REACHABLE(TimerService, IsPause, Timers)

}  // namespace QV
