// The shooting contest: the hero against a huntress, for twenty seconds. A plain target counts for any shot, the others
// only for a precise one, and more. It is played in a room of its own; a script of the story opens it there.
#pragma once

#include "data/enums/names.h"
#include "engine/animation/animator.h"
#include "engine/ui/label.h"
#include "ui/screen/ui_base.h"

namespace QV {

class RoleCharacter;

class UIShootingGame : public UIBase {
 public:
  Ref<Object> startTip, startGameGos;
  std::vector<Ref<Label>> scoreText;  // the hero's and his rival's
  Ref<Label> countdownLabel, readyTimeLabel;
  Ref<Object> fire;          // shot button in touch mode
  float CD = 0.5f;           // seconds between the hero's shots
  float speed = 0.2f;        // of the sight, per 1/60 s, with the stick pushed all the way
  float sensitivity = 0.5f;  // share of that speed with the stick pushed less
  float time = 20;           // seconds left to play
  int readyTime = 3;
  int scoreHit = 1, scoreCrit = 3;
  float range = 0.1f;  // of the hero's shot
  RECORD(UIShootingGame, startTip, startGameGos, scoreText, countdownLabel, readyTimeLabel, fire, CD, speed,
         sensitivity, time, readyTime, scoreHit, scoreCrit, range)

  Ref<Object> zhunXing;  // the sight
  Ref<Animator> zhunXingAnimator;
  std::vector<Ref<Object>> baZi;  // the targets
  Ref<RoleCharacter> vadRole, vanessaRole;
  bool startGame = false, ready = false, readying = false, gameOver = false, hasShowGameOver = false;
  bool shooting = false;  // the hero aims
  float nowCD = 0, aiShootingCD = 0;
  int scoreVad = 0, scoreVanessa = 0;

  void Init(const Value::List& data) override;
  void OnUpdate() override;
  void OnClosed() override;

  void StartContest();
  void Shoot(int character, bool precise);
  void AIShoot();
  void ShootEffect(RoleCharacter* role, bool precise, Vec3 position);

 private:
  void MoveSight();
  void HandleShot();
  void Play();
  void Finish();
  void Hit(Object* target, int character);
  Routine CountIn();
};

}  // namespace QV
