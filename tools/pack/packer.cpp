#include "pack/packer.h"

#include <atomic>
#include <cerrno>
#include <deque>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <thread>

#include "data/enums/rooms.h"
#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/assets/template.h"
#include "framework/helper/text.h"
#include "pack/bundle_list.h"
#include "pack/code.h"
#include "pack/enemies.h"
#include "pack/font.h"
#include "pack/models.h"
#include "pack/names.h"
#include "pack/picture.h"
#include "pack/records.h"
#include "pack/rigs.h"
#include "pack/rooms.h"
#include "pack/sound.h"
#include "pack/story.h"

namespace fs = std::filesystem;

namespace pack {

extern const char kSources[];  // the digest of this tool's own sources: the build writes it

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
constexpr const char* kFigures = "Texture/教程/figures.svg";  // other drawings show them: "figures.svg#vad"
constexpr const char* kDigests = ".made";  // added to the name of the data folder: the file lies beside it
constexpr std::string_view kEnemyFile = ".enemy.json";
constexpr const char* kTexts = "texts.json";  // all texts, with their translations

// Editors keep other files beside an open one: ".texts.json.swp", "texts.json~", "#texts.json#".
bool IsOfEditor(const std::string& name) {
  return name.starts_with('.') || name.starts_with('#') || name.ends_with('~');
}

// A file of the content, and what its conversion needs besides.
struct Source {
  std::string name;  // its path without the ending
  std::string bytes;
  const std::string& styleSheet;      // the colours of all drawings
  const std::set<char32_t>& letters;  // for fonts
  const std::string& content;         // the folder
  bool forPhones;
  std::string linked = {};  // the bytes of the file that a link names

