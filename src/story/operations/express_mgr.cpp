#include "story/operations/express_mgr.h"

#include "engine/core/log.h"

namespace QV {

void ExpressMgr::HitMurmurExpress(EMurmurExpressOpenType type, const Value::List& data) {
  PATCHABLE(ExpressMgr::HitMurmurExpress, type, data);
  NotBuilt("ExpressMgr::HitMurmurExpress");
}

}  // namespace QV
