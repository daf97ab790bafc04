// The list of all asset bundles, "dep.all": which file holds an asset, and which other files it needs.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/enum.h"
#include "engine/types/type.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(AssetBundleExportType, Asset = 1, Root, RootAsset, Standalone)

struct AssetBundleData : Record {
  std::string shortName;  // the asset's path in lower case, with backslashes
  std::string fullName;   // the file's name
  std::string hash;       // of the content
  std::string debugName;
  AssetBundleExportType compositeType{};  // the file of a Root is closed once its asset is loaded
  std::vector<std::string> dependencies;  // full names, in the order of loading
  bool isAnalyzed = false;
  std::vector<std::shared_ptr<AssetBundleData>> dependList;  // null for unlisted ones
  RECORD(AssetBundleData, shortName, fullName, hash, debugName, compositeType, dependencies, isAnalyzed)
};

// Reads the list in its readable form, as lines of text.
class AssetBundleDataReader {
 public:
  virtual ~AssetBundleDataReader() = default;

  // Throws where the list is damaged, but keeps the bundles read before.
  virtual void Read(std::string_view fs);

  // These return null when there is no such bundle. Of duplicates, the last one counts for a full name, and the first
  // one for a short name.
  std::shared_ptr<AssetBundleData> GetAssetBundleInfo(const std::string& fullName) const;
  std::shared_ptr<AssetBundleData> GetAssetBundleInfoByShortName(const std::string& shortName) const;
  std::string GetFullName(const std::string& shortName) const;  // empty when there is none

  // Fills every dependList, and removes circular dependencies, which could never be loaded.
  void Analyze();

 protected:
  void Add(std::shared_ptr<AssetBundleData> abd);

 private:
  void Analyze(AssetBundleData& abd);

  Dictionary<std::string, std::shared_ptr<AssetBundleData>> infoMap;
  Dictionary<std::string, std::string> shortName2FullName;
  std::vector<const AssetBundleData*> analyzing_;  // each needs the next one
};

// Reads the list in its binary form, as shipped with the game.
class AssetBundleDataBinaryReader : public AssetBundleDataReader {
 public:
  void Read(std::string_view fs) override;
};

}  // namespace QV
