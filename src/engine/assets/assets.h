// Everything the game loads: kept in bundles, found by path, decoded by kind, shared while somebody holds it.
//
//   auto sprite = assets::Load<Sprite>("Texture/物品图标/7.png");
//   auto button = assets::Load<Sprite>("Atlas/UI:button");  // a part of an asset
//   auto screen = assets::Load<Template>("Prefabs/UI/UIMain");
//
// Pictures, sounds and texts are addressed with their extension, what the engine itself defines (templates,
// scenes, atlases) without. Either slash and any case will do; paths are normalised here and nowhere else.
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

// A file of named assets: the digest of all that follows, a line of JSON that lists them, their bytes in order.
class Bundle {
 public:
  struct Entry {
    std::string path;
    std::string kind;                // extension that chooses the decoder
    std::vector<std::string> needs;  // paths of the assets that it loads while it is decoded
    std::string bytes;
  };
  static std::string Encode(const std::vector<Entry>& entries);

  // Null, logged, when the file is missing or damaged.
  static std::shared_ptr<Bundle> Open(const std::string& file);
  static std::shared_ptr<Bundle> OpenNewest(const std::string& name);  // see assets::ReadNewest
  ~Bundle();

  std::vector<std::string> Names() const;
  bool Has(std::string_view path) const;
  std::shared_ptr<Asset> Load(std::string_view path);  // null when there is none
  const std::vector<std::string>& Needs(std::string_view path) const;
  // Closes the file; assets that were loaded live on.
  void Close();

 private:
  struct File;
  explicit Bundle(std::unique_ptr<File> file);
  static std::shared_ptr<Bundle> Read(const std::string& file);  // throws
  std::unique_ptr<File> file_;
};

namespace assets {

// How the bytes of one kind of file become an asset. The path is for messages.
using Decoder = std::function<std::shared_ptr<Asset>(const std::string& path, const Bytes& bytes)>;
enum class Thread { Any, Main };  // where it may run
struct Decodes {                  // static const assets::Decodes png(".png", DecodePicture);
  Decodes(std::string extension, Decoder decoder, Thread thread = Thread::Any);
};

// From its own bundle; the same object again while somebody holds it. Null, logged once, when there is none.
std::shared_ptr<Asset> LoadAny(std::string_view path);
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
  const std::shared_ptr<Asset> any = LoadAny(path);
  auto asset = AssetAs<T>(any);
  if (any && !asset) LogOnce("The asset " + std::string(path) + " is of another kind than asked for.");
  return asset;
}
// Decodes on another thread where the kind allows it, and answers on the main thread in a later frame. What the
// main thread has to decode itself comes one a frame, so that nobody notices.
void LoadLater(std::string path, std::function<void(std::shared_ptr<Asset>)> done);
// The same for all of them that exist, and for everything that they need. They stay loaded as long as the answer
// is held.
std::shared_ptr<void> LoadAhead(const std::vector<std::string>& paths);
// Waits until everything asked for has been decoded but for what the main thread has to do: where runs must repeat
// themselves.
void FinishLoading();

std::vector<std::shared_ptr<Asset>> Loaded();  // everything that somebody holds, by path
// Gives back the last bytes of assets that nobody holds any more; most went with their last holder.
void ReleaseUnused();
// Other files have taken the place of those that were read so far: whatever is asked for now is read anew. Who
// holds old assets keeps them.
void ReadAnew();

// The asset and everything that it loads, directly or not; what is needed comes before what needs it.
std::vector<std::string> WithNeeds(std::string_view path);
// What an asset asks for while it is decoded, for those who make bundles.
std::vector<std::string> FindNeeds(const Bundle::Entry& entry);

// The file that holds an asset: the digest of its short name, and ".ab". It stands in the folder "AssetBundles".
inline constexpr std::string_view kRoot = "Assets/Main/AB/";  // what full paths begin with
std::string BundleName(std::string_view fullPath);
std::string ShortName(std::string_view fullPath);  // in lower case, with backslashes
std::string Digest(std::string_view bytes);        // SHA-1, in lower-case hexadecimal digits

// The read-only folder of the game's data, "data" beside the program at first, and the writable one of this
// player.
const std::string& DataFolder();
const std::string& SaveFolder();
void SetFolders(std::string data, std::string save);  // updates do not count until UseUpdates says so
// Keeps other runs of the program out of the player's folder until this one ends. False when one is in it.
bool LockSaveFolder();

// --- What was shipped, and what an update brought
// An update puts its files into the player's folder, under their names in the game's: "Data/npc.gdata".
void UseUpdates(bool on);
bool UsesUpdates();
std::string Newest(const std::string& name);  // the update's file, or else the path of the shipped one
// Reads that file. `read` gets its path and throws when it cannot use it: a damaged one of an update is set aside
// then, logged, and the shipped one read in its place.
void ReadNewest(const std::string& name, const std::function<void(const std::string& file)>& read);

}  // namespace assets

std::string HexDigits(std::span<const unsigned char> bytes);  // two lower-case ones a byte

// Whole files. Writing makes the folders that are missing, and a new file that takes the place of the old one
// once it is complete on the disk: whatever happens meanwhile, one of the two is there. A link stays one.
bool ReadFile(const std::string& file, std::string& bytes);
// The file as it is now, whatever takes its place later. Throws UnreadableFile.
Bytes OpenFile(const std::string& file);
bool WriteFile(const std::string& file, std::string_view bytes);
// Nothing when there is no such file. Throws UnreadableFile when there is one and it cannot be read, even after
// a moment: its content may well be sound.
struct UnreadableFile : std::runtime_error {
  using std::runtime_error::runtime_error;
};
std::optional<std::string> ReadIfThere(const std::string& file);

// The same for what is too large for the memory. Whatever goes wrong is thrown as std::system_error.
class FileWriter {
 public:
  explicit FileWriter(const std::string& file);
  ~FileWriter();  // without Finish, nothing has changed
  FileWriter(const FileWriter&) = delete;
  void Write(std::string_view bytes);
  void Finish();

 private:
  std::string file_, fresh_;
  int out_;
};
bool IsDiskFull(const std::error_code& error);

// Renames a file that cannot be used, so that a new one does not overwrite it. The new name.
std::string SetAside(const std::string& file);

}  // namespace engine