  // Refuses a name that stands twice in the same {...}, of which only the last would count.
  Json Parsed() const {
    using Event = Json::parse_event_t;
    // The names of each {...}, and the last of them.
    std::vector<std::pair<std::set<std::string>, std::string>> open;
    const auto check = [&open](int, Event event, const Json& now) {
      if (event == Event::object_start) open.emplace_back();
      if (event == Event::object_end) open.pop_back();
      if (event != Event::key) return true;
      std::string place;
      for (const auto& [names, last] : open) place += (place.empty() || last.empty() ? "" : ".") + last;
      open.back().second = now.get<std::string>();
      if (!open.back().first.insert(open.back().second).second)
        throw DataError("\"" + open.back().second + "\" appears twice", place);
      return true;
    };
    return Json::parse(bytes, check, true, true);
  }
};

enum class Pace { Quick, Slow };
struct Conversion {
  const char* ending;                     // of the source
  const char* added;                      // to the source's name, for the asset's path
  const char* kind;                       // of the asset; if empty, its extension
  std::string (*convert)(const Source&);  // null: makes a record file
  Pace pace = Pace::Quick;                // results of slow ones are reused, so they must read no other files
};

std::string WithoutComments(const Source& s) { return s.Parsed().dump(); }

const Conversion kConversions[] = {
    {".atlas.svg", "", ".atlas",
     [](const Source& s) { return DrawAtlas(s.bytes, s.styleSheet, s.forPhones); }, Pace::Slow},
    {".svg.link", ".png", ".picture",
     [](const Source& s) { return DrawPicture(s.linked, s.styleSheet, s.forPhones); }, Pace::Slow},
    {".svg", ".png", ".picture",
     [](const Source& s) { return DrawPicture(s.bytes, s.styleSheet, s.forPhones); }, Pace::Slow},
    {".template.json", "", ".template", WithoutComments},
    {".scene.json", "", ".scene", WithoutComments},
    {".mesh.json", "", ".mesh", WithoutComments},
    {".material.json", "", ".material", WithoutComments},
    {".rig.json", "", ".rig", [](const Source& s) { return WholeRig(s.content, s.Parsed()).dump(); }},
    {".model.json", ".model.bytes", "", [](const Source& s) { return MakeModel(s.Parsed()); }},
    {".skin.json", ".skin.bytes", "", [](const Source& s) { return MakeSkin(s.Parsed()); }},
    {".sound.json", ".wav", "", [](const Source& s) { return MakeSound(s.Parsed()); }, Pace::Slow},
    {".ttf.link", ".ttf", "", [](const Source& s) { return MakeFont(s.linked, s.letters); }, Pace::Slow},
    {".link", "", "", [](const Source& s) { return s.linked; }},
    {".json", "", "", nullptr},
    {"", "", "", [](const Source& s) { return s.bytes; }},
};

const Conversion& ConversionOf(const std::string& file) {
  return *std::find_if(std::begin(kConversions), std::end(kConversions), [&](const Conversion& c) {
    // "a.json" is plain JSON, "a.gdata.json" a record file.
    return file.ends_with(c.ending) && (c.convert || fs::path(file).stem().has_extension());
  });
}

// The places that the game fills in: "{0}" and the key "[W]".
std::set<std::string> Gaps(const std::string& text) {
  static const std::regex kGap(R"(\{\d+\}|\[[A-Z]\])");
  return {std::sregex_token_iterator(text.begin(), text.end(), kGap), std::sregex_token_iterator()};
}

// Writes curly quotes and "…" as ASCII: the fonts have them as wide as a Chinese character.
std::string PlainMarks(std::string text) {
  static const std::pair<std::regex, const char*> kMarks[] = {
      {std::regex("‘|’"), "'"}, {std::regex("“|”"), "\""}, {std::regex("…"), "..."}};
  for (const auto& [mark, plain] : kMarks) text = std::regex_replace(text, mark, plain);
  return text;
}

// Adds rows to a table, or members to a record, also to records within it.
void Join(Json& to, const Json& more) {
  if (!more.is_array()) return to.merge_patch(more);
  if (to.is_null()) to = Json::array();
  to.insert(to.end(), more.begin(), more.end());
}

class Packer {
 public:
  Packer(std::string content, std::string data, bool forPhones)
      : content_(std::move(content)), data_(std::move(data)), forPhones_(forPhones) {
    engine::assets::SetFolders(data_, data_);
    engine::ReadFile(content_ + "/" + kStyleSheet, styleSheet_);
    engine::ReadFile(content_ + "/" + kFigures, figures_);
  }

  bool Run() {
    engine::Token heard = engine::LogWritten().Add([this](const engine::LogEntry& entry) {
      if (entry.type != engine::LogType::Error && entry.type != engine::LogType::Exception) return;
      ++faults_;
      lastFault_ = entry.message;
    });
    std::set<std::string> files;  // sorted, so that the order does not depend on the disk
    for (const auto& file : fs::recursive_directory_iterator(content_))
      if (file.is_regular_file() && !IsOfEditor(file.path().filename().string()))
        files.insert(fs::relative(file.path(), content_).string());
    files.erase(kStyleSheet);
    files.erase(kFigures);
    for (const std::string& file : files) AddLetters(letters_, Read(content_ + "/" + file));
    common_ = kSources + styleSheet_ + (forPhones_ ? "phone" : "");
    for (const char32_t letter : letters_) common_ += " " + std::to_string(letter);
    common_ = engine::assets::Digest(common_);
    if (std::string digests; engine::ReadFile(data_ + kDigests, digests))
      for (const std::string_view one : QV::Split(digests, '\n')) known_.emplace(one);
    for (const std::string& file : files) Try(file, [&] { Add(file); });
    Convert();
    AddEnemies();
    if (const auto config = records_.find("Data/config.gdata"); forPhones_ && config != records_.end())
      config->second.source["mobileMode"] = true;  // phones are played by touch
    for (const auto& [path, record] : records_)
      Try(record.file, [&, &path = path, &record = record] {
        std::string bytes = MakeRecordFile(fs::path(path).stem().string(), record.source);
        recordFiles_[path] = {Shown(record.file), bytes};
        Put(record.file, path, "", std::move(bytes));
      });
    for (const Made& made : made_) Write(made.asset);  // FindNeeds loads these files,
    RemoveOthers("AssetBundles");                      // and must not find removed assets
    for (auto& [file, asset] : made_) {
      const int before = faults_;
      asset.needs = engine::assets::FindNeeds({Shown(file), asset.kind, {}, asset.bytes});
      if (faults_ > before && !lastFault_.starts_with(Shown(file)))
        engine::LogError(Shown(file) + ": needs it");
      if (!asset.needs.empty()) Write(asset);
    }
    if (faults_ == 0) CheckTogether();
    if (faults_ == 0) {
      WriteCells();
      RemoveOthers("Data");
      WriteList();
    }
    heard.Remove();
    std::printf("%zu assets packed, %d fault%s%s\n", made_.size(), faults_, faults_ == 1 ? "" : "s",
                faults_ == 0 ? "" : ": the game will report damaged files");
    return faults_ == 0;
  }

