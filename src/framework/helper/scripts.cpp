// What scripts reach of the device, and how they copy records.
#include "engine/core/reachable.h"
#include "framework/helper/device.h"
#include "framework/helper/qv_helper.h"

namespace QV {

REACHABLE(Device, CPUfreq_, ProcessMem, _isMemoryNotMuch)
REACHABLE(SystemConfig, ServerEnv)

static const Operation kDepthClone = callable<&QVHelper::DepthClone<Record>>("QV.QVHelper.DepthClone");

}  // namespace QV
