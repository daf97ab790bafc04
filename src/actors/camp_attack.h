// Attacks that are a place: a trigger hits everybody of the other camp who touches it, each once while it is active.
#pragma once

#include "actors/contact.h"

namespace QV {

class CampAttack : public Component {
 public:
  int atk = 0;
  float beAttackedMove = 0;
  RECORD(CampAttack, atk, beAttackedMove)

  float timeCount = 0;  // seconds since it became active, for those who count them

  virtual void DifferentCamp(Character& character);  // hits as from behind, in nobody's name, and is gone
  virtual void SameCamp(Character& character);
  virtual void Other(const std::string& tag, Object& node);  // obstacles; chests count as such
  virtual void Shatter();                                    // a laser touched it

  void OnEnable() override;
  void OnTriggerEnter(Collider& other) override;

 protected:
  HitTargets hitTargets;
};

// Thrown: any obstacle ends it, except for the map itself and stairs.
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
  virtual void TimeStopOn();   // in every frame while time is stopped
  virtual void TimeStopOff();  // and in every other one
  void OnUpdate() override;
};

// Lasting: gives everybody the same hit, and stays. Until it has one it hits nobody.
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

// Hits players who stand in its circle, each once. Its trigger, which is that circle, touches things.
class GroundAttack : public RangeAttack {
 public:
  RECORD(GroundAttack)
  bool lands = true;  // else it hits nobody yet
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
