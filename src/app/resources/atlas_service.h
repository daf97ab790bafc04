// The atlases that screens are drawn from, kept by name.
#pragma once

#include <memory>
#include <string>

#include "app/resources/bundle_info.h"
#include "engine/graphics/texture.h"
#include "framework/singleton.h"

namespace QV {

class AtlasService : public SingletonComponent<AtlasService> {
 public:
  // Bundles that loading at once takes from here instead of from their files. For scripts to fill.
  Dictionary<std::string, std::shared_ptr<AssetBundleInfo>> AssetBundleInfoDict;
  RECORD(AtlasService, AssetBundleInfoDict)

  std::shared_ptr<Atlas> GetAtlas(const std::string& atlasName);  // null when there is none
  std::shared_ptr<Atlas> InitAtlas(const std::string& name);      // loads it again
  void ReadAnew();                                                // all, when they are asked for

 private:
  Dictionary<std::string, std::shared_ptr<Atlas>> atlas;
};

}  // namespace QV
