#include "tests/world/rooms.h"

namespace QV {
REGISTER(Guest)
}
