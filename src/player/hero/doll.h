// A doll that the hero throws to attract enemies. It falls from the sky, lies on the ground for a while and explodes,
// earlier if it is hit a few times. Weapon upgrades add effects. Dolls are pooled and numbered.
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
  bool usable = true;         // false from the throw until its reload time has passed
  bool explodeFlag = false;   // the explosion has begun
  bool hasFlash = false;      // the doll glows before it explodes, and takes no more hits
  float activeTimeCount = 0;  // seconds on the ground
  int hp = 0;                 // hits left

  // --- Values of the current throw
  Vec3 targetPos;
  std::shared_ptr<PlayerPhysics> attackData;
  std::shared_ptr<WeaponInfo> weaponInfo;
  std::shared_ptr<Equip> strengthenEquip;  // null without an upgrade
  bool hasExplodeRemain = false, hasSnowStorm = false, hasFrozen = false, hasDropHarm = false;
  float explodeRadiusX = 0, explodeRadiusY = 0;  // half axes of the oval around the doll
  // Seconds since the storm did harm; seconds of cold that freeze an enemy.
  float harmInterval = 0, frozenInterval = 0;
  std::map<int, float> frozenEnemyDic;  // seconds of cold so far, by kind of enemy

  void Drop(Vec3 target, const std::shared_ptr<PlayerPhysics>& row);  // call after activating the doll
  void ExplodeImmediately();                                          // in the next frame

  void OnAwake() override;
  void OnUpdate() override;
  void OnActive() override;
  void OnDeactive() override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void DifferentCamp(Character& character) override;  // does nothing

 private:
  Routine IEDrop();
  Routine Explode();
  void ShowRange();
  void AttractEnemy();
  void ReleaseEnemy();  // enemies stop attacking the doll
  void SlowdownEnemy();
  void FrozenEnemy();
  void DropHarm();
  void ExplodeHarm();
  void Harm(const std::vector<std::string>& tags, const AttackParam& attack);
  std::vector<RoleCharacter*> EnemiesInRange() const;
  int HeroHarm(float rate) const;  // the hero's attack, increased by `rate`

  Ref<Object> skillRangeGo, meshGo, dropEffect, stormEffect;
};

}  // namespace QV
