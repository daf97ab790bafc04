// The icon over a character, and what happens when the player uses it: with the key, or by touching the icon.
#pragma once

#include "data/story/flow_data.h"
#include "engine/core/object.h"
#include "engine/graphics/renderer.h"
#include "framework/names.h"

namespace QV {

class Character;
class SceneTriggerEvent;
bool IsDeadMiSiTe(int characterId);  // true for a person who has died and talks no more

class InteractiveEvent : public Component {
 public:
  RECORD(InteractiveEvent)

  Ref<SceneTriggerEvent> sceneTriggerEvent;  // shows the icon
  PlayerEvent pe;                            // what the waiting tasks observe
  bool isExecuted = false;
  Ref<Character> character;

  virtual void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner);
  virtual void Trigger();  // the player uses the icon
  virtual void OnClick();  // the icon is touched
  virtual void Exit();     // the player went away

 protected:
  void UseByFinger(Object& icon);  // a touch does what the key does; no effect with other devices
};

// People turn towards the player, and can be spoken to again.
class RoleEvent : public InteractiveEvent {
 public:
  RECORD(RoleEvent)
  void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) override;
  void Trigger() override;
  void Exit() override;
};

// Things can be used once; then the icon disappears. An outline marks the thing, unless an arrow does.
class ObjectEvent : public InteractiveEvent {
 public:
  RECORD(ObjectEvent)

  std::shared_ptr<Task> doorTask;  // waits for the elevator; the elevator's screen completes it
  bool allowHighLight = true;

  void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) override;
  void Trigger() override;
  void OnClick() override;
  void Exit() override;

  void DeActive();  // removes the icon
  void HightLightLayer();
  void RecoverLayer();

 private:
  void ChooseFloor();
  std::vector<std::pair<Ref<Renderer>, std::shared_ptr<Material>>> outlined_;  // and their original materials
};

}  // namespace QV
