#include "world/furniture.h"

#include "app/resources/resource_mgr.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "data/tables/table_service.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "fx/sorting.h"
#include "story/host/game_facade.h"
#include "world/map_mgr.h"

namespace QV {

std::span<const FurnitureSlot> FurnitureSlots() {
  static constexpr FurnitureSlot kSlots[] = {{"Wall", "墙面", 500},      {"Floor", "地面", 550},
                                             {"Bed", "床铺", 600},       {"Chair", "桌椅", 650},
                                             {"Picture1", "挂画1", 700}, {"Picture2", "挂画2", 750}};
  return kSlots;
}

bool PlaceFurniture(Object& parent, const FurnitureSlot& slot, std::uint32_t itemId) {
  const ItemTable* row = TableService::GetItemTable(itemId);
  const auto pattern =
      row ? ResourceMgr::Load<Template>("Prefabs\\Map\\texture\\酒馆二楼\\可替换组件\\" + row->name)
          : nullptr;
  if (!pattern) {
    LogOnce("There is no furniture " + std::to_string(itemId));
    return false;
  }
  if (Object* old = parent.Child(slot.name)) Destroy(old);
  Object* made = pattern->Make();
  made->name = slot.name;
  const Vec3 at = made->position();
  made->SetPosition({at.x, at.y, parent.position().z});
  made->SetParent(&parent);
  RaiseOrder(*made, MapPlane::Order(0));
  return true;
}

void LoadFurniture::OnStart() {
  if (!parentNode) return;
  for (const FurnitureSlot& slot : FurnitureSlots()) {
    const std::uint32_t id = data::Lookup(GameFacade::GetMapMgr()->furnitureDic, std::string(slot.key));
    if (!id || !PlaceFurniture(*parentNode, slot, id)) PlaceFurniture(*parentNode, slot, slot.firstId);
  }
}

}  // namespace QV
