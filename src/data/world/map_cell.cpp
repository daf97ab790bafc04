#include "data/world/map_cell.h"

namespace QV {

const engine::OrderedSet<SVector3Int>& MapCell::GetData() const { return data; }

}  // namespace QV
