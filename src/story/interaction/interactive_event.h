// On an icon over a character: what happens when the player uses it.
#pragma once

#include "data/story/flow_data.h"
#include "engine/core/object.h"
#include "engine/core/patch.h"
#include "framework/names.h"

namespace QV {

class Character;
class SceneTriggerEvent;

class InteractiveEvent : public Component {
 public:
  RECORD(InteractiveEvent)

  Ref<SceneTriggerEvent> sceneTriggerEvent;  // that shows the icon
  PlayerEvent pe;                            // what tasks wait for
  bool isExecuted = false;
  Ref<Character> character;

  virtual void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner);
  virtual void Trigger();  // the player uses it
  virtual void Exit();     // the player went away
};

// People turn towards the player, and can be spoken to again.
class RoleEvent : public InteractiveEvent {
 public:
  RECORD(RoleEvent)
  void Trigger() override;
  void Exit() override;
};

// Things are used once; then their icon goes. Fingers use them by the icon.
class ObjectEvent : public InteractiveEvent {
 public:
  RECORD(ObjectEvent)
  void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) override;
  void Trigger() override;
};

}  // namespace QV
