// Temporary data and save folders for one test, with the assets that it puts there.
#pragma once

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "pack/bundle_list.h"

struct GameFolders {
  const std::string folder = testing::TempDir() + "game";
  std::vector<pack::ListedBundle> list;

  GameFolders() { engine::assets::SetFolders(folder + "/data", folder + "/save"); }
  ~GameFolders() {
    engine::ResetWorld();
    std::filesystem::remove_all(folder);
  }

  static std::string Full(const std::string& path) { return std::string(engine::assets::kRoot) + path; }

  void Put(const std::string& path, const std::string& kind, const std::string& bytes,
           std::vector<std::string> needs = {}) {
    const std::string file = engine::assets::BundleName(Full(path));
    engine::WriteFile(folder + "/data/AssetBundles/" + file,
                      engine::Bundle::Encode({{path, kind, needs, bytes}}));
    list.push_back({path, file, "", needs});
  }
  // Writes the list of all bundles put so far into the folder `place`: "data" or "save".
  void PutList(const std::string& place) {
    engine::WriteFile(folder + "/" + place + "/AssetBundles/dep.all", pack::BinaryList(list));
  }
};
