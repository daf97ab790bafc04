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
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/physics/physics.h"
#include "story/missions/event_obstacle.h"
#include "world/door_character.h"
#include "world/map_mgr.h"
#include "world/path_engine.h"

namespace pack {

namespace {

constexpr float kGrid = 4;                  // grid points per unit
constexpr float kMaxDistance = 40 * kGrid;  // grid points; no room reaches so far
constexpr float kBodyWidth = 0.4f;          // the hero's, in units
constexpr float kPoint = 0.01f;             // the width that a place needs at least

void Warn(const std::string& in, const std::string& problem) {
  engine::LogWarning("content/Data/Map/map.gdata.json: " + in + ": " + problem);
}

// A copy of a room that has only colliders and the tile grid: other components need the running game. Colliders that come
// and go with the story are switched off.
class BareRoom {
 public:
  explicit BareRoom(const engine::Template& room) : root_(room.Make(nullptr, false)) {
    maps_.nowMapTrans = root_;
    maps_.GetMapRangeX();  // both ranges are remembered, so the boundary objects may lose their components
    maps_.GetMapRangeY();
    for (const auto* obstacle : root_->InChildren<QV::EventObstacle>(true))
      obstacle->object().SetActive(false);
    for (engine::Component* component : root_->InChildren<engine::Component>(true))
      if (!component->As<engine::Collider>() && !component->As<QV::TileGrid>()) engine::Destroy(component);
    root_->SetActive(true);
    maps_.pathEngine = root_->Add<QV::PathEngine>();
  }
  ~BareRoom() { engine::World::Get().DestroyNow(root_); }
  BareRoom(const BareRoom&) = delete;

  QV::MapMgr::Cells BlockedCells() { return maps_.FindCells(false); }

  // Warns of somebody or something that no player could see or reach. `in` is its place in map.gdata.
  void CheckInside(const QV::SVector2& at, const std::string& in) const {
    if (!maps_.IsInRange({at.x, at.y, 0})) Warn(in, "the place is outside the room");
  }

  // True when no wall touches a square of that width.
  bool IsFree(engine::Vec2 at, float width) const {
    static const engine::Sought kWalls{
        .test = [](const engine::Collider& one) { return one.object().tag == "Map" && !one.trigger(); }};
    engine::CastBox(hits_, at, {width, width}, 0, {}, kWalls);
    return hits_.empty();
  }

 private:
  engine::Object* root_;
  mutable QV::MapMgr maps_;
  mutable std::vector<engine::Hit> hits_;
};

// Walks from the doors to every place within the walls, and returns the greatest distance to the centre of the battle
// area, in units. Returns 0 if the walls do not enclose the room.
double Farthest(const BareRoom& bare, const QV::MapConfig& room) {
  const float x = room.enemy.battleCenter.x, y = room.enemy.battleCenter.y;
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
      if (seen.insert(next).second &&
          bare.IsFree({x + next.first / kGrid, y + next.second / kGrid}, kBodyWidth))
        open.push_back(next);
  }
  return farthest;
}

// `in` is where the room stands in map.gdata, as error messages name it; `path` is its template.
void CheckDoors(const QV::MapConfig& room, const std::string& in, const std::string& path,
                const engine::Template& made, const BareRoom& bare) {
  const auto shown = made.prototype()->InChildren<QV::DoorCharacter>(true);
  for (const auto& door : room.door.doorList) {
    const std::string at = in + ".door.doorList." + engine::nameOf(door->doorId);
    if (door->mapId != room.mapId)
      throw engine::DataError("expected " + engine::nameOf(room.mapId), at + ".mapId");
    if (!bare.IsFree({door->bornPos.x, door->bornPos.y}, kPoint))
      throw engine::DataError("the place is in a wall", at + ".bornPos");
    const bool isShown =
        std::ranges::any_of(shown, [&](const auto* one) { return one->doorId == door->doorId; });
    if (door->nextDoorIndex && !isShown)
      throw engine::DataError(path + ".template.json has no DoorCharacter with this doorId", at);
    if (isShown && !door->nextDoorIndex && !door->isSecondMapExit && door->doorId != QV::EDoorId::电梯)
      throw engine::DataError("the door leads nowhere: nextDoorIndex is missing", at);
  }
}

void CheckThings(const QV::MapConfig& room, const std::string& in, const BareRoom& bare) {
  std::set<QV::EResouceId> things;
  for (const auto& thing : room.resource.points) {
    if (thing->resourceId != QV::EResouceId::None && !things.insert(thing->resourceId).second)
      throw engine::DataError("there is another " + engine::nameOf(thing->resourceId),
                              in + ".resource.points.resourceId");
    bare.CheckInside(thing->position, in + ".resource.points." + engine::nameOf(thing->resourceId));
  }
}

void CheckFight(const QV::MapConfig& room, const std::string& in, const BareRoom& bare,
                const std::set<std::string>& enemies) {
  const auto& points = room.enemy.movePoints;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const std::string enemy = engine::nameOf(points[i].enemyId),
                      at = in + ".enemy.movePoints[" + std::to_string(i) + "]";
    if (points[i].enemyId != QV::EEnemyId::None && !enemies.contains(enemy))
      throw engine::DataError("there is no Enemies/" + enemy + ".enemy.json with a model", at + ".enemyId");
    if (!bare.IsFree({points[i].position.x, points[i].position.y}, kPoint))
      throw engine::DataError("the place is in a wall", at + ".position");
    bare.CheckInside(points[i].position, at + ".position");
  }
  if (!points.empty() && room.enemy.battleRange <= 0)
    Warn(in + ".enemy", "without a battleRange, enemies ignore players");
  const double farthest = Farthest(bare, room);
  if (room.enemy.battleRange > 0 && farthest > room.enemy.battleRange)
    throw engine::DataError("enemies would ignore players in the farthest corner: it must be at least " +
                                std::to_string(static_cast<int>(std::ceil(farthest))),
                            in + ".enemy.battleRange");
}

}  // namespace

std::string FindCells(const engine::Template& room) {
  const auto cells = std::make_shared<QV::MapCell>();
  cells->data = BareRoom(room).BlockedCells();
  return data::WriteRecord(std::static_pointer_cast<engine::Record>(cells));
}

void CheckRooms(const std::string& maps, const std::set<std::string>& assets,
                const std::set<std::string>& enemies) {
  const auto data = data::ReadRecord<std::shared_ptr<QV::MapData>>(maps, "map.gdata");
  for (const auto& [id, room] : data->data) {
    const std::string name = engine::nameOf(id), path = "Prefabs/Map/" + name, in = "data." + name;
    if (!assets.contains(path)) throw engine::DataError("there is no " + path + ".template.json", in);
    if (room->mapId != id) throw engine::DataError("expected " + name, in + ".mapId");
    const auto island = data->GetGlobalConfig(room->globalMap);
    if (island && !island->GetRoomResource(id))
      throw engine::DataError(
          "global." + engine::nameOf(room->globalMap) +
              ".resource.地图房间 has no row for it: the map would not show the hero there",
          in);
    const auto made = engine::assets::Load<engine::Template>(path);
    const BareRoom bare(*made);
    CheckDoors(*room, in, path, *made, bare);
    CheckThings(*room, in, bare);
    CheckFight(*room, in, bare, enemies);
  }
}

}  // namespace pack
