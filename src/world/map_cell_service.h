// Which cells of a room nobody can walk on. For authors: finds them out by asking the room's colliders, cell by cell, and
// writes them down.
#pragma once

#include <memory>
#include <string>

#include "data/world/map_cell.h"
#include "framework/singleton.h"

namespace QV {

class MapCellService : public SingletonComponent<MapCellService> {
 public:
  RECORD(MapCellService)

  // Never null: without a readable file nothing is in the way.
  static std::shared_ptr<MapCell> ImportCell(EGameMap targetMapId, bool movable);

  // --- For authors. movable: the free cells instead, which the game does not read.
  void GenerateCellData(EGameMap targetMapId, bool movable);
  void GenerateAllCellData(bool movable);
  bool ExportCell(EGameMap targetMapId, const std::shared_ptr<MapCell>& mapCell, bool movable);

  bool allowNextMap = true;
  std::string log;  // of the last run through all rooms

 private:
  void HandleCellData(EGameMap targetMapId, bool movable);  // of the room that was just loaded
  Routine GenerateAll(bool movable);
};

}  // namespace QV
