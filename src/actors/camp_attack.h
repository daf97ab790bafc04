// Attacks by a trigger collider: it hits everybody of the other camp who touches it, once per activation.
#pragma once

#include "actors/contact.h"

namespace QV {

class CampAttack : public Component {
 public:
  int atk = 0;
  float beAttackedMove = 0;
  RECORD(CampAttack, atk, beAttackedMove)

  float timeCount = 0;  // seconds since activation, in subclasses that count them

  // Hits from behind, without an attacker, and disappears.
  virtual void DifferentCamp(Character& character);
  virtual void SameCamp(Character& character);
  virtual void Other(const std::string& tag, Object& node);  // called for obstacles, and for chests
  virtual void Shatter();                                    // ends it at once

  void OnEnable() override;
  void OnTriggerEnter(Collider& other) override;

 protected:
  HitTargets hitTargets;
};

// Something thrown. It disappears at any obstacle but the map itself and stairs.
class PropAttack : public CampAttack {
 public:
  RECORD(PropAttack)
  void Other(const std::string& tag, Object& node) override;
};

class AutoDestroyProp : public PropAttack {
 public:
  float liveTime = 0;  // seconds; 0 and less: no limit
  RECORD(AutoDestroyProp, liveTime)

  virtual void OnDeactive();
  virtual void TimeStopOn();   // called in every frame during a time stop
  virtual void TimeStopOff();  // called in every other frame
  void OnUpdate() override;
};

// A lasting attack: gives everybody the same hit, and stays. Without a hit it does nothing.
class RangeAttack : public CampAttack {
 public:
  RECORD(RangeAttack)
  std::shared_ptr<BeAttackParam> beAttackParam;
  void Init(const std::shared_ptr<BeAttackParam>& hit);
  void DifferentCamp(Character& character) override;
};

class MapAttackH : public RangeAttack {
 public:
  RECORD(MapAttackH)
};

// Hits players who stand in its circle collider, each once. As a trigger, the collider only finds things.
class GroundAttack : public RangeAttack {
 public:
  RECORD(GroundAttack)
  bool lands = true;  // false: hits nobody yet
  void DifferentCamp(Character& character) override;
  void OnFixedUpdate() override;
  void OnTriggerEnter(Collider& other) override;
};

// Shatters stones.
class LaserAttack : public GroundAttack {
 public:
  RECORD(LaserAttack)
  void Other(const std::string& tag, Object& node) override;
};

}  // namespace QV
