#include "player/hero/doll.h"

namespace QV {

REGISTER(Doll)

void Doll::OnActive() {
  PATCHABLE(Doll::OnActive);
  PropCharacter::OnActive();
  usable = explodeFlag = false;
  activeTimeCount = 0;
}

}  // namespace QV
