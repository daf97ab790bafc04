// An attack or a skill: a state with a row of numbers. The clip drives it: drawn back, it becomes live; then OnSkill runs
// every step, and each hit mark hits who stands in the row's shape.
#pragma once

#include "actors/states/state.h"
#include "data/characters/attack.h"

namespace QV {

struct BeAttackParam;
class Character;
class SkillRange;

class StateCombat : public StateSequent {
 public:
  std::shared_ptr<BasicAttack> attackData;     // shared by all of the kind, cooldown included; may be null
  EWeaponMode weaponMode = EWeaponMode::None;  // whose row; set before Init
  bool enableCombat = false;                   // live
  float skillTimeCount = 0;                    // seconds that it has been live
  float attackRange = 0;
  float attackAngle = 0;  // degrees
  int dashFrame = 0;
  std::uint32_t hitSoundId = 0;
  bool resetCoolDown = true;  // the cooldown begins with the state
  bool showDebugInfo = true;
  Ref<SkillRange> skillRange;  // shows where it will hit

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
  void OnDestroy() override;

  virtual void SetAttackData();
  virtual void SetCD();
  virtual void OnSkill();  // every step while live
  virtual void EnableCombat(bool flag);
  virtual void EnableDash(int frame);
  virtual void SetChargeFinished();  // the button was held long enough; in every frame until it is let go

  // --- A hit
  virtual bool HandleHit();  // whether it hit anybody
  virtual std::vector<Character*> GetHitTargetList();
  virtual void HandleHarm(const std::vector<Character*>& targets);
  virtual float CaculateAttackBuff();
  virtual void HandleChart(bool hitFlag);
  void PlayHitSound();

  // --- The mark on the ground
  void CreateAttackIndicator();
  void ShowAttackIndicator(float attackLen);
  virtual void HideIndicator();  // a little later

  // --- Where to
  void FaceNearestEnemy(bool checkPath, bool checkCell);
  void FaceAttackTarget();
  void ChangeInputDirection();

  Routine WaitTimeStopAction(float waitTime);  // seconds in which time was not stopped

 private:
  bool initAttackData = false;
};

}  // namespace QV
