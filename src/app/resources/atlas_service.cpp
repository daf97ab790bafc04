/*
 * Loads atlases on first request and keeps them by name until ReadAnew.
 */
#include "app/resources/atlas_service.h"

#include "app/resources/resource_mgr.h"

namespace QV {

std::shared_ptr<Atlas> AtlasService::GetAtlas(const std::string& atlasName) {
  const auto* loaded = atlas.find(atlasName);
  return loaded ? *loaded : InitAtlas(atlasName);
}

std::shared_ptr<Atlas> AtlasService::InitAtlas(const std::string& name) {
  const auto loaded = ResourceMgr::Load<Atlas>("Atlas\\" + name);
  // A failed load is not stored, so the next GetAtlas tries again.
  if (loaded) atlas[name] = loaded;
  return loaded;
}

void AtlasService::ReadAnew() { atlas.clear(); }

}  // namespace QV
