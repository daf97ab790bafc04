#include "data/marks.h"

REGISTER(DungeonData)

namespace QV {

REGISTER(SerializerNeed, FiledNameAttribute)

}  // namespace QV
