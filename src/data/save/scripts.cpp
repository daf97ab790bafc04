// What scripts reach of saves.
#include "data/save/save_service.h"
#include "engine/core/reachable.h"

namespace QV {

REACHABLE(SaveService, exportFlag, saveTimeCount, gameData, settingData)

}  // namespace QV
