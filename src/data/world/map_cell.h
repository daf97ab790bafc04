// The blocked cells of one map (in the other kind of file, the free ones): "Data/Map/Obstacle/酒馆.gdata", which the
// build makes from the room's colliders.
#pragma once

#include "data/enums/names.h"
#include "data/record_vectors.h"
#include "engine/types/type.h"

namespace QV {

struct MapCell : engine::Record {
  EGameMap mapId = {};  // unused
  engine::OrderedSet<SVector3Int> data;
  RECORD(MapCell, mapId, data)

  const engine::OrderedSet<SVector3Int>& GetData() const;
};

// MapCell under an older name.
struct MapObstacle : MapCell {
  RECORD(MapObstacle)
};

}  // namespace QV
