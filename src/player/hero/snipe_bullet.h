// What the sniper's rifle fires: turns aside on its way, and hits when it arrives. It may fly on to further enemies.
#pragma once

#include "actors/be_attack_param.h"
#include "framework/names.h"

namespace QV {

class RoleCharacter;

class SnipeBullet : public Component {
 public:
  float speed = 1;                 // units a second
  float des1 = 1.8f, des2 = 0.8f;  // how far it flies ahead, and then aside
  float stoptime = 0;              // seconds that it halts at each turn
  RECORD(SnipeBullet, speed, des1, des2, stoptime)

  using Targets = std::vector<Ref<Character>>;
  Ref<RoleCharacter> attacker;
  Targets hitList;                           // whom it harms where it arrives
  std::shared_ptr<AttackParam> attackParam;  // of the shot: all its bullets share it
  bool isCrit = false;
  Vec3 posEnd;

  // Makes it fly. It is gone by itself.
  void Init(Vec3 end, RoleCharacter& shooter, const Targets& targets,
            const std::shared_ptr<AttackParam>& attack);

 private:
  Routine Fly();
  Routine Bounce();
  Routine Leg(Vec3 end);
  void Hit(const Targets& targets, Vec3 place);
};

}  // namespace QV
