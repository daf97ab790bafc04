// An enemy with a name of its own: its life fills the top of the screen, and its shield grows again after it broke.
#pragma once

#include "data/enums/names.h"
#include "enemies/enemy.h"

namespace QV {

class Boss : public Enemy {
 public:
  RECORD(Boss)
  void OnAwake() override;
  void InitAttribute() override;
  void InitHpSlider() override;  // in the wilds only

  int ReduceKe(int attackerId, int harm) override;
  void UpdateKe(float rate) override;
  void UpdateHP() override;
  void ShowDelayedHP(float rate) override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;

  // Once, when half its life is gone: the room shows the fight.
  void ChangeMapMotion(EMapMotion motion);
  // Who beat it: the partner knows that skill better.
  static void Teach(RoleStateHongLian skill, int levels);

  void Die(int attackerId) override;
  void HandleDestroy() override;

 private:
  Routine ReturnKe();
  bool HasBar() const;  // false while it shows another boss
  void Tell(const std::string& event, const Value& body) const;
  void CloseBar();
  bool changeMapMotion = false;
};

}  // namespace QV
