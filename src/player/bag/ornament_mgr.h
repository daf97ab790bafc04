// The ornaments 形 and 影 form a pair when the hero wears one and his partner the other. While the two stand close
// together, each has an arrow that points at the other, and they fight better.
#pragma once

#include "engine/core/run.h"
#include "story/host/game_facade.h"

namespace QV {

NAMED_ENUM(EOrnamentCombination, None = 0, 形影)

class OrnamentMgr : public SubMgr {
 public:
  static inline EOrnamentCombination ornamentCombination = {};  // set while both wear the pair
  static inline bool xingYingEffect = false;                    // set while they are also close together

  static void CheckPair();                 // called by Party::WornChanged()
  static void CheckDistance(float apart);  // distance between the hero and the partner
  static void XingYing(bool flag);

  void OnStart() override;  // checks the ornaments of the loaded save

 private:
  static const PerRun perRun_;
};

}  // namespace QV
