// Lets the player use a character: with it, one can be talked to, opened or gone through. It stands where the character's
// trigger is. While the hero is in there and a task waits for him, an icon shows over the character.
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
  Ref<MapArrow> mapArrow;  // beside it, if there is one
  bool wasUsed = false;    // a thing, since the hero came: its icon is gone until he comes again

  void LoadEvent(EGameMap gameMap, int eCharacter);
  // Null when nobody waits for the player here. checkIcon: also when the icon shows already.
  InteractiveEvent* CreateInteractiveIcon(bool checkIcon);
  void DestroyInteractiveIcon();
  static void ForgetWhoLeft();  // a script has led the hero away from what he could use

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDestroy() override;

 private:
  bool HeroIsHere() const;
  bool TakesKey() const;
  bool heroCame_ = false;  // and nobody was told yet that he left
  Object* NameLabel() const;
  void Greet(NPC& person);
  void Leave();
};

}  // namespace QV
