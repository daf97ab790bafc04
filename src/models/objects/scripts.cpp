// What scripts reach of framework objects.
#include "engine/core/makeable.h"
#include "framework/helper/counter.h"
#include "models/objects/entity.h"
#include "models/objects/ld_object_mgr.h"

namespace Lodra {

// The clocks of their timed moves
static const engine::Operation kCounter[] = {
#define OF_COUNTER(name) engine::callable<&QVFw::Counter::name>("QVFw.Counter." #name),
    FOR_EACH_FIELD(OF_COUNTER, IsFull, Reset, IncCounter, DecCounter)
};

MAKEABLE(LDObject)
MAKEABLE(LDObjectMgr)
MAKEABLE(LDObjectResource)
MAKEABLE(SceneObjectResource)
MAKEABLE(Entity)
MAKEABLE(Entity, std::string)

}  // namespace Lodra
