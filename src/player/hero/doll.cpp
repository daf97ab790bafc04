#include "player/hero/doll.h"

#include "engine/core/log.h"

namespace QV {

REGISTER(Doll)

void Doll::OnActive() {
  PATCHABLE(Doll::OnActive);
  PropCharacter::OnActive();
  usable = explodeFlag = false;
  activeTimeCount = 0;
}

void Doll::ExplodeImmediately() {
  PATCHABLE(Doll::ExplodeImmediately);
  NotBuilt("Doll");
}

}  // namespace QV
