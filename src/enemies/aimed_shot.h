// A shot that shows where it will go: a line on the ground follows the target until the shot is fired.
#pragma once

#include "enemies/enemy_states.h"

namespace QV {

class EnemyStateAimedShot : public EnemyStateSkill {
 public:
  void OnStop() override;

 protected:
  void Aim();             // the line follows the target, and the enemy turns with it
  void ClearIndicator();  // the shot is fired

 private:
  Ref<Object> indicatorGo;
};

}  // namespace QV
