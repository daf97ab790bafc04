#include "actors/attack_listener.h"

namespace QV {

REGISTER(AttackListener)

void AttackListener::OnDiruAttackEvent(int attackHarm) {
  PATCHABLE(AttackListener::OnDiruAttackEvent, attackHarm);
  DiruAttackEvent(attackHarm);
}

}  // namespace QV
