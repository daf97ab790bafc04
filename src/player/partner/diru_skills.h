// More that the partner can do. Nothing in the game sends her into these by itself: events and scripts do.
#pragma once

#include "actors/camp_attack.h"
#include "player/partner/honglian_states.h"

namespace QV {

class Enemy;

// Dashes back to the hero's side.
class DiruStateHLGuiChao : public VodEzizStateCombat {
 public:
  void OnStart() override;
  void OnMotion() override;
};

class DiruStateHLGuiChaoPlus : public DiruStateHLGuiChao {
 public:
  void OnStart() override;  // nothing hurts her for a while
};

// Jumps behind the farthest of the enemies in front of her.
class DiruStateHLGuiJiFeng : public VodEzizStateCombat {
 public:
  void OnStart() override;
  void HandleHarm(const std::vector<Character*>& targets) override;
  Vec3 GetSkillTarget();
};

// Tells scripts where the enemies around her are, one after the other.
class DiruStateSanHua : public VodEzizStateCombat {
 public:
  std::vector<Ref<Enemy>> enemyList;
  int index = 0;
  void OnStart() override;
  float GetAngle();  // in degrees; any when nobody is there
};

// Strikes everybody on the screen.
class DiruStateScreenAttack : public VodEzizStateCombat {
 public:
  void OnMotion() override;
};

// --- HongLian's own, stronger

class DiruStateHLFeiNiaoPlus : public HongLianStateFeiNiao {
 public:
  void OnStart() override;  // nothing hurts her for a while
};

// Whom it hit first it strikes once more, half as hard.
class DiruStateHLJiFengPlus : public HongLianStateJiFeng {
 public:
  int attackIndex = 0;  // strikes so far
  std::vector<Ref<Character>> hitTargetList;
  void OnStart() override;
  void MyUpdate() override;
  void NextState() override;  // not with its clip
  void HandleHarm(const std::vector<Character*>& targets) override;
  float CaculateAttackBuff() override;
};

// --- Passive ones

// Draws a circle around her as soon as the hero is near, or after a while.
class DiruStateHuiTian : public StateConcurrent {
 public:
  int waitTime = 10;  // seconds
  bool startFlag = false;
  Ref<SkillRange> skillRange;
  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
  void OpenSkill();
};

class DiruStateYuHui : public StateConcurrent {
 public:
  void OnStart() override;
  void MyUpdate() override;
};

// --- A thrown knife. It lies where it hit; the hero who picks it up heals, and it flies back to the partner.

NAMED_ENUM(EDaggerState, 攻击 = 0, 落地, 飞回)

class Dagger : public PropAttack {
 public:
  RECORD(Dagger)
  EDaggerState HoverSign = EDaggerState::攻击;

  void DifferentCamp(Character& character) override;
  void SameCamp(Character& character) override;
  void Other(const std::string& tag, Object& node) override;
  void OnEnable() override;

 private:
  void Stand(EDaggerState state);
  Routine FlyDiru();
};

}  // namespace QV