 private:
  struct Made {
    std::string file;  // the source, for messages
    Bundle::Entry asset;
  };
  struct Record {
    std::string file;
    Json source;
  };
  struct Job {
    std::string file;
    Source source;
    const Conversion& conversion;
    std::string made, digest;
    std::exception_ptr error;

    std::string Path() const { return source.name + conversion.added; }
  };

  // For messages: "content/input.json".
  std::string Shown(const std::string& file) const {
    return fs::path(content_).filename().string() + "/" + file;
  }

  template <class Action>
  void Try(const std::string& file, Action action) {
    try {
      action();
    } catch (const std::exception& error) {
      engine::LogError(Shown(file) + ": " + error.what());
    }
  }

  void Add(const std::string& file) {
    const auto without = [&](std::string_view ending) { return file.substr(0, file.size() - ending.size()); };
    const Conversion& conversion = ConversionOf(file);
    Source source{
        without(conversion.ending), Read(content_ + "/" + file), styleSheet_, letters_, content_, forPhones_};
    if (file.ends_with(".link"))
      source.linked = Read(fs::path(content_) / source.bytes.substr(0, source.bytes.find('\n')));
    static const std::regex kShown(R"("figures\.svg#)");
    if (file.ends_with(".svg") && std::regex_search(source.bytes, kShown)) {
      source.bytes = std::regex_replace(source.bytes, kShown, "\"#");
      source.bytes.insert(source.bytes.rfind("</svg>"), figures_);
    }
    if (file == kTexts)
      AddTexts(source.Parsed());
    else if (file.ends_with(kEnemyFile))
      enemies_.push_back(ReadEnemy(fs::path(without(kEnemyFile)).filename().string(), source.Parsed()));
    else if (!conversion.convert)
      records_[source.name] = {file, source.Parsed()};
    else
      jobs_.push_back({file, source, conversion, {}, {}, {}});

    // A lesson for pads shows the buttons of an Xbox pad; the same picture is also made for PS4 pads.
    constexpr std::string_view kPad = "-手柄";
    if (!source.name.ends_with(kPad) || !file.ends_with(".svg")) return;
    source.name.replace(source.name.size() - kPad.size(), kPad.size(), "-PS4");
    source.bytes = ForPS4(source.bytes);
    jobs_.push_back({file, std::move(source), conversion, {}, {}, {}});
  }

  // Returns the asset that the last run packed, if it is still valid; else converts the source again. The digest covers
  // the source and the asset, so it also notices an asset that is damaged or incomplete.
  std::string MakeOrKeep(Job& job) {
    const auto digest = [from = common_ + job.source.bytes + job.source.linked](const std::string& made) {
      return engine::assets::Digest(from + made);
    };
    std::string made;
    engine::ReadFile(data_ + "/AssetBundles/" + BundleName(job.Path()), made);
    made.erase(0, made.find('\n', made.find('\n') + 1) + 1);  // two lines: the bundle's digest and list
    if (!known_.contains(job.digest = digest(made)))
      job.digest = digest(made = job.conversion.convert(job.source));
    return made;
  }

  // Uses all cores: drawings and sounds take nearly all of the packer's time.
  void Convert() {
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
      for (std::size_t i; (i = next++) < jobs_.size();) {
        Job& job = jobs_[i];
        try {
          job.made = job.conversion.pace == Pace::Slow ? MakeOrKeep(job) : job.conversion.convert(job.source);
        } catch (...) {
          job.error = std::current_exception();
        }
      }
    };
    {
      std::vector<std::jthread> helpers;
      for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) helpers.emplace_back(work);
      work();
    }
    std::string digests;
    for (const Job& job : jobs_)
      if (!job.error && !job.digest.empty()) digests += job.digest + "\n";
    engine::WriteFile(data_ + kDigests, digests);
    for (Job& job : jobs_)
      Try(job.file, [&] {
        if (job.error) std::rethrow_exception(job.error);
        Put(job.file, job.Path(), job.conversion.kind, std::move(job.made));
      });
  }

