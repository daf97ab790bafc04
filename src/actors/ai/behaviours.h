// AI behaviours that every role has. The partner and the enemies derive theirs from these.
#pragma once

#include "actors/ai/ai.h"
#include "engine/math/vector.h"

namespace QV {

class Character;

// The path from the role to the place; empty when there is none.
std::vector<Vec3> PathTo(const RoleCharacter& role, Vec3 place, bool checkCellLine);

// Runs to the target until the role can attack it; gives up when there is no path.
class AINear : public AIBehaviour {
 public:
  EAIPolicyType aiType = EAIPolicyType::攻击;
  void OnStart() override;
  void MyUpdate() override;

 protected:
  virtual void HandleNear(Vec3 targetPos);
  bool closeFlag = false;  // set when there is no path: the role drops its target
  float interval = 1;      // seconds between path searches
};

// Stands between the target and the enemy nearest to it. Only scripts use this.
class ProtectAINear : public AINear {
 protected:
  void HandleNear(Vec3 targetPos) override;
};

// These do nothing by themselves; subclasses give them their actions.
class AICombat : public AIBehaviour {};
class AIWander : public AIBehaviour {};
class AIWeak : public AIBehaviour {};
class AIInvisible : public AIBehaviour {};
class AIDefend : public AIBehaviour {};

// Starts to run aside, and switches to the fighting behaviour at once.
class AIElude : public AIBehaviour {
 public:
  void MyUpdate() override;
  void OnEnd() override;  // the role keeps running
};

// Follows the role's followRole.
class AIFollow : public AIBehaviour {
 public:
  static float StartDistance();  // the role starts to follow beyond this distance
  void OnInit() override;
  void MyUpdate() override;

 protected:
  virtual void Follow(Character* aimCharacter);
  float moveInterval = 0.2f;              // seconds between checks of the distance
  float followStart = 0, followStop = 0;  // distances at which the role starts and stops
  float pathTimer = 3, pathWaiting = 3;   // pathWaiting: extra seconds when there is no path
};

// Stands, and turns to its target once a second.
class AIStatic : public AIBehaviour {
 public:
  void MyUpdate() override;
};

// Backs away from a target that is nearer than keepDistance.
class AIConfront : public AIBehaviour {
 public:
  void OnInit() override;
  void OnStart() override;
  void MyUpdate() override;

 protected:
  float keepDistance = 0, timeInterval = 1;
};

// Takes another place around its target.
class AIPosition : public AIBehaviour {
 public:
  void OnStart() override;
  void MyUpdate() override;

 protected:
  void Running();
  float runningTime = 0, runningInterval = 2;
  bool runningFlag = false;
};

}  // namespace QV
