// An attack or a skill: a state with a row of numbers. The clip drives it: drawn back, it becomes live; then OnSkill runs
// every step, and each hit mark hits who stands in the row's shape.
#pragma once

#include "actors/states/state.h"
#include "data/characters/attack.h"

namespace QV {

struct BeAttackParam;
class Character;
class SkillRange;

// A quick move within a state. It takes the seconds, or goes at the speed.
struct Dash {
  float seconds = 0;
  float speed = 20;         // units a second
  bool passes = false;      // through others
  bool strikes = false;     // whom it passes, each once
  bool idleAfter = false;   // else it stands until the clip goes on
  bool idleAtWalls = true;  // else it stays before them
  bool flies = false;       // over them
  bool halts = false;       // while time stands still; others end
};

class StateCombat : public StateSequent {
 public:
  std::shared_ptr<BasicAttack> attackData;  // its row of numbers; may be null
  EWeaponMode weaponMode = {};              // whose row; set before Init
  bool enableCombat = false;                // live
  float skillTimeCount = 0;                 // seconds that it has been live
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

  // --- Quick moves. They go on while the state is live, and end with it.
  void DashTo(Vec3 goal, const Dash& how);
  void PassOthers();  // from now on, until the state ends
  // Over the row's range, out of everybody's reach, then idle.
  void Dodge(float angle, const Dash& how = {.idleAfter = true});
  virtual std::vector<Character*> GetPassedList(float length);  // who is so near ahead

  // --- The mark on the ground
  void CreateAttackIndicator();
  void ShowAttackIndicator(float attackLen);
  virtual void HideIndicator();  // a little later

  // --- Where to
  void FaceNearestEnemy(bool checkPath, bool checkCell);
  void FaceAttackTarget();
  void ChangeInputDirection();

  Routine WaitTimeStopAction(float waitTime);  // seconds in which time was not stopped

 protected:
  float MotionAngle() const override;  // of the attack
  bool dashing = false;

 private:
  void DashStep();
  void StrikePassed(float length);

  bool initAttackData = false;
  bool dodging = false;
  Vec3 dashGoal;
  Dash dash;
  std::vector<Ref<Character>> passed;  // and struck
};

}  // namespace QV
