// The character that the player steers: reads his hands in every frame, and takes the hits.
//
// X fires what he always has, Y what he chose; while Y is held, X rests and the stick aims. Time stop leaves him only the
// things that he can use.
#pragma once

#include "player/player.h"

namespace QV {

class Stairs;
struct MapResourcePoint;

class Hero : public Player {
 public:
  RECORD(Hero)

  Ref<Stairs> nowStair;        // that he is on
  bool hasFuYeShield = false;  // the partner's shields stand around him
  std::vector<Ref<Object>> fuYeShiledList;

  static const StateTable kBaseStates;
  const StateTable& States() const override;
  bool ForbiddenStateChange(ERoleState newState) override;

  // --- What he can do
  void InitSkill() override;
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  void ChangeRefitWeapon(std::uint32_t weaponItemId) override;  // 0: none
  bool IsAttackable() const;                                    // has his hands free
  void ReleaseDodge() override;
  bool ReleaseAttack(ERoleState state);  // false when he cannot, or not yet
  bool ExecuteAttack(const std::shared_ptr<BasicAttack>& attack);
  bool AllowAttack(ERoleState state) const;
  void RtGAction();            // blows up a doll that lies there
  void ReleaseSpecial();       // what special_attack.cpp says
  void InteractiveResource();  // uses what is before him

  Vec3 RestPlaceFor(Vec3 partner) const;  // beside him, or at an end of the stairs that he is on

  // --- The partner's shields. Each takes one hit.
  void CreateFuYeShield(float shieldLiveTime);
  void DestroyAllFuYeShield();
  void DestroyFuYeShield(Object& shield);

  void HandleAttackHarm(const Targets& hitTargetList) override;  // gathers energy for the special attack

  // --- Life
  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void UpdateHP() override;
  void UIGameMaskChange();  // the edges of the screen pulse when he has little left

  void OnStart() override;
  void OnUpdate() override;
  void HandleTriggerEnter(Collider& other) override;
  void HandleTriggerExit(Collider& other) override;

 private:
  bool HandleFight();    // false: the rest of the frame's input does not count
  bool HandleTargets();  // the same
  void HandleWeapons();
  void CheckRotation(float h, float v);  // two turns of the stick make him spin
  void HandleStory(const std::string& zone);
  void InteractiveResource(Collider& other);
  bool CheckResourceOpenCondition(const MapResourcePoint& point) const;
  Routine FuYeShield(float shieldLiveTime);

  int xCount = 0, yCount = 0, rStickCount = 0;  // frames
  bool isYOn = false;
  int specialWaits_ = 0;  // frames that a press still counts
  bool leads_ = false;    // the player had him in his hands in the frame before
  float rotationTime = 0;
  std::vector<int> rotationList;  // quarters that the stick was in
};

}  // namespace QV
