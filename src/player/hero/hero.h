// The hero: reads the player's input every frame, fights, and takes hits.
//
// Button X uses the basic weapon, Y the chosen one. While Y is held, X does nothing and the stick aims. During time
// stop he can only use things in the room.
#pragma once

#include "player/player.h"

namespace QV {

class Stairs;
struct MapResourcePoint;

class Hero : public Player {
 public:
  RECORD(Hero)

  Ref<Stairs> nowStair;        // the stairs that he is on; may be null
  bool hasFuYeShield = false;  // shields of the partner protect him
  std::vector<Ref<Object>> fuYeShiledList;

  static const StateTable kBaseStates;
  const StateTable& States() const override;
  bool ForbiddenStateChange(ERoleState newState) override;

  // --- Actions
  void InitSkill() override;
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  void ChangeRefitWeapon(std::uint32_t weaponItemId) override;  // 0: no weapon
  bool IsAttackable() const;                                    // false while he climbs stairs
  void ReleaseDodge() override;
  bool ReleaseAttack(ERoleState state);  // false when the attack is unknown or cools down
  bool ExecuteAttack(const std::shared_ptr<BasicAttack>& attack);
  bool AllowAttack(ERoleState state) const;
  void RtGAction();            // explodes the doll that has lain longest
  void ReleaseSpecial();       // see special_attack.cpp
  void InteractiveResource();  // uses the object in front of him

  Vec3 RestPlaceFor(Vec3 partner) const;  // beside the hero; on stairs, at one of their ends

  // --- The partner's shields; each takes one hit
  void CreateFuYeShield(float shieldLiveTime);
  void DestroyAllFuYeShield();
  void DestroyFuYeShield(Object& shield);

  // Also collects energy for the special attack.
  void HandleAttackHarm(const Targets& hitTargetList) override;

  // --- Life
  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void UpdateHP() override;
  void UIGameMaskChange();  // the edges of the screen pulse while life is low

  void OnStart() override;
  void OnUpdate() override;
  void HandleTriggerEnter(Collider& other) override;
  void HandleTriggerExit(Collider& other) override;
  void OnTriggerStay(Collider& other) override;

 private:
  bool HandleFight();    // false: ignore the rest of this frame's input
  bool HandleTargets();  // false: the same
  void HandleWeapons();
  void CheckRotation(float h, float v);  // turning the stick round twice makes him spin
  void InteractiveResource(Collider& other);
  bool CheckResourceOpenCondition(const MapResourcePoint& point) const;
  Routine FuYeShield(float shieldLiveTime);

  int xCount = 0, yCount = 0, rStickCount = 0;  // in frames
  bool isYOn = false;
  int specialFrames_ = 0;  // frames for which a press of the special attack still counts
  float rotationTime = 0;
  std::vector<int> rotationList;  // quadrants that the stick passed
};

}  // namespace QV
