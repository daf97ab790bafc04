// Keeps the atlases of the screens, by name.
#pragma once

#include <memory>
#include <string>

#include "app/resources/bundle_info.h"
#include "engine/graphics/texture.h"
#include "framework/singleton.h"

namespace QV {

class AtlasService : public SingletonComponent<AtlasService> {
 public:
  // LoadSync takes these bundles from here instead of from their files. Filled by scripts.
  Dictionary<std::string, std::shared_ptr<AssetBundleInfo>> AssetBundleInfoDict;
  RECORD(AtlasService, AssetBundleInfoDict)

  std::shared_ptr<Atlas> GetAtlas(const std::string& atlasName);  // null when there is none
  std::shared_ptr<Atlas> InitAtlas(const std::string& name);      // loads it again
  void ReadAnew();                                                // reloads each atlas when it is next needed

 private:
  Dictionary<std::string, std::shared_ptr<Atlas>> atlas;
};
extern template class SingletonComponent<AtlasService>;

}  // namespace QV
