#include "pack/rooms.h"

#include <cmath>
#include <vector>

#include "data/enums/characters.h"
#include "data/enums/enemies.h"
#include "data/record.h"
#include "data/world/map_cell.h"
#include "data/world/map_data.h"
#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/physics/collider.h"
#include "story/missions/event_obstacle.h"
#include "world/map_mgr.h"
#include "world/path_engine.h"

namespace pack {

namespace {

constexpr int kGrid = 4;                  // grid points per unit
constexpr int kMaxDistance = 40 * kGrid;  // grid points; no room reaches so far
constexpr double kBody = 0.2;             // half the hero's width, in units

struct Wall {
  double x, y, halfWidth, halfHeight;
};

// Without those that come and go with the story.
std::vector<Wall> WallsOf(const engine::Object& room) {
  std::vector<Wall> walls;
  for (const auto* collider : room.InChildren<engine::Collider>(true)) {
    const engine::Object& object = collider->object();
    if (object.tag != "Map" || collider->trigger() || object.InParents<QV::EventObstacle>()) continue;
    const engine::Rect box = collider->Bounds();
    walls.push_back(
        {box.x + box.width / 2, box.y + box.height / 2, box.width / 2 + kBody, box.height / 2 + kBody});
  }
  return walls;
}

// Walks from the doors to every place within the walls, and returns the greatest distance to the centre of the battle
// area, in units. Returns 0 if the walls do not enclose the room.
double Farthest(const std::vector<Wall>& walls, const QV::MapConfig& room) {
  const double x = room.enemy.battleCenter.x, y = room.enemy.battleCenter.y;
  const auto free = [&](std::pair<int, int> place) {
    const double px = x + place.first / double{kGrid}, py = y + place.second / double{kGrid};
    return std::ranges::none_of(walls, [&](const Wall& wall) {
      return std::abs(px - wall.x) < wall.halfWidth && std::abs(py - wall.y) < wall.halfHeight;
    });
  };
  double farthest = 0;
  std::vector<std::pair<int, int>> open;
  for (const auto& door : room.door.doorList)
    open.emplace_back(std::lround((door->bornPos.x - x) * kGrid), std::lround((door->bornPos.y - y) * kGrid));
  std::set<std::pair<int, int>> seen(open.begin(), open.end());
  while (!open.empty()) {
    const auto [column, row] = open.back();
    open.pop_back();
    if (std::abs(column) > kMaxDistance || std::abs(row) > kMaxDistance) return 0;
    farthest = std::max(farthest, std::hypot(column, row) / kGrid);
    for (const auto& next :
         {std::pair{column - 1, row}, {column + 1, row}, {column, row - 1}, {column, row + 1}})
      if (free(next) && seen.insert(next).second) open.push_back(next);
  }
  return farthest;
}

}  // namespace

std::string FindCells(const engine::Template& room) {
  engine::Object* copy = room.Make(nullptr, false);
  QV::MapMgr maps;
  maps.nowMapTrans = copy;
  maps.GetMapRangeX();  // both ranges are remembered, so the boundary objects may lose their components
  maps.GetMapRangeY();
  for (const auto* obstacle : copy->InChildren<QV::EventObstacle>(true)) obstacle->object().SetActive(false);
  // Other components must not start: they need the running game.
  for (engine::Component* component : copy->InChildren<engine::Component>(true))
    if (!component->As<engine::Collider>() && !component->As<QV::TileGrid>()) engine::Destroy(component);
  copy->SetActive(true);
  maps.pathEngine = copy->Add<QV::PathEngine>();
  const auto cells = std::make_shared<QV::MapCell>();
  cells->data = maps.FindCells(false);
  engine::World::Get().DestroyNow(copy);
  return data::WriteRecord(std::static_pointer_cast<engine::Record>(cells));
}

void CheckRooms(const std::string& maps, const std::map<std::string, std::string>& templates,
                const std::set<std::string>& enemies) {
  const auto data = data::ReadRecord<std::shared_ptr<QV::MapData>>(maps, "map.gdata");
  for (const auto& [id, room] : data->data) {
    const std::string name = engine::nameOf(id);
    const auto made = templates.find("Prefabs/Map/" + name);
    if (made == templates.end())
      throw engine::DataError("there is no Prefabs/Map/" + name + ".template.json", "data." + name);
    if (room->mapId != id) throw engine::DataError("expected " + name, "data." + name + ".mapId");
    const auto island = data->GetGlobalConfig(room->globalMap);
    if (island && !island->GetRoomResource(id))
      throw engine::DataError(
          "global." + engine::nameOf(room->globalMap) +
              ".resource.地图房间 has no row for it: the map would not show the hero there",
          "data." + name);
    const auto walls = WallsOf(*engine::assets::Load<engine::Template>(made->first)->prototype());
    const auto free = [&walls](const QV::SVector2& at) {
      return std::ranges::none_of(walls, [&at](const Wall& wall) {
        return std::abs(at.x - wall.x) < wall.halfWidth - kBody &&
               std::abs(at.y - wall.y) < wall.halfHeight - kBody;
      });
    };
    for (const auto& door : room->door.doorList) {
      const std::string doorId = engine::nameOf(door->doorId),
                        at = "data." + name + ".door.doorList." + doorId;
      if (door->mapId != id) throw engine::DataError("expected " + name, at + ".mapId");
      if (!free(door->bornPos))
        throw engine::DataError("who arrives there stands in a wall", at + ".bornPos");
      const bool isShown = made->second.find("\"doorId\":\"" + doorId + '"') != std::string::npos;
      if (door->nextDoorIndex && !isShown)
        throw engine::DataError(
            "Prefabs/Map/" + name + ".template.json has no DoorCharacter with this doorId", at);
      if (isShown && !door->nextDoorIndex && !door->isSecondMapExit && door->doorId != QV::EDoorId::电梯)
        throw engine::DataError("the door leads nowhere: nextDoorIndex is missing", at);
    }
    std::set<QV::EResouceId> things;
    for (const auto& thing : room->resource.points)
      if (thing->resourceId != QV::EResouceId::None && !things.insert(thing->resourceId).second)
        throw engine::DataError("there is another " + engine::nameOf(thing->resourceId),
                                "data." + name + ".resource.points.resourceId");
    const std::string place = "data." + name + ".enemy.";
    const auto& points = room->enemy.movePoints;
    for (std::size_t i = 0; i < points.size(); ++i) {
      const std::string enemy = engine::nameOf(points[i].enemyId);
      if (points[i].enemyId != QV::EEnemyId::None && !enemies.contains(enemy))
        throw engine::DataError("there is no Enemies/" + enemy + ".enemy.json with a model",
                                place + "movePoints[" + std::to_string(i) + "].enemyId");
      if (!free(points[i].position))
        throw engine::DataError("it stands in a wall",
                                place + "movePoints[" + std::to_string(i) + "].position");
    }
    const double farthest = Farthest(walls, *room);
    if (room->enemy.battleRange > 0 && farthest > room->enemy.battleRange)
      throw engine::DataError("nobody fights who stands in its farthest corner: it takes " +
                                  std::to_string(static_cast<int>(std::ceil(farthest))),
                              place + "battleRange");
  }
}

}  // namespace pack
