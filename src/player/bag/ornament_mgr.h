// Two ornaments are a pair: one for the hero, one for his partner. While both wear theirs and stand close together, each
// has an arrow that points at the other, and they fight better.
#pragma once

#include "engine/core/run.h"
#include "story/host/game_facade.h"

namespace QV {

NAMED_ENUM(EOrnamentCombination, None = 0, 形影)

class OrnamentMgr : public SubMgr {
 public:
  static inline EOrnamentCombination ornamentCombination = {};  // both wear theirs
  static inline bool xingYingEffect = false;                    // and are close together

  static void CheckPair();                 // they may be one now. Party::WornChanged asks
  static void CheckDistance(float apart);  // of the two
  static void XingYing(bool flag);

  void OnStart() override;  // what the save says they wear

 private:
  static const PerRun perRun_;
};

}  // namespace QV
