// An attack or a skill: a state with attack data, driven by its clip. After the wind-up the attack is active: OnSkill
// runs in every step, and each hit mark of the clip hits everybody within the range of the data.
#pragma once

#include "actors/states/state.h"
#include "data/characters/attack.h"

namespace QV {

struct BeAttackParam;
class Character;
class SkillRange;

// A quick move within a state. It takes `seconds`; when these are 0, it goes at `speed`.
struct Dash {
  float seconds = 0;
  float speed = 20;         // units a second
  bool passes = false;      // passes through others
  bool strikes = false;     // hits everybody whom it passes, once
  bool idleAfter = false;   // the role is idle at the end; else it waits for the clip
  bool idleAtWalls = true;  // a wall makes the role idle; else it stops there
  bool flies = false;       // passes over walls
  bool halts = false;       // pauses during a time stop; other dashes go on
};

class StateCombat : public StateSequent {
 public:
  std::shared_ptr<BasicAttack> attackData;  // may be null
  EWeaponMode weaponMode = {};              // the weapon whose data it takes; set before Init
  bool enableCombat = false;                // the attack is active
  float skillTimeCount = 0;                 // seconds since the attack became active
  float attackRange = 0;
  float attackAngle = 0;  // degrees
  int dashFrame = 0;
  std::uint32_t hitSoundId = 0;
  bool resetCoolDown = true;  // the cooldown begins with the state
  bool showDebugInfo = true;
  Ref<SkillRange> skillRange;  // marks on the ground where it will hit

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
  void OnDestroy() override;

  virtual void SetAttackData();
  virtual void SetCD();
  virtual void OnSkill();  // called in every step while the attack is active
  virtual void EnableCombat(bool flag);
  virtual void EnableDash(int frame);
  // Called when the button was held long enough, in every frame until it is released.
  virtual void SetChargeFinished();

  // --- A hit
  virtual bool HandleHit();  // true when it hit anybody
  virtual std::vector<Character*> GetHitTargetList();
  virtual void HandleHarm(const std::vector<Character*>& targets);
  virtual float CaculateAttackBuff();
  virtual void HandleChart(bool hitFlag);
  void PlayHitSound();

  // --- Quick moves. They run while the attack is active, and end with the state.
  void DashTo(Vec3 goal, const Dash& how);
  void PassOthers();  // until the state ends
  // Dashes as far as the attack range, while nothing can hit the role; then it is idle.
  void Dodge(float angle, const Dash& how = {.idleAfter = true});
  virtual std::vector<Character*> GetPassedList(float length);  // the targets within this length ahead

  // --- The mark on the ground
  void CreateAttackIndicator();
  void ShowAttackIndicator(float attackLen);
  virtual void HideIndicator();  // hides it after half a second

  // --- Where to
  void FaceNearestEnemy(bool checkPath, bool checkCell);
  void FaceAttackTarget();
  void ChangeInputDirection();

  Routine WaitTimeStopAction(float waitTime);  // waits so many seconds, without time stops

 protected:
  float MotionAngle() const override;  // the attack's angle
  bool dashing = false;

 private:
  void DashStep();
  void StrikePassed(float length);

  bool initAttackData = false;
  bool dodging = false;
  Vec3 dashGoal;
  Dash dash;
  std::vector<Ref<Character>> passed;  // those whom the dash has hit
};

}  // namespace QV
