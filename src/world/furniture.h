// The furniture of the hero's room, over the tavern. Each of its six places holds one item, whose template has the item's
// name; MapMgr::furnitureDic says which.
#pragma once

#include <span>

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

struct FurnitureSlot {
  const char* key;        // in the save
  const char* name;       // of its object in the room
  std::uint32_t firstId;  // of its items, which are kIdsPerSlot
};
constexpr std::uint32_t kIdsPerSlot = 50;
std::span<const FurnitureSlot> FurnitureSlots();

// Puts the item there in the place of what stood there. False when it has no template: then nothing changes.
bool PlaceFurniture(Object& parent, const FurnitureSlot& slot, std::uint32_t itemId);

// In the room's template: puts everything in place when the room begins.
class LoadFurniture : public Component {
 public:
  Ref<Object> parentNode;
  RECORD(LoadFurniture, parentNode)

  void OnStart() override;
};

}  // namespace QV
