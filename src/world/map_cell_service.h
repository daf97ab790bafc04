// Reads the blocked cells of a room from the file that the build makes. For authors, it also writes such files from the
// running game.
#pragma once

#include <memory>
#include <string>

#include "data/world/map_cell.h"
#include "framework/singleton.h"

namespace QV {

class MapCellService : public SingletonComponent<MapCellService> {
 public:
  RECORD(MapCellService)

  // Never null: without a readable file no cell is blocked.
  static std::shared_ptr<MapCell> ImportCell(EGameMap targetMapId, bool movable);

  // --- For authors. movable: writes the free cells instead, which the game does not read.
  void GenerateCellData(EGameMap targetMapId, bool movable);
  void GenerateAllCellData(bool movable);
  bool ExportCell(EGameMap targetMapId, const std::shared_ptr<MapCell>& mapCell, bool movable);

  bool allowNextMap = true;
  std::string log;  // results of the last GenerateAllCellData()

 private:
  void HandleCellData(EGameMap targetMapId, bool movable);  // writes the cells of the current room
  Routine GenerateAll(bool movable);
};
extern template class SingletonComponent<MapCellService>;

}  // namespace QV
