// Functions of the game's data that need the asset bundles.
#include "app/resources/resource_mgr.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"

namespace QV {

// The load is synchronous, so the handler runs within this call, and gets null when the file is
// missing.
void LoadConfig::load() {
  _loadProgress = 0.5f;
  DataCallBackHandler(ResourceMgr::Load<TextAsset>("Config\\ConfigData\\" + configType->name + ".bytes"));
}

std::shared_ptr<Texture> QVConfig::GetItemTexture(std::uint32_t itemId, const ItemTable* itemTable) {
  if (itemId != 0 && !itemTable) itemTable = ConfigDataManager::GetDataById<ItemTable>(itemId);
  // A table that is passed in wins over the id. Without one the id itself names the picture, so 0
  // gives "0.png".
  const std::string name = itemTable ? itemTable->iconName : std::to_string(itemId);
  return TextureService::Instance()->LoadTexture("物品图标\\" + name + ".png");
}

}  // namespace QV
