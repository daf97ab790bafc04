// The hero's special attack: with the guardian oath he draws every enemy near; with any other weapon he sends the partner
// what he has gathered, one point of life for each of his blows.
#pragma once

#include "player/hero/hero_states.h"

namespace QV {

class Enemy;

class VadStateSpecialAttack : public HeroStateCombat {
 public:
  void OnStart() override;
  void OnMotion() override;
  void ChainMotion();

 private:
  Routine Pull();
  Routine Drag(Ref<Enemy> enemy, Vec3 velocity, float seconds);
  Routine Chain();
};

// What he sends: flies on a curve to a character, and heals it.
class EnegyCollect : public Component {
 public:
  RECORD(EnegyCollect)

  Ref<RoleCharacter> targetCharacter;
  Vec3 moveFrom, moveTo;
  int hpCreate = 0;

  void Init(RoleCharacter& target, Vec3 from, int hp);  // then activate it
  void OnUpdate() override;

 private:
  Routine Fly(std::vector<Vec3> path);
  RoutineSlot flight_;
};

// A mark that points at the partner, with a line to her.
class SighFollow : public Component {
 public:
  RECORD(SighFollow)
  void OnUpdate() override;
};

}  // namespace QV
