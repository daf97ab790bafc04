// Framework objects that scripts can create.
#include "engine/core/makeable.h"
#include "models/objects/entity.h"
#include "models/objects/ld_object_mgr.h"

namespace Lodra {

MAKEABLE(LDObject)
MAKEABLE(LDObjectMgr)
MAKEABLE(LDObjectResource)
MAKEABLE(SceneObjectResource)
MAKEABLE(Entity)
MAKEABLE(Entity, std::string)

}  // namespace Lodra
