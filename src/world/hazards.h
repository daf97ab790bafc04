// Traps: thorns in the ground, barrels that explode when they are hit, and runes that explode when somebody steps on
// them. They hurt players and enemies alike. Thorns and fuses pause during time stop.
#pragma once

#include "actors/role_character.h"
#include "world/resource_character.h"

namespace QV {

// The thorns come out again and again while somebody is on them. The model needs a trigger, and an animator with
// "Trigger".
class GroundThornResource : public ResourcePoint {
 public:
  RECORD(GroundThornResource)
  bool isUsable = true;
  // Characters that the thorns will hurt; does not change during time stop.
  std::vector<Ref<RoleCharacter>> roleCharacterList;

  void Enqueue(RoleCharacter& role);
  void Dequeue(RoleCharacter& role);
  void Harm();  // also hurts, once, those who stepped off during time stop
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  Routine Flow();
  bool IsOn(const RoleCharacter& role) const;
  Running cycle;
};

// Base of barrels and runes. The child "爆炸范围" shows the range of the explosion.
class BurstingResource : public ResourcePoint {
 public:
  RECORD(BurstingResource)

 protected:
  void ShowRange(float radius);
  void Vanish(Character* attacker);  // hides the trap; shakes the screen if the hero set it off
  void Hurt(const std::vector<Character*>& characters, int harm);
  void Deactivate() override;        // also removes the outline
  Ref<Object> explodeRange, meshGo;  // meshGo: outline of the range for debugging
};

class BoomBarrelResource : public BurstingResource {
 public:
  RECORD(BoomBarrelResource)
  void Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character) override;
  // Explodes after the time of the fuse, which the child "高亮" shows. Every hit lights another fuse, but only one
  // during time stop, since all of them would end together.
  void Explode(Character* attacker);

 private:
  Routine IEExplode(Ref<Character> attacker);
  Running fuse;
  float hitRadiusX = 0, hitRadiusY = 0;
};

// The rune fades in and out, but explodes at any time.
class ChiWenResource : public BurstingResource {
 public:
  RECORD(ChiWenResource)
  void Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character) override;
  void OnStart() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  Routine Pulse();
  Routine Show();
  Routine Hide();
  Routine Fade(float from, float to);
  Routine IEExplode(Ref<Character> attacker);
  float hitRadius = 0;
  bool exploding = false;
};

}  // namespace QV
