#include "ui/hud/qv_number.h"

#include "engine/core/log.h"

namespace QV {

REGISTER(QVNumber)

void QVNumber::Show(EBloodColor bloodColor, int num) {
  PATCHABLE(QVNumber::Show, bloodColor, num);
  NotBuilt("QVNumber");
}

void QVNumber::SpecialShow(ESpecialCharacter specialCharacter) {
  PATCHABLE(QVNumber::SpecialShow, specialCharacter);
  NotBuilt("QVNumber");
}

}  // namespace QV
