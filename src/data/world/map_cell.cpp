#include "data/world/map_cell.h"

#include "engine/core/patch.h"

namespace QV {

const engine::OrderedSet<SVector3Int>& MapCell::GetData() const { return data; }

}  // namespace QV
