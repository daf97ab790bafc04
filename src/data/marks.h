// Classes without logic, kept for scripts that name them.
#pragma once

#include <string>

#include "engine/types/type.h"

struct DungeonData : engine::Record {
  RECORD(DungeonData)
};

namespace QV {

struct SerializerNeed : engine::Record {
  RECORD(SerializerNeed)
};

// How an editor labels a field.
struct FiledNameAttribute : engine::Record {
  std::string Name;
  RECORD(FiledNameAttribute, Name)
};

}  // namespace QV
