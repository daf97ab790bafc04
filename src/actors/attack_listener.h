// Tells scripts of the partner's attacks.
#pragma once

#include "engine/core/event.h"
#include "framework/singleton.h"

namespace QV {

class AttackListener : public Singleton<AttackListener> {
 public:
  RECORD(AttackListener)

  Event<int> DiruAttackEvent;  // the argument is the harm
  void OnDiruAttackEvent(int attackHarm);
};

}  // namespace QV
