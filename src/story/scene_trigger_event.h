// Lets the player use a character: with it, one can be talked to, opened or gone through.
#pragma once

#include "data/enums/maps.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class SceneTriggerEvent : public Component {
 public:
  RECORD(SceneTriggerEvent)
  void LoadEvent(EGameMap gameMap, int characterId);
};

}  // namespace QV