  void Put(const std::string& file, const std::string& path, std::string kind, std::string bytes) {
    if (path.starts_with("Data/")) return Write(path, bytes);
    if (kind.empty()) kind = fs::path(path).extension().string();
    made_.push_back({file, {path, std::move(kind), {}, std::move(bytes)}});
  }

  // Makes the tables of both languages.
  void AddTexts(const Json& texts) {
    Json chinese = Json::array({{"id", "Index", "Content"}}), english = chinese;
    std::map<Json, std::string> translations;
    for (const Json& text : texts) {
      if (text.size() != 4 || !text[3].is_string())
        throw DataError("expected id, note, Chinese and English, not " + text.dump());
      if (Gaps(text[2].dump()) != Gaps(text[3].dump()))
        throw DataError("one language lacks a {…} or [key] of the other: " + text.dump());
      const std::string translation = PlainMarks(text[3]);
      // The game looks up translations by the Chinese text.
      if (translations.emplace(text[2], translation).first->second != translation)
        throw DataError("another row has the same Chinese and other English: " + text.dump());
      chinese.push_back({text[0], text[1], text[2]});
      english.push_back({text[0], text[1], translation});
    }
    records_["Config/ConfigData/zh_CN_Auto.bytes"] = {kTexts, std::move(chinese)};
    records_["Config/ConfigData/en_US_Auto.bytes"] = {kTexts, std::move(english)};
  }

  // Adds the parts of each enemy to the record files and templates where the game looks for them.
  void AddEnemies() {
    std::sort(enemies_.begin(), enemies_.end(), [](const Enemy& a, const Enemy& b) { return a.id < b.id; });
    for (std::size_t i = 0; i < enemies_.size(); ++i) {
      const Enemy& enemy = enemies_[i];
      if (i > 0 && enemy.id == enemies_[i - 1].id)
        engine::LogError(Shown(FileOf(enemy)) + ": there are two files of that name");
      for (const auto& [path, parts] : enemy.records) {
        Record& record = records_[path];
        if (record.file.empty()) record.file = path;
        Join(record.source, parts);
      }
      for (const auto& [part, source] : enemy.templates)
        Put(FileOf(enemy) + ": " + part, part == "model" ? enemy.ModelPath() : enemy.CharacterPath(),
            ".template", source.dump());
    }
  }

  static std::string FileOf(const Enemy& enemy) { return "Enemies/" + enemy.name + std::string(kEnemyFile); }

