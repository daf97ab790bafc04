#include "actors/attack_listener.h"

namespace QV {

void AttackListener::OnDiruAttackEvent(int attackHarm) { DiruAttackEvent(attackHarm); }

}  // namespace QV
