/*
 * Registers SaveService and defines its GetConfirmStyle, which returns a constant.
 */
#include "app/save/save_service.h"

namespace QV {

REGISTER(SaveService)

EConfirmStyle SaveService::GetConfirmStyle() {
  PATCHABLE(SaveService::GetConfirmStyle);
  NotBuilt("GameSave::confirmStyle");
  return EConfirmStyle::A确认B取消;
}

}  // namespace QV
