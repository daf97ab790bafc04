// What the hero throws to draw enemies onto it: falls from the sky, lies there for a while, and explodes, which a few
// hits bring about earlier. What its maker has learned adds to that. Dolls are made ahead, and numbered.
#pragma once

#include "actors/prop_character.h"

namespace QV {

class RoleCharacter;
struct Equip;
struct PlayerPhysics;
struct WeaponInfo;

class Doll : public PropCharacter {
 public:
  RECORD(Doll)

  int dollIndex = 0;
  bool usable = true;         // not from a throw until its slot has cooled down
  bool explodeFlag = false;   // it has begun to
  bool hasFlash = false;      // it glows, and takes no more hits
  float activeTimeCount = 0;  // seconds on the ground
  int hp = 0;                 // hits that it still takes

  // --- Of this throw
  Vec3 targetPos;
  std::shared_ptr<PlayerPhysics> attackData;
  std::shared_ptr<WeaponInfo> weaponInfo;
  std::shared_ptr<Equip> strengthenEquip;  // null: nothing was learned
  bool hasExplodeRemain = false, hasSnowStorm = false, hasFrozen = false, hasDropHarm = false;
  float explodeRadiusX = 0, explodeRadiusY = 0;  // of the oval around it
  float harmInterval = 0, frozenInterval = 0;    // since the storm harmed; until its cold freezes somebody
  std::map<int, float> frozenEnemyDic;           // how cold each kind of enemy is

  void Drop(Vec3 target, const std::shared_ptr<PlayerPhysics>& row);  // it is active already
  void ExplodeImmediately();  // with the next frame, or as soon as it lies

  void OnAwake() override;
  void OnUpdate() override;
  void OnActive() override;
  void OnDeactive() override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void DifferentCamp(Character& character) override;  // nothing

 private:
  Routine IEDrop();
  Routine Explode();
  void ShowRange();
  void AttractEnemy();
  void ReleaseEnemy();  // nobody is after it any more
  void SlowdownEnemy();
  void FrozenEnemy();
  void DropHarm();
  void ExplodeHarm();
  void Harm(const std::vector<std::string>& tags, const AttackParam& attack);
  std::vector<RoleCharacter*> EnemiesInRange() const;
  int HeroHarm(float rate) const;  // his attack, and that share more

  Ref<Object> skillRangeGo, meshGo, dropEffect, stormEffect;
};

}  // namespace QV
