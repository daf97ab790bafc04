// Traps of a room: thorns in the ground, barrels that burst when they are struck, and runes that burst when somebody steps
// on them. They hurt everybody alike. While time stands still thorns rest and fuses do not burn.
#pragma once

#include "actors/role_character.h"
#include "world/resource_character.h"

namespace QV {

// Its model has a trigger, and an animator with "Trigger": the thorns come out, again and again while somebody is there.
class GroundThornResource : public ResourcePoint {
 public:
  RECORD(GroundThornResource)
  bool isUsable = true;
  // Whom it stabs. Nobody is added or let go while time stands still.
  std::vector<Ref<RoleCharacter>> roleCharacterList;

  void Enqueue(RoleCharacter& role);
  void Dequeue(RoleCharacter& role);
  void Harm();  // once also who stepped off unseen
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  Routine Flow();
  bool IsOn(const RoleCharacter& role) const;
  Running stabs;
};

// What the two that burst have in common. A child "爆炸范围" shows how far they reach.
class BurstingResource : public ResourcePoint {
 public:
  RECORD(BurstingResource)

 protected:
  void ShowRange(float radius);
  void Vanish(Character* attacker);  // the screen shakes for the hero
  void Hurt(const std::vector<Character*>& characters, int harm);
  void Spend() override;             // its outline, too
  Ref<Object> explodeRange, meshGo;  // meshGo: an outline for testers
};

class BoomBarrelResource : public BurstingResource {
 public:
  RECORD(BoomBarrelResource)
  void Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character) override;
  // After its fuse, which its child "高亮" shows. Each blow lights another one; but while time stands still they would
  // all wait, and burst at once.
  void Explode(Character* attacker);

 private:
  Routine IEExplode(Ref<Character> attacker);
  Running fuse;
  float hitRadiusX = 0, hitRadiusY = 0;
};

// Comes and goes, but is always there.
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
