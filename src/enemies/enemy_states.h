// What any enemy does in its own way: moves, strikes, reels, freezes, falls.
#pragma once

#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"

namespace QV {

// As fast as it is at this moment.
class EnemyStateRunning : public StateRunning {
 public:
  void MyUpdate() override;
};
class EnemyStateBacking : public StateBacking {
 public:
  void MyUpdate() override;
};

// An attack whose clip says when it hits and when it is over (AttackHit, AttackEnd). What skills are made of, beside the
// quick moves of StateCombat:
//
//   bool SpitWeb::HandleHit() {
//     Shoot(GoCacheService::Instance()->GetSpiderBall(), PartPlace("辅助位置"), attackAngle, FixedHarm());
//     return false;
//   }
class EnemyStateSkill : public StateCombat {
 public:
  void SetAttackData() override;
  void OnStart() override;   // facing its target, unless its row says otherwise
  void OnMotion() override;  // of the action that it is at
  void MyUpdate() override;  // gives up when the clip never ends it

 protected:
  const EnemySkill* skill = &kNoSkill;     // its row; an empty one when it has none
  void Show(int action);                   // of several motions in one state: the next one
  void ShowPart(const std::string& part);  // of its model, which hides itself again

  // --- What it does to others
  std::shared_ptr<BeAttackParam> Harm() const;       // by the enemy's strength
  std::shared_ptr<BeAttackParam> FixedHarm() const;  // by the row alone
  // Flies straight, as fast and as long as the row says.
  void Shoot(Object* missile, Vec3 from, float angle, const std::shared_ptr<BeAttackParam>& hit);
  // Shows the effect, which hits everybody of the other camp once who touches it.
  Object* Blast(Object* effect, Vec3 place, float angle = 0, float size = 0);

  void Sound();    // of what it lets fly; once for a whole volley
  void Recover();  // its shield is whole, and it gets the row's life

  // --- Places
  Vec3 PartPlace(const std::string& part) const;  // of that part of its model; its own without one
  Vec3 TargetPlace() const;                       // its own without a target
  Vec3 ShortOfTarget(float gap) const;            // so far before its target; its own without one
  float FreeWay() const;                          // how far it can go where it strikes, within its reach

  // Through everybody in its way, each of whom it strikes once. False: there is no room, and it is idle.
  bool Lunge(Dash how);

 private:
  static const EnemySkill kNoSkill;
  int action = 0;
  float clipTime = 0;  // seconds that its clip had: those in which time ran
  double soundedAt = -1;
};

// Dashes until it strikes.
class EnemyStateDash : public EnemyStateSkill {
 public:
  bool HandleHit() override;
};

// Leaps up, where nobody reaches it, and comes down before its target. Its clips say when (MotionMove).
class EnemyStateLeap : public EnemyStateSkill {
 public:
  void OnStart() override;
  void OnStop() override;
  void MotionMove() override;

 protected:
  virtual void TakeOff();
  virtual void Fall();
  bool up = false, down = false;  // has left the ground, and falls

 private:
  Routine Rise(float height, float seconds);  // of its model, above its place
};

// Those whose place is in the flat oval on the ground, so wide to each side.
std::vector<RoleCharacter*> PlayersAround(Vec3 place, float radius);
// Dizzy for so long. Who reels from a hit is so afterwards, for the usual time.
void Stun(RoleCharacter& role, float seconds);
// Only players are. One that he has already lasts longer, or not, as the buff has it.
void Afflict(Character& character, EBuff buff);

// While time is stopped it stands in the pose of the hit, and is not pushed.
class EnemyStateBeAttack : public StateBeAttack {
 public:
  void OnMotion() override;
};

// Lies where it fell, in nobody's way, with what it leaves behind.
class EnemyStateDead : public StateDead {
 public:
  void OnStart() override;
};

// In ice until it is hit. Started with the share of the hero's attack that the thaw adds.
class EnemyStateFrozen : public StateSequent {
 public:
  float frozenEndHarmRate = 0;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnStop() override;
};

}  // namespace QV