  // Writes the blocked cells of each room.
  void WriteCells() {
    const std::string rooms = "Prefabs/Map/";
    for (const Made& made : made_) {
      const std::string& path = made.asset.path;
      if (!path.starts_with(rooms) || !engine::parse<QV::EGameMap>(path.substr(rooms.size()))) continue;
      const auto room = engine::assets::Load<engine::Template>(path);
      Write("Data/Map/Obstacle/" + path.substr(rooms.size()) + ".gdata", FindCells(*room));
    }
  }

  // Checks that need several files.
  void CheckTogether() {
    std::set<std::string> assets, enemies;
    for (const Made& made : made_) assets.insert(made.asset.path);
    for (const Enemy& enemy : enemies_) {
      if (enemy.templates.empty()) continue;
      enemies.insert(enemy.name);
      Try(FileOf(enemy), [&] { CheckFighter(enemy); });
    }
    std::vector<PackedFile> templates;
    for (const Made& made : made_) {
      if (made.asset.kind == ".template") templates.push_back({Shown(made.file), made.asset.bytes});
      if (made.file.ends_with(".lua.txt")) Try(made.file, [&] { CheckScript(made.asset.bytes); });
    }
    const std::string maps = "Data/Map/map.gdata";
    if (std::string bytes; engine::ReadFile(data_ + "/" + maps, bytes) && written_.contains(maps))
      Try(maps + ".json", [&] { CheckRooms(bytes, assets, enemies); });
    CheckNames(recordFiles_, templates, assets);
    CheckStory(recordFiles_);
    if (assets.contains("Scenes/GameScene")) CheckPools(assets);  // else only a part of a game is packed
  }

  static std::string BundleName(const std::string& path) {
    return engine::assets::BundleName(std::string(engine::assets::kRoot) + path);
  }
  void Write(const Bundle::Entry& entry) {
    Write("AssetBundles/" + BundleName(entry.path), Bundle::Encode({entry}));
  }
  void Write(const std::string& name, const std::string& bytes) {
    const std::string file = data_ + "/" + name, fresh = file + ".new";
    std::string old;
    written_.insert(name);
    if (engine::ReadFile(file, old) && old == bytes) return;
    // Renaming lets a running game keep the old file. There is no sync to disk, as lost files can be packed again.
    fs::create_directories(fs::path(file).parent_path());
    std::ofstream out(fresh, std::ios::binary);
    out << bytes;
    out.close();
    if (!out) throw fs::filesystem_error("cannot write", fresh, {errno, std::generic_category()});
    fs::rename(fresh, file);
  }

  void WriteList() {
    std::vector<ListedBundle> list;
    for (const auto& [file, asset] : made_)
      list.push_back({asset.path, BundleName(asset.path), engine::assets::Digest(asset.bytes), asset.needs});
    Write("AssetBundles/dep.all", BinaryList(list));
    Write("AssetBundles/dep.txt", TextList(list));
  }

  // Removes files that earlier runs made from sources that are gone.
  void RemoveOthers(const std::string& folder) {
    std::vector<fs::path> others;
    if (fs::exists(data_ + "/" + folder))
      for (const auto& file : fs::recursive_directory_iterator(data_ + "/" + folder))
        if (file.is_regular_file() && !written_.contains(fs::relative(file.path(), data_).string()))
          others.push_back(file.path());
    for (const fs::path& file : others) fs::remove(file);
  }

  std::string content_, data_, styleSheet_, figures_;
  std::string common_;           // the digest of what all drawings, sounds and fonts depend on
  std::set<std::string> known_;  // the digests of the last run
  bool forPhones_;
  std::vector<Made> made_;
  std::deque<Job> jobs_;
  std::map<std::string, Record> records_;  // by path
  std::map<std::string, PackedFile> recordFiles_;
  std::vector<Enemy> enemies_;
  std::set<std::string> written_;
  std::set<char32_t> letters_ = CommonLetters();
  int faults_ = 0;
  std::string lastFault_;
};

}  // namespace

bool Pack(const std::string& content, const std::string& data, bool forPhones) {
  return Packer(content, data, forPhones).Run();
}

}  // namespace pack
