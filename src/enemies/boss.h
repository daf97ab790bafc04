// Base of the bosses: their bar is at the top of the screen, and a broken shield grows back.
#pragma once

#include "data/enums/names.h"
#include "enemies/enemy.h"

namespace QV {

class Boss : public Enemy {
 public:
  RECORD(Boss)
  void OnAwake() override;
  void InitAttribute() override;
  void InitHpSlider() override;  // the bar at the top of the screen; only outside the town

  int ReduceKe(int attackerId, int harm) override;
  void UpdateKe(float rate) override;
  void UpdateHP() override;
  void ShowDelayedHP(float rate) override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;

  // Plays a motion of the room, once, when less than half of the boss's life is left.
  void ChangeMapMotion(EMapMotion motion);
  // Adds levels to a skill of HongLian, as a reward for the victory.
  static void Teach(RoleStateHongLian skill, int levels);

  void Die(int attackerId) override;
  void HandleDestroy() override;

 private:
  Routine ReturnKe();
  bool HasBar() const;  // false while the bar shows another boss
  void CloseBar();
  bool changeMapMotion = false;
};

}  // namespace QV
