// What any role can do by itself; the partner and the enemies build on these.
#pragma once

#include "actors/ai/ai.h"
#include "engine/math/vector.h"

namespace QV {

class Character;

// Empty: there is no way.
std::vector<Vec3> PathTo(const RoleCharacter& role, Vec3 place, bool checkCellLine);

// Goes to its target until it can attack; gives up when there is no way.
class AINear : public AIBehaviour {
 public:
  EAIPolicyType aiType = EAIPolicyType::攻击;
  void OnStart() override;
  void MyUpdate() override;

 protected:
  virtual void HandleNear(Vec3 targetPos);
  bool closeFlag = false;  // gives up
  float interval = 1;      // seconds between looks
};

// Stands between its target and the nearest enemy. Only scripts ask for it.
class ProtectAINear : public AINear {
 protected:
  void HandleNear(Vec3 targetPos) override;
};

// Bases without a will of their own
class AICombat : public AIBehaviour {};
class AIWander : public AIBehaviour {};
class AIWeak : public AIBehaviour {};
class AIInvisible : public AIBehaviour {};
class AIDefend : public AIBehaviour {};

// Runs aside, and is ready to fight at once.
class AIElude : public AIBehaviour {
 public:
  void MyUpdate() override;
  void OnEnd() override;  // it runs on
};

// Keeps near somebody.
class AIFollow : public AIBehaviour {
 public:
  static float StartDistance();  // farther away is too far
  void OnInit() override;
  void MyUpdate() override;

 protected:
  virtual void Follow(Character* aimCharacter);
  float moveInterval = 0.2f;              // seconds between looks
  float followStart = 0, followStop = 0;  // distances
  float pathTimer = 3, pathWaiting = 3;   // the second: seconds more when there is no way
};

// Stands, and turns to its target once a second.
class AIStatic : public AIBehaviour {
 public:
  void MyUpdate() override;
};

// Keeps its target at a distance.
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
