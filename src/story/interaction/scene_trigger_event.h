// Lets the player use a character: talk to a person, open a thing, go through a door. It belongs to the object with the
// character's trigger. While the hero is inside and a task waits for him, an icon shows over the character.
#pragma once

#include "data/enums/names.h"
#include "engine/animation/animator.h"
#include "engine/core/object.h"
#include "engine/physics/collider.h"
#include "framework/names.h"
#include "story/interaction/interactive_event.h"

namespace QV {

class NPC;

// Beside a door in a room's template: points the way while the door can be used.
class MapArrow : public Component {
 public:
  float angle = 0;  // degrees
  RECORD(MapArrow, angle)

  void Display(bool flag);
  void OnCreate() override;

 private:
  Ref<Animator> animator;
};

class SceneTriggerEvent : public Component {
 public:
  RECORD(SceneTriggerEvent)

  EGameMap mapId = {};
  int characterId = 0;
  Ref<Object> icon;
  Ref<MapArrow> mapArrow;  // null when there is none
  enum class Visit {
    None,  // the hero is not here
    Here,
    Used,     // he used the thing: no icon until he returns
    Refused,  // he used it in vain: the icon returns as soon as the thing can be used
  } visit = Visit::None;

  void LoadEvent(EGameMap gameMap, int eCharacter);
  // Returns null when no task waits for the player here. checkIcon: also when the icon shows already.
  InteractiveEvent* CreateInteractiveIcon(bool checkIcon);
  void DestroyInteractiveIcon();
  static void DropStaleIcons();  // drops icons that still show though a script has led the hero away

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDestroy() override;

 private:
  bool IsHeroHere() const;
  bool CanTakeKey() const;
  Object* NameLabel() const;
  void Greet(NPC& person);
  void Leave();
};

}  // namespace QV
