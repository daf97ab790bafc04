// The partner's AI: she follows the hero, approaches her target, and wakes the dizzy hero by a slap. Her style
// chooses the skill for a target in reach:
//
//   class HongLianAIPolicy : public VodEzizAIPolicy { std::shared_ptr<PlayerSkill> GetAttack() override; };
#pragma once

#include "actors/ai/behaviours.h"

namespace QV {

class ResourceCharacter;
class VodEziz;
struct MapResourcePoint;
struct PlayerSkill;

class VodEzizAIPolicy : public AIPolicy {
 public:
  VodEziz* vodEziz = nullptr;
  double timeSlap = 0;  // game time of the last slap

  void OnInit() override;
  void Update() override;
  void ThinkFunction() override;
  void VadClimbStairs() override;
  virtual void ThinkStyle();                         // called while she has a target
  virtual std::shared_ptr<PlayerSkill> GetAttack();  // the next skill; null while all cool down
  virtual EAIBehaviour WaitingBehaviour() const;     // her behaviour until GetAttack() returns a skill

 private:
  void FollowHero();
  void SlapHero();
};

// Fights with the skill that the policy returned.
class StyleAICombat : public AICombat {
 public:
  void OnStart() override;
  virtual void Combat(ERoleState roleState);
};

// Goes to the edge of her reach; gives up without a way, or when she becomes afraid.
class DiruAINear : public AINear {
 public:
  void OnInit() override;
  void MyUpdate() override;

 protected:
  void HandleNear(Vec3 targetPos) override;
};

// Runs to a place without enemies.
class DiruAIElud : public AIElude {
 public:
  std::vector<Vec3> vector3s;  // points of the way
  void MyUpdate() override;
  void OnEnd() override;
};

// Follows the hero and sometimes talks to herself.
class DiruAIFollow : public AIFollow {
 public:
  float murmurTimer = 0;  // seconds; not reset between two uses
  int faceCount = 0;      // checks during which she has stood still

  void OnInit() override;
  void OnStart() override;
  void MyUpdate() override;
  void FaceVad();

 protected:
  void Follow(Character* aimCharacter) override;
};

// Goes to a hidden object that the hero found, reveals it and comments on it. Start data: the resource.
class DiruAIExplore : public AIBehaviour {
 public:
  Ref<ResourceCharacter> resourceCharacter;
  std::shared_ptr<MapResourcePoint> mapResourcePoint;
  Vec3 targetPos;
  bool handleFlag = false;  // the object is revealed
  float timeMax = 30;       // seconds
  int pathTimeCount = 30;   // physics steps since the last search for a way

  void OnStart() override;
  void OnEnable(const StartData& data) override;
  void MyUpdate() override;

 private:
  void Reveal();
};

class DiruAIPosition : public AIPosition {
 public:
  void OnInit() override;
};

}  // namespace QV
