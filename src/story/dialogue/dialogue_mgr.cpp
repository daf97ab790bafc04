#include "story/dialogue/dialogue_mgr.h"

#include "data/config/qv_config.h"
#include "engine/core/log.h"

namespace QV {

REGISTER(MurmurInfo)
bool QVConfig::IsInReadingDialog = false;
static const PerRun perRun(QVConfig::IsInReadingDialog);

void DialogueMgr::HitMurmurCondition(EMurmurOpenType kind, const Value::List& data) {
  PATCHABLE(DialogueMgr::HitMurmurCondition, kind, data);
  NotBuilt("DialogueMgr::HitMurmurCondition");
}

void DialogueMgr::ShowNumbers(int number, Vec3 point, EBloodColor color, float spacing, float offsetY) {
  PATCHABLE(DialogueMgr::ShowNumbers, number, point, color, spacing, offsetY);
  NotBuilt("DialogueMgr::ShowNumbers");
}

void DialogueMgr::UpdateMurmurRandom() {
  PATCHABLE(DialogueMgr::UpdateMurmurRandom);
  NotBuilt("DialogueMgr::UpdateMurmurRandom");
}

}  // namespace QV
