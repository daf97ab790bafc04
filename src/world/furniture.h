// The furniture of the hero's room above the tavern. Each of its six slots holds one item; MapMgr::furnitureDic tells
// which. The item's template has the item's name.
#pragma once

#include <span>

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

struct FurnitureSlot {
  const char* key;        // key in the save
  const char* name;       // name of the slot's object in the room
  std::uint32_t firstId;  // the first of kIdsPerSlot item ids
};
constexpr std::uint32_t kIdsPerSlot = 50;
std::span<const FurnitureSlot> FurnitureSlots();

// Replaces the furniture of a slot. Returns false, and changes nothing, when the item has no template.
bool PlaceFurniture(Object& parent, const FurnitureSlot& slot, std::uint32_t itemId);

// A component of the room's template: places all furniture when the room starts.
class LoadFurniture : public Component {
 public:
  Ref<Object> parentNode;
  RECORD(LoadFurniture, parentNode)

  void OnStart() override;
};

}  // namespace QV
