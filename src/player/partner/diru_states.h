// What the partner does besides fighting, in either style: crouches when she can take no more, rests, is afraid, comes and
// goes in smoke.
#pragma once

#include "actors/states/shared_states.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_states.h"

namespace QV {

// At her last point of life she crouches; from a crouch or a rest she goes back to it.
class DiruStateBeAttack : public StateBeAttack {
 public:
  void NextState() override;
};

class DiruStateDodge : public VodEzizStateCombat {
 public:
  void OnStart() override;
  void OnStop() override;
};

// Nothing hurts her there. After a while she rests until she has recovered.
class DiruStateDefense : public StateSequent {
 public:
  float intoRestTime = 0;  // seconds
  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
};

class DiruStateRest : public StateSequent {
 public:
  void OnStart() override;
  void OnMotion() override;
  void MyUpdate() override;
  void OnStop() override;

 private:
  WoundHealing wound_;
};

// Until PlayerService::DiruFear says that it is over.
class DiruStateFear : public StateSequent {
 public:
  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;

 private:
  WoundHealing wound_;
};

// Wakes the dizzy hero, whom she stands beside.
class DiruStateSlap : public StateSequent {
 public:
  void OnStart() override;
  void OnMotion() override;
  void MyUpdate() override;
};

// Vanishes, and comes back elsewhere. Started with the state that follows, and the place.
class DiruStateBoloGrenadet : public StateSequent {
 public:
  Vec3 dogeeTarget;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnStop() override;  // whatever ends it, she is there again

 private:
  Routine Jump();
  void Appear();
  Vec3 scale_{1, 1, 1};
  bool vanished_ = false;
};

// Changes places with the hero. Started with the number of who is driven afterwards; 0 changes nothing about that.
class DiruStateTransposition : public VodEzizStateCombat {
 public:
  int cameraBindRole = 0;
  void OnParam(const StartData& data) override;
};

}  // namespace QV
