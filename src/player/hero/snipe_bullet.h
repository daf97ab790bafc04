// A bullet of the sniper's rifle. It turns aside on its way, hits at its goal, and may bounce on to other enemies.
#pragma once

#include "actors/be_attack_param.h"
#include "framework/names.h"

namespace QV {

class RoleCharacter;

class SnipeBullet : public Component {
 public:
  float speed = 1;                 // units per second
  float des1 = 1.8f, des2 = 0.8f;  // units flown ahead, and then aside
  float stoptime = 0;              // seconds of pause at each turn
  RECORD(SnipeBullet, speed, des1, des2, stoptime)

  using Targets = std::vector<Ref<Character>>;
  Ref<RoleCharacter> attacker;
  Targets hitList;                           // harmed when the bullet arrives
  std::shared_ptr<AttackParam> attackParam;  // shared by all bullets of the shot
  bool isCrit = false;
  Vec3 posEnd;

  // Starts the flight; the bullet deactivates itself at its end.
  void Init(Vec3 end, RoleCharacter& shooter, const Targets& targets,
            const std::shared_ptr<AttackParam>& attack);

 private:
  Routine Fly();
  Routine Bounce();
  Routine FlyTo(Vec3 end);
  void Hit(const Targets& targets, Vec3 place);
};

}  // namespace QV
