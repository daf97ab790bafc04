#include "data/world/map_cell.h"

#include "engine/core/patch.h"

namespace QV {

REGISTER(MapCell, MapObstacle)

const engine::OrderedSet<SVector3Int>& MapCell::GetData() const {
  PATCHABLE(MapCell::GetData);
  return data;
}

}  // namespace QV
