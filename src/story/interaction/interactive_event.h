// On an icon over a character: what happens when the player uses it, by the key or with a finger on the icon.
#pragma once

#include "data/story/flow_data.h"
#include "engine/core/object.h"
#include "engine/graphics/renderer.h"
#include "framework/names.h"

namespace QV {

class Character;
class SceneTriggerEvent;
bool IsDeadMiSiTe(int characterId);  // a person who has died says nothing any more

class InteractiveEvent : public Component {
 public:
  RECORD(InteractiveEvent)

  Ref<SceneTriggerEvent> sceneTriggerEvent;  // that shows the icon
  PlayerEvent pe;                            // what tasks wait for
  bool isExecuted = false;
  Ref<Character> character;

  virtual void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner);
  virtual void Trigger();  // the player uses it
  virtual void OnClick();  // with a finger
  virtual void Exit();     // the player went away

 protected:
  void UseByFinger(Object& icon);  // as the key does; nothing for other devices
};

// People turn towards the player, and can be spoken to again.
class RoleEvent : public InteractiveEvent {
 public:
  RECORD(RoleEvent)
  void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) override;
  void Trigger() override;
  void Exit() override;
};

// Things are used once; then their icon goes. A line around them shows what is meant, unless an arrow does.
class ObjectEvent : public InteractiveEvent {
 public:
  RECORD(ObjectEvent)

  std::shared_ptr<Task> doorTask;  // the one that waits for the elevator, whose screen completes it
  bool allowHighLight = true;

  void Init(SceneTriggerEvent& trigger, const PlayerEvent& event, Character& owner) override;
  void Trigger() override;
  void OnClick() override;
  void Exit() override;

  void DeActive();  // the icon goes
  void HightLightLayer();
  void RecoverLayer();

 private:
  void ChooseFloor();
  std::vector<std::pair<Ref<Renderer>, std::shared_ptr<Material>>> outlined_;  // and how they look without
};

}  // namespace QV
