// How the partner thinks: she follows the hero, goes at her target, and slaps him awake. What she does to a target in
// reach, her style says:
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
  double timeSlap = 0;  // game time of the last one

  void OnInit() override;
  void Update() override;
  void ThinkFunction() override;
  void VadClimbStairs() override;
  virtual void ThinkStyle();                         // she has a target
  virtual std::shared_ptr<PlayerSkill> GetAttack();  // that she uses next; null while she has to wait
  virtual EAIBehaviour WhileWaiting() const;         // what she does until then

 private:
  void FollowHero();
  void SlapHero();
};

// What either style does in a fight: uses the skill that the policy names.
class StyleAICombat : public AICombat {
 public:
  void OnStart() override;
  virtual void Combat(ERoleState roleState);
};

// Goes to its edge of reach, and gives up when frightened.
class DiruAINear : public AINear {
 public:
  void OnInit() override;
  void MyUpdate() override;

 protected:
  void HandleNear(Vec3 targetPos) override;
};

// Runs where no enemy stands.
class DiruAIElud : public AIElude {
 public:
  std::vector<Vec3> vector3s;  // the way
  void MyUpdate() override;
  void OnEnd() override;
};

// Talks to herself on the way.
class DiruAIFollow : public AIFollow {
 public:
  float murmurTimer = 0;  // goes on where it was
  int faceCount = 0;      // looks for which she has stood

  void OnInit() override;
  void OnStart() override;
  void MyUpdate() override;
  void FaceVad();

 protected:
  void Follow(Character* aimCharacter) override;
};

// Goes to something hidden that the hero found, shows it and says what she thinks. Started with the resource.
class DiruAIExplore : public AIBehaviour {
 public:
  Ref<ResourceCharacter> resourceCharacter;
  std::shared_ptr<MapResourcePoint> mapResourcePoint;
  Vec3 targetPos;
  bool handleFlag = false;  // she has shown it
  float timeMax = 30;       // seconds
  int pathTimeCount = 30;   // steps since she last looked for a way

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
