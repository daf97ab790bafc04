// Loads the game's assets: they are stored in bundles, found by path, decoded by kind, and shared while they
// are in use.
//
//   auto sprite = assets::Load<Sprite>("Texture/物品图标/7.png");
//   auto button = assets::Load<Sprite>("Atlas/UI:button");  // a part of an asset
//   auto screen = assets::Load<Template>("Prefabs/UI/UIMain");
//
// Paths of pictures, sounds and texts include the extension; those of the engine's own kinds (templates,
// scenes, atlases) do not. Both kinds of slashes and any case are accepted. Only this module normalises
// paths.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

#include "engine/core/log.h"
#include "engine/types/asset.h"
#include "engine/types/bytes.h"

namespace engine {

// "Animation\\角色//x/../y.png" becomes "Animation/角色/y.png".
std::string NormalPath(std::string_view path);

class TextAsset final : public Asset {  // texts and raw data
 public:
  std::string bytes;
};

// A file with named assets: a line with the digest of the rest, a line of JSON that lists the assets, then
// their bytes in the same order.
class Bundle {
 public:
  struct Entry {
    std::string path;
    std::string kind;                // extension that chooses the decoder
    std::vector<std::string> needs;  // paths of the assets that it loads while it is decoded
    std::string bytes;
  };
  static std::string Encode(const std::vector<Entry>& entries);

  // Returns null and logs an error when the file is missing or damaged.
  static std::shared_ptr<Bundle> Open(const std::string& file);
  // See assets::ReadNewest. The file `unusable` counts as damaged.
  static std::shared_ptr<Bundle> OpenNewest(const std::string& name, const std::string& unusable = {});
  ~Bundle();

  std::vector<std::string> Names() const;
  bool Has(std::string_view path) const;
  // Returns null when there is none. An update that cannot be decoded is set aside, and the shipped asset is
  // loaded instead.
  std::shared_ptr<Asset> Load(std::string_view path);
  const std::vector<std::string>& Needs(std::string_view path) const;
  // Closes the file; loaded assets stay valid.
  void Close();

 private:
  struct File;
  explicit Bundle(std::unique_ptr<File> file);
  static std::shared_ptr<Bundle> Read(const std::string& file);  // throws
  std::unique_ptr<File> file_;
};

namespace assets {

// Makes an asset from the bytes of a file. The path is only for messages.
using Decoder = std::function<std::shared_ptr<Asset>(const std::string& path, const Bytes& bytes)>;
enum class Thread { Any, Main };  // where a decoder may run
struct Decodes {                  // static const assets::Decodes png(".png", DecodePicture);
  Decodes(std::string extension, Decoder decoder, Thread thread = Thread::Any);
};

// Loads an asset from its own bundle, or returns the same object again while it is in use. Returns null when
// there is none, which is logged once.
std::shared_ptr<Asset> LoadAny(std::string_view path);
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
  const std::shared_ptr<Asset> any = LoadAny(path);
  auto asset = AssetAs<T>(any);
  if (any && !asset) LogOnce("The asset " + std::string(path) + " is of another kind than asked for.");
  return asset;
}
// Loads an asset on another thread, if its kind allows that, and calls `done` on the main thread in a later
// frame. Of assets that only the main thread can decode, one is loaded per frame, so that the game does not
// stutter.
void LoadLater(std::string path, std::function<void(std::shared_ptr<Asset>)> done);
// Loads those of the assets that exist, and everything they need, in the background. They stay loaded as long
// as the returned pointer is held.
std::shared_ptr<void> LoadAhead(const std::vector<std::string>& paths);
// Waits until the loading thread has decoded everything that was requested: for runs that must be repeatable.
void FinishLoading();

std::vector<std::shared_ptr<Asset>> Loaded();  // all assets in use, sorted by path
// Frees the last bytes of assets that are no longer in use; most bytes were freed together with their last
// owner.
void ReleaseUnused();
// Call it after asset files were replaced: from now on, assets are read from the new files. Old assets stay
// valid for those that hold them.
void ReadAnew();

// The asset and everything that it loads, directly or indirectly. Each path comes after those that it needs.
std::vector<std::string> WithNeeds(std::string_view path);
// The assets that an asset loads while it is decoded: for tools that make bundles.
std::vector<std::string> FindNeeds(const Bundle::Entry& entry);

// The name of the file with an asset, in the folder "AssetBundles": the digest of the asset's short name, and
// ".ab".
inline constexpr std::string_view kRoot = "Assets/Main/AB/";  // what full paths begin with
std::string BundleName(std::string_view fullPath);
std::string ShortName(std::string_view fullPath);  // in lower case, with backslashes
std::string Digest(std::string_view bytes);        // SHA-1, in lower-case hexadecimal digits

// The read-only folder of the game's data, at first "data" beside the program, and the player's writable
// folder.
const std::string& DataFolder();
const std::string& SaveFolder();
void SetFolders(std::string data, std::string save);  // turns updates off; UseUpdates turns them on
// Locks the player's folder until the program ends. False when another running game has locked it.
bool LockSaveFolder();

// --- Shipped and updated files
// An update stores its files in the player's folder, under their names in the data folder: "Data/npc.gdata".
void UseUpdates(bool on);
bool UsesUpdates();
std::string Newest(const std::string& name);  // the path of the updated file, or else of the shipped one
// Calls `read` with the path from Newest. When `read` throws for an updated file, the error is logged, a
// damaged file is renamed, and `read` is called with the shipped one.
void ReadNewest(const std::string& name, const std::function<void(const std::string& file)>& read);

}  // namespace assets

std::string HexDigits(std::span<const unsigned char> bytes);  // two lower-case digits for each byte

// Read and write whole files. Writing creates missing folders, and replaces the old file only when the new
// one is complete on the disk: whatever happens, one of the two exists. A link stays a link.
bool ReadFile(const std::string& file, std::string& bytes);
// Opens a file. The bytes stay the same when another file takes its place later. Throws UnreadableFile.
Bytes OpenFile(const std::string& file);
bool WriteFile(const std::string& file, std::string_view bytes);
// Thrown for a file that exists but cannot be read at the moment; its content may be undamaged.
struct UnreadableFile : std::runtime_error {
  using std::runtime_error::runtime_error;
};
// Reads a file, a huge one as empty; returns nothing when it does not exist. Retries for a moment, then throws
// UnreadableFile.
std::optional<std::string> ReadIfThere(const std::string& file);

// Like WriteFile, but for content too large for the memory. Every error is thrown as a std::system_error.
class FileWriter {
 public:
  explicit FileWriter(const std::string& file);
  ~FileWriter();  // without Finish, the old file stays
  FileWriter(const FileWriter&) = delete;
  void Write(std::string_view bytes);
  void Finish();

 private:
  std::string file_, fresh_;
  int out_;
};
bool IsDiskFull(const std::error_code& error);

// Renames a file that cannot be used, so that a new one does not overwrite it. Returns the new name.
std::string SetAside(const std::string& file);

}  // namespace engine
