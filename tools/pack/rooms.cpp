#include "pack/rooms.h"

#include "data/record.h"
#include "data/world/map_data.h"
#include "engine/assets/described_json.h"

namespace pack {

void CheckRooms(const std::string& maps, const std::set<std::string>& assets,
                const std::set<std::string>& enemies) {
  const auto data = data::ReadRecord<std::shared_ptr<QV::MapData>>(maps, "map.gdata");
  for (const auto& [id, room] : data->data) {
    const std::string name = engine::nameOf(id);
    if (!assets.contains("Prefabs/Map/" + name)) continue;  // nobody can enter it yet
    const auto& points = room->enemy.movePoints;
    for (std::size_t i = 0; i < points.size(); ++i) {
      const std::string enemy = engine::nameOf(points[i].enemyId);
      if (points[i].enemyId != QV::EEnemyId::None && !enemies.contains(enemy))
        throw engine::DataError("there is no Enemies/" + enemy + ".enemy.json with a model",
                                "data." + name + ".enemy.movePoints[" + std::to_string(i) + "].enemyId");
    }
  }
}

}  // namespace pack
