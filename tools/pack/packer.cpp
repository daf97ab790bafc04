#include "pack/packer.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "pack/bundle_list.h"
#include "pack/font.h"
#include "pack/picture.h"
#include "pack/records.h"
#include "pack/sound.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

using engine::Bundle;
using engine::DataError;
using engine::Json;

std::string Read(const std::string& file) {
  std::string bytes;
  if (!engine::ReadFile(file, bytes)) throw DataError("the file " + file + " cannot be read");
  return bytes;
}

constexpr const char* kStyleSheet = "colors.css";

// A file of the content, its name without what tells its kind, and what all of them share.
struct Source {
  std::string name;
  std::string bytes;
  const std::string& styleSheet;      // the colours of all drawings
  const std::set<char32_t>& letters;  // that fonts need

  Json Parsed() const { return Json::parse(bytes, nullptr, true, true); }
};

struct Conversion {
  const char* ending;  // of the source
  const char* added;   // to the name of the asset
  const char* kind;    // empty: the extension of the asset
  std::string (*convert)(const Source&);
};

std::string WithoutComments(const Source& s) { return s.Parsed().dump(); }
std::string MakeRecord(const Source& s) {
  return MakeRecordFile(fs::path(s.name).stem().string(), s.Parsed());
}
std::string Linked(const Source& s) { return Read(s.bytes.substr(0, s.bytes.find('\n'))); }

const Conversion kConversions[] = {
    {".atlas.svg", "", ".atlas", [](const Source& s) { return DrawAtlas(s.bytes, s.styleSheet); }},
    {".svg", ".png", ".picture", [](const Source& s) { return DrawPicture(s.bytes, s.styleSheet); }},
    {".template.json", "", ".template", WithoutComments},
    {".scene.json", "", ".scene", WithoutComments},
    {".rig.json", "", ".rig", WithoutComments},
    {".sound.json", ".wav", "", [](const Source& s) { return MakeSound(s.Parsed()); }},
    {".ttf.link", ".ttf", "", [](const Source& s) { return MakeFont(Linked(s), s.letters); }},
    {".link", "", "", Linked},
    {".json", "", "", MakeRecord},
    {"", "", "", [](const Source& s) { return s.bytes; }},
};

Bundle::Entry Convert(const std::string& path, std::string bytes, const std::string& styleSheet,
                      const std::set<char32_t>& letters) {
  for (const Conversion& c : kConversions) {
    if (!path.ends_with(c.ending)) continue;
    const std::string name = path.substr(0, path.size() - std::strlen(c.ending));
    if (c.convert == MakeRecord && !fs::path(name).has_extension()) continue;  // plain JSON
    Bundle::Entry entry{name + c.added, c.kind, {}, c.convert({name, std::move(bytes), styleSheet, letters})};
    if (entry.kind.empty()) entry.kind = fs::path(entry.path).extension().string();
    return entry;
  }
  return {};
}

class Packer {
 public:
  Packer(std::string content, std::string data) : content_(std::move(content)), data_(std::move(data)) {
    engine::assets::SetFolders(data_, data_);
    engine::ReadFile(content_ + "/" + kStyleSheet, styleSheet_);
  }

  bool Run() {
    engine::Token heard = engine::LogWritten().Add([this](const engine::LogEntry& entry) {
      faults_ += entry.type == engine::LogType::Error || entry.type == engine::LogType::Exception;
    });
    std::set<std::string> files;  // in an order that does not depend on the disk
    for (const auto& file : fs::recursive_directory_iterator(content_))
      if (file.is_regular_file()) files.insert(fs::relative(file.path(), content_).string());
    files.erase(kStyleSheet);
    for (const std::string& file : files) AddLetters(letters_, Read(content_ + "/" + file));
    for (const std::string& file : files) Add(file);
    for (Bundle::Entry& entry : entries_) Write(entry);  // all, so that they find one another
    for (Bundle::Entry& entry : entries_) {
      entry.needs = engine::assets::FindNeeds(entry);
      if (!entry.needs.empty()) Write(entry);
    }
    if (faults_ == 0) WriteList();
    RemoveOthers();
    heard.Remove();
    std::printf("%zu assets packed, %d faults\n", entries_.size(), faults_);
    return faults_ == 0;
  }

 private:
  void Add(const std::string& file) {
    try {
      Bundle::Entry made = Convert(file, Read(content_ + "/" + file), styleSheet_, letters_);
      if (file.starts_with("Data/"))
        Write(made.path, made.bytes);
      else
        entries_.push_back(std::move(made));
    } catch (const std::exception& error) {
      engine::LogError(content_ + "/" + file + ": " + error.what());
    }
  }

  static std::string BundleName(const Bundle::Entry& entry) {
    return engine::assets::BundleName(std::string(engine::assets::kRoot) + entry.path);
  }
  void Write(const Bundle::Entry& entry) {
    Write("AssetBundles/" + BundleName(entry), Bundle::Encode({entry}));
  }
  void Write(const std::string& name, const std::string& bytes) {
    std::string old;
    written_.insert(name);
    if (engine::ReadFile(data_ + "/" + name, old) && old == bytes) return;
    if (!engine::WriteFile(data_ + "/" + name, bytes))
      engine::LogError("The file " + name + " cannot be written.");
  }

  void WriteList() {
    std::vector<ListedBundle> list;
    for (const Bundle::Entry& e : entries_)
      list.push_back({e.path, BundleName(e), engine::assets::Digest(e.bytes), e.needs});
    Write("AssetBundles/dep.all", BinaryList(list));
    Write("AssetBundles/dep.txt", TextList(list));
  }

  // What earlier packing left of sources that are gone.
  void RemoveOthers() {
    std::vector<fs::path> others;
    for (const char* folder : {"AssetBundles", "Data"})
      if (fs::exists(data_ + "/" + folder))
        for (const auto& file : fs::recursive_directory_iterator(data_ + "/" + folder))
          if (file.is_regular_file() && !written_.contains(fs::relative(file.path(), data_).string()))
            others.push_back(file.path());
    for (const fs::path& file : others) fs::remove(file);
  }

  std::string content_, data_, styleSheet_;
  std::vector<Bundle::Entry> entries_;
  std::set<std::string> written_;
  std::set<char32_t> letters_ = CommonLetters();
  int faults_ = 0;
};

}  // namespace

bool Pack(const std::string& content, const std::string& data) { return Packer(content, data).Run(); }

}  // namespace pack
