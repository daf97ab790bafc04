// States that all enemies share: moving, attacking, hit reactions, frozen, dead.
#pragma once

#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"
#include "data/config/qv_config.h"

namespace QV {

// Audio ids for the states of enemies: before an attack, before a heavy one, when a hit staggers them,
// and at their death.
inline constexpr std::uint32_t kWindUp = 145, kHeavyWindUp = 147, kStagger = 162, kFall = 144;

// How long an animation shows one picture. Quick moves take one or two of these.
inline constexpr float kFrameSeconds = 1 / QVConfig::FrameRate;

// Move at the current speed, which buffs may change.
class EnemyStateRunning : public StateRunning {
 public:
  void MyUpdate() override;
};
class EnemyStateBacking : public StateBacking {
 public:
  void MyUpdate() override;
};

// The base of enemy skills. The clip tells when the attack hits and ends (AttackHit, AttackEnd). Besides the quick
// moves of StateCombat, skills are built like this:
//
//   bool GuardShot::HandleHit() {
//     Shoot(GoCacheService::Instance()->GetShootingBullet(), PartPlace("辅助位置"), attackAngle, Harm());
//     return false;
//   }
class EnemyStateSkill : public StateCombat {
 public:
  void SetAttackData() override;
  void OnStart() override;   // turns to the target, unless the state's row forbids it
  void OnMotion() override;  // plays the current action's motion
  void MyUpdate() override;  // ends a skill whose clip never ends it

 protected:
  const EnemySkill* skill = &kNoSkill;     // an empty row when the skill has none
  void Show(int action);                   // plays the next of several motions in one state
  void ShowPart(const std::string& part);  // shows a part of the model, which hides itself again

  // --- Attacking
  std::shared_ptr<BeAttackParam> Harm() const;       // a hit by the enemy's attack value
  std::shared_ptr<BeAttackParam> FixedHarm() const;  // a hit with the fixed harm of the row
  // Fires a missile with the speed and lifetime of the row.
  void Shoot(Object* missile, Vec3 from, float angle, const std::shared_ptr<BeAttackParam>& hit);
  // Shows an effect that hits every opponent touching it once.
  Object* Blast(Object* effect, Vec3 place, float angle = 0, float size = 0);

  void Sound();    // plays the hit sound; only once for missiles of the same moment
  void Recover();  // refills the shield, and adds the row's life

  // --- Places
  // Place of a part of the model; the enemy's own if there is none.
  Vec3 PartPlace(const std::string& part) const;
  Vec3 TargetPlace() const;             // the enemy's own place without a target
  Vec3 ShortOfTarget(float gap) const;  // `gap` units before the target; the enemy's own place without one
  float FreeWay() const;                // distance to the next wall in attack direction, at most attackRange

  // Dashes through all characters on its way and hits each of them once. Returns false, and goes idle, without room.
  bool Lunge(Dash how);

 private:
  static const EnemySkill kNoSkill;
  int action = 0;
  float clipTime = 0;  // seconds of the clip, without time stop
  double soundedAt = -1;
};

// Dashes until the attack hits.
class EnemyStateDash : public EnemyStateSkill {
 public:
  bool HandleHit() override;
};

// Leaps up, out of reach, and comes down before the target. The clip's MotionMove events start both.
class EnemyStateLeap : public EnemyStateSkill {
 public:
  void OnStart() override;
  void OnStop() override;
  void MotionMove() override;

 protected:
  virtual void TakeOff();
  virtual void Fall();
  bool up = false, down = false;  // has taken off; is coming down

 private:
  Routine Rise(float height, float seconds);  // moves the model above its place
};

// Players within the oval on the ground; `radius` is half its width.
std::vector<RoleCharacter*> PlayersAround(Vec3 place, float radius);
// Makes the role dizzy for `seconds`; during a hit reaction, afterwards and for the usual time.
void Stun(RoleCharacter& role, float seconds);
// Gives the buff to a player; ignores other characters. The buff's table decides whether a second one prolongs the
// first.
void Afflict(Character& character, EBuff buff);

// During time stop it only takes the pose of a hit, and is not pushed back.
class EnemyStateBeAttack : public StateBeAttack {
 public:
  void OnMotion() override;
};

// The body stays where it fell, without collider, and drops items.
class EnemyStateDead : public StateDead {
 public:
  void OnStart() override;
};

// Frozen until it is hit. Start data: extra harm when the ice breaks, as a share of the hero's attack.
class EnemyStateFrozen : public StateSequent {
 public:
  float frozenEndHarmRate = 0;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnStop() override;
};

}  // namespace QV
