// Points from a room's exit to a mission: a mark shows there while somebody who has something to say about a mission is in
// one of the rooms behind it. A main mission comes first.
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

  void Init();  // when the room begins, and after missions changed

 private:
  bool LoadMissionIcon(const OrderedSet<std::uint32_t>& lines, EMissionType type);
  void CreateMissionIcon(EMissionType type, const std::string& name);
};

}  // namespace QV

namespace QVFw {

// Where the person who says that line of a mission is at this time of day; null when nobody does, or he is nowhere.
std::shared_ptr<QV::NpcPosition> PlaceOfMission(std::uint32_t dialogId);

}  // namespace QVFw
