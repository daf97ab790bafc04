#include "world/map_cell_service.h"

#include "data/config/qv_config.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/helper/record_files.h"
#include "fx/scene_camera_mgr.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"
#include "world/path_engine.h"

namespace QV {

bool QVConfig::generatingCellBlock = false;
static const PerRun perRun(QVConfig::generatingCellBlock);

namespace {

std::string FileOf(EGameMap map, bool movable) {
  return std::string("Data/Map/") + (movable ? "Movable/" : "Obstacle/") + nameOf(map) + ".gdata";
}

}  // namespace

std::shared_ptr<MapCell> MapCellService::ImportCell(EGameMap targetMapId, bool movable) {
  return ImportOr(FileOf(targetMapId, movable), std::make_shared<MapCell>());
}

bool MapCellService::ExportCell(EGameMap targetMapId, const std::shared_ptr<MapCell>& mapCell, bool movable) {
  const std::string file = LDUtils::getStreamingAssetsPath() + FileOf(targetMapId, movable);
  const std::string name = nameOf(targetMapId), count = std::to_string(mapCell->data.size());
  if (!ExportRecord(mapCell, file)) {
    UIService::Instance()->ShowFloatText("不能保存" + name + "数据文件", 0);
    return false;
  }
  log += name + "/" + count + "\n";
  UIService::Instance()->ShowFloatText("已保存" + name + "数据文件，共" + count + "条", 0);
  return true;
}

void MapCellService::GenerateCellData(EGameMap targetMapId, bool movable) {
  allowNextMap = false;
  QVConfig::generatingCellBlock = true;
  GameFacade::GetMapMgr()->ChangeMap(targetMapId, false, [targetMapId, movable] {
    MapCellService::Instance()->HandleCellData(targetMapId, movable);
    QVConfig::generatingCellBlock = false;
  });
  if (MapMgr::nowMapId == targetMapId) return;
  allowNextMap = true;  // the room does not exist
  QVConfig::generatingCellBlock = false;
}

void MapCellService::GenerateAllCellData(bool movable) {
  log = movable ? "可移动模式\n" : "阻挡模式\n";
  Run(GenerateAll(movable));
}

Routine MapCellService::GenerateAll(bool movable) {
  const std::function<bool()> ready = [this] { return allowNextMap; };
  for (const auto& map : enumNames(EGameMap{}).Members()) {
    if (map.value == 0) continue;
    GenerateCellData(static_cast<EGameMap>(map.value), movable);
    co_await Until{ready};
  }
  LogError(log);
}

void MapCellService::HandleCellData(EGameMap targetMapId, bool movable) {
  allowNextMap = true;
  MapMgr* map = GameFacade::GetMapMgr();
  PathEngine* ways = map->pathEngine.get();
  if (!ways || !ways->Grid()) return LogError("地图没有网格：" + nameOf(targetMapId));

  if (Object* view = GameFacade::GetCameraMgr()->virtualCameraTrans.get()) view->SetActive(false);
  auto cells = std::make_shared<MapCell>();
  cells->data = map->FindCells(movable);
  ExportCell(targetMapId, cells, movable);
  map->mapObstacleDic[targetMapId] = movable ? map->FindCells(false) : cells->data;
  ways->obstacleSet = map->GetTileObstacle();
}

}  // namespace QV
