// What scripts reach of input.
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "app/input/raycast_object.h"
#include "engine/core/reachable.h"

namespace QV {

REACHABLE(InputService, isRTOn, disablePlayerInput)
REACHABLE(KBMouseInput, mouseState)
REACHABLE(RaycastObject, _checkMove, hit)

}  // namespace QV
