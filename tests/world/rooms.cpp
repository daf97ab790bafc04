#include "tests/world/rooms.h"
#include "tests/world/visitor.h"

namespace QV {
REGISTER(Visitor, Guest)
}
