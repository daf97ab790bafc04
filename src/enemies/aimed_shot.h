// A skill that aims before it fires: a line on the ground points at the target until then.
#pragma once

#include "enemies/enemy_states.h"

namespace QV {

class EnemyStateAimedShot : public EnemyStateSkill {
 public:
  void OnStop() override;

 protected:
  void Aim();             // turns the line and the enemy to the target
  void ClearIndicator();  // call when the shot is fired

 private:
  Ref<Object> indicatorGo;
};

}  // namespace QV
