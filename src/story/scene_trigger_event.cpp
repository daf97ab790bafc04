/*
 * Registers the component that makes a character usable, and defines LoadEvent, which takes a room
 * and a character id.
 */
#include "story/scene_trigger_event.h"

#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "story/interactive_event.h"

namespace QV {

REGISTER(SceneTriggerEvent, InteractiveEvent)

void SceneTriggerEvent::LoadEvent(EGameMap gameMap, int characterId) {
  PATCHABLE(SceneTriggerEvent::LoadEvent, gameMap, characterId);
  NotBuilt("SceneTriggerEvent");
}

}  // namespace QV
