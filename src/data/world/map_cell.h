// The cells of one map that nobody can walk on (or, in the other kind of file, those that are free), as found by
// the map editor: "Data/Map/Obstacle/酒馆.gdata".
#pragma once

#include "data/enums/names.h"
#include "data/record_vectors.h"
#include "engine/types/type.h"

namespace QV {

struct MapCell : engine::Record {
  EGameMap mapId = {};  // not in use
  engine::OrderedSet<SVector3Int> data;
  RECORD(MapCell, mapId, data)

  const engine::OrderedSet<SVector3Int>& GetData() const;
};

// The same by an older name.
struct MapObstacle : MapCell {
  RECORD(MapObstacle)
};

}  // namespace QV
