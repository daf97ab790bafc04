// Everything the game loads: kept in bundles, found by path, decoded by kind, shared while somebody holds it.
//
//   auto sprite = assets::Load<Sprite>("Texture/物品图标/7.png");
//
// Paths may use either slash, and any case as long as it is the stored one; they are normalised here and
// nowhere else.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/log.h"

namespace engine {

// "Animation\\角色//x/../y.png" becomes "Animation/角色/y.png".
std::string NormalPath(std::string_view path);

class TextAsset final : public Asset {  // texts and raw data
 public:
  std::string bytes;
};

// A file of named assets.
class Bundle {
 public:
  // Null, logged, when the file is missing or damaged.
  static std::shared_ptr<Bundle> Open(const std::string& file);
  ~Bundle();

  std::vector<std::string> Names() const;
  std::shared_ptr<Asset> Load(std::string_view name);  // null when there is none
  bool Has(std::string_view name) const;
  // Closes the file; assets that were loaded live on.
  void Close();

 private:
  struct File;
  explicit Bundle(std::unique_ptr<File> file);
  std::unique_ptr<File> file_;
};

namespace assets {

// How the bytes of one kind of file become an asset. The path tells where references inside start from.
using Decoder = std::function<std::shared_ptr<Asset>(const std::string& path, std::string_view bytes)>;
struct Decodes {  // static const assets::Decodes png(".png", DecodePicture);
  Decodes(std::string extension, Decoder decoder);
};

// From any open bundle; the same object again while somebody holds it. Null, logged once, when there is none.
std::shared_ptr<Asset> LoadAny(std::string_view path);
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
  const std::shared_ptr<Asset> any = LoadAny(path);
  auto asset = std::dynamic_pointer_cast<T>(any);
  if (any && !asset) LogOnce("The asset " + std::string(path) + " is of another kind than asked for.");
  return asset;
}
// Decodes on another thread where the kind allows it, and answers on the main thread in a later frame.
void LoadLater(std::string path, std::function<void(std::shared_ptr<Asset>)> done);

// The read-only folder of the game's data and the writable one of this player.
const std::string& DataFolder();
const std::string& SaveFolder();
void SetFolders(std::string data, std::string save);

}  // namespace assets

// Whole files. Writing goes to a new file that then takes the place of the old one.
bool ReadFile(const std::string& file, std::string& bytes);
bool WriteFile(const std::string& file, std::string_view bytes);

}  // namespace engine
