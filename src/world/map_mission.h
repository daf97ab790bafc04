// Marks an exit of a room while a character who has lines for a mission is in one of the rooms behind it. Main
// missions come first.
//
//   {"name": "to the tavern", "position": [-3, 2], "MapMission": {"mapIds": ["酒馆"]}}
#pragma once

#include <memory>
#include <vector>

#include "data/enums/names.h"
#include "framework/names.h"

namespace QV {

struct NpcPosition;

class MapMission : public Component {
 public:
  std::vector<EGameMap> mapIds;
  RECORD(MapMission, mapIds)

  void Init();  // call when the room starts and when missions change

 private:
  bool LoadMissionIcon(const OrderedSet<std::uint32_t>& lines, EMissionType type);
  void CreateMissionIcon(EMissionType type, const std::string& name);
};

// Returns the place, at this time of day, of the character who says a mission's line; null without a character or
// place.
std::shared_ptr<NpcPosition> PlaceOfMission(std::uint32_t dialogId);

}  // namespace QV
