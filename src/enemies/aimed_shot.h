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

// Shoots as its clip says (GangsterArrow), from the part "箭".
class GangsterArrowStateSkill1 : public EnemyStateAimedShot {
 public:
  void OnStart() override;
  void MyUpdate() override;
  void OnClipEvent(std::string_view name, const Value& argument) override;
  void ShootArrow(float offsetAngle);

 private:
  bool aims = false;
};

}  // namespace QV
