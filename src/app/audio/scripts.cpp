// What scripts reach of sounds.
#include "app/audio/audio_system.h"
#include "engine/core/reachable.h"
#include "framework/timer_service.h"

namespace QV {

REACHABLE(AudioSystem, bgmDic, effectList, dialogList, currentBgmId, nextBgm)

}  // namespace QV
