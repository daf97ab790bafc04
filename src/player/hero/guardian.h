// The guardian oath, one of the weapons that the hero may choose: as long as its button is held a field stands where he
// cast it. It heals his side and slows the enemies in it, and takes a bullet each time.
#pragma once

#include "player/hero/hero_states.h"

namespace QV {

inline constexpr auto kGuardianOath = static_cast<ERoleState>(101);

// On the hero's child "守护之誓".
class ShouHuZhiShi : public Component {
 public:
  Vec2 affectRange{5, 2};
  RECORD(ShouHuZhiShi, affectRange)

  Ref<Object> effectGo;  // while the field stands

  void Init(const std::shared_ptr<PlayerPhysics>& attackData, Hero& player);
  void Stop();

 private:
  Routine Field(std::shared_ptr<PlayerPhysics> row, Ref<Hero> player);
  void Affect(const PlayerPhysics& row, Vec2 center);
  Ref<Object> meshGo;  // its range, for developers
  RoutineSlot field_;
};

class VadStateShouHuZhiShi : public HeroStateCombat {
 public:
  void MyUpdate() override;   // ends when the button is let go, whatever stands before the game
  void NextState() override;  // the field begins when its clip is over
  void OnStop() override;
};

}  // namespace QV
