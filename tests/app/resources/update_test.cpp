/*
 * Tests how newer resources come from a server, are checked and installed over the shipped ones,
 * and how the player is told. Most tests write their own data and save folders, let a local web
 * server answer, and step the world until a callback reports an outcome; they then compare the
 * installed version and file contents as one string. The C functions rename and remove are
 * replaced for the whole program, so that a shared fault and countdown can make disk work fail.
 * The last tests run the complete game from a script and drive the update screen with
 * notifications.
 */
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "app/host/main.h"
#include "app/resources/bundle_system.h"
#include "app/resources/installation.h"
#include "app/resources/update_system.h"
#include "app/resources/version.h"
#include "app/resources/zip_helper.h"
#include "app/startup/ui_update_resource.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/record.h"
#include "engine/core/console.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/platform/application.h"
#include "engine/platform/preferences.h"
#include "engine/play/play.h"
#include "engine/script/environment.h"
#include "framework/event_types.h"
#include "framework/helper/ld_utils.h"
#include "framework/task_system.h"
#include "pack/bundle_list.h"
#include "tests/support/web_server.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/global_tip.h"

using namespace QV;
namespace fs = std::filesystem;

namespace testupdate {

// After `good` operations, renaming and removing files fails or ends the process.
enum class Fault { None, Error, FullDisk, Death } fault;
int good;  // this many more operations succeed

// Counts one operation and tells whether it may go ahead. With `good` at 2, two calls succeed and
// the third is refused, which leaves `good` at -1. A negative value thus means that the fault has
// struck, and InstalledAsAWhole makes its exit status from that. Without a fault the counter isn't
// touched.
bool Works() {
  if (fault == Fault::None || good-- > 0) return true;
  if (fault == Fault::Death) _exit(9);
  errno = fault == Fault::FullDisk ? ENOSPC : EIO;
  return false;
}

struct UpdatingApplication : Game {
  RECORD(UpdatingApplication)
  void addObjects() override {
    addObject(std::make_unique<TaskSystem>(), {.update = true});
    addObject(std::make_unique<AssetBundleSystem>(), {.init = true, .update = true});
    addObject(std::make_unique<UpdateSystem>(), {});
  }
};
REGISTER(UpdatingApplication)

std::string Full(const std::string& path) { return std::string(assets::kRoot) + path; }

std::pair<const std::string, std::string> Text(const std::string& path, const std::string& bytes) {
  return {"AssetBundles/" + assets::BundleName(Full(path)), Bundle::Encode({{path, ".txt", {}, bytes}})};
}

struct Files : testing::Test {
  static inline int tests = 0;
  // Each test has its own folder, as preferences stay in memory.
  const std::string folder = testing::TempDir() + "update" + std::to_string(++tests);
  // Members are initialised before the constructor body runs, so these hold the folders from
  // before the test, which the destructor puts back.
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  Files() { assets::SetFolders(folder + "/data", folder + "/save"); }
  ~Files() override {
    fault = Fault::None;
    ResetWorld();
    assets::SetFolders(data, save);
    fs::remove_all(folder);
  }

  using Content = std::map<std::string, std::string>;
  std::string Zip(const Content& content) const {
    const std::string from = folder + "/zip", to = folder + "/made.zip";
    fs::remove_all(from);
    for (const auto& [name, bytes] : content) WriteFile(from + "/" + name, bytes);
    ZipHelper::ZipFileDirectory(from, to);
    std::string archive;
    ReadFile(to, archive);
    return archive;
  }
  std::string Saved(const std::string& name) const {
    std::string bytes;
    ReadFile(folder + "/save/" + name, bytes);
    return bytes;
  }
};

// A game of version 1.0.0.0, and a server with three newer versions.
struct UpdateTest : Files {
  struct Package {
    std::string archive, check;
    std::size_t sent = std::string::npos;
  };
  std::map<std::string, Package> packages;
  std::string list;
  int listStatus = 200;
  // Reads the members at each request, so a test can change packages, list or status between two
  // checks. It is declared after them and therefore destroyed first, so they outlive it.
  WebServer server{[this](const WebServer::Request& request) -> WebServer::Answer {
    const std::string root = "/pc/Dev/Update/";
    if (request.path.starts_with(root + "ResVer.xml?")) return {.status = listStatus, .body = list};
    for (const auto& [version, package] : packages)
      if (request.path == root + version + "/package.zip")
        return {.body = package.archive, .sent = package.sent};
    return {.status = 404};
  }};
  std::string events;  // what the callbacks were told
  std::function<void(bool)> again;
  std::function<void()> listAgain;

  // The packages overlap: b.txt is in the first two and x.txt in the first and third, so the
  // results show whether they are applied in order. Only the third has a list that names x.txt;
  // the shipped list is empty, so without that package the game doesn't find x.txt.
  UpdateTest() {
    Publish("1.0.0.1", {{"Data/a.txt", "a1"}, {"Data/b.txt", "b1"}, Text("x.txt", "x1")});
    Publish("1.0.0.2", {{"Data/b.txt", "b2"}});
    Publish("1.0.0.3",
            {{"Data/c.txt", "c3"}, Text("x.txt", "x3"), {"AssetBundles/dep.all", ListOf({"x.txt"})}});
    WriteList("1.0.0.3");

    WriteFile(folder + "/data/AssetBundles/dep.all", ListOf({}));
    Object* boot = World::Get().Create("boot", nullptr, false);
    boot->Add<QVMain>()->gameType = "UpdatingApplication";
    boot->SetActive(true);
    QVConfig::setupConfig = std::make_shared<SetupConfig>();
    SetupConfig& config = *QVConfig::setupConfig;
    config.openHotfix = true;
    config.versionId = "1.0.0.0";
    config.platform = "pc";
    config.serverEnv = EServerEnv::Dev;
    config.ossBucket = "updates";
    config.ossEndpoint = "localhost:" + std::to_string(server.Port());
    for (int i = 0; i < 3; ++i) World::Get().Step(0.02);
  }

  static std::string ListOf(const std::vector<std::string>& paths) {
    std::vector<pack::ListedBundle> all;
    for (const std::string& path : paths) all.push_back({path, assets::BundleName(Full(path)), "", {}});
    return pack::BinaryList(all);
  }
  // The archive goes to disk because the digest is taken from a file. Publishing a version again
  // replaces its package, but the list stays as it was until WriteList is called.
  void Publish(const std::string& version, const Content& content) {
    const std::string archive = Zip(content);
    WriteFile(folder + "/archive", archive);
    packages[version] = {archive, LDUtils::getMD5HashFromFile(folder + "/archive")};
  }
  void WriteList(const std::string& newest) {
    list = "<res><curVer>" + newest + "</curVer><versions>";
    for (const auto& [version, package] : packages)
      list += "<v ver=\"" + version + "\" size=\"" + std::to_string(package.archive.size()) + "\" check=\"" +
              package.check + "\"/>";
    list += "</versions></res>";
  }

  // Runs until the update is done or asks the player a question.
  std::string Run(const std::function<void()>& start) {
    // Events left from an earlier run would end this one at once. As callbacks append, two in the
    // same step give a joined text such as "donefailed", which matches no expectation.
    events.clear();
    start();
    Soon([this] {
      World::Get().Step(0.1);
      return !events.empty();
    });
    return events;
  }
  // Starts a check for a player who agrees to each download. A callback that offers another try
  // adds its word to `events`, which ends Run, and leaves the function to call in `again` or
  // `listAgain`. The test continues the same update by calling that in another Run.
  std::string Check() {
    return Run([this] {
      ResUpdateCallbacks callbacks;
      callbacks._downloadCompteCallback = [this] { events += "done"; };
      callbacks._requestDownloadResCallback = [](float, auto answer) { answer(true); };
      callbacks._downloadResFailCallback = [this](auto answer) { events += "failed", again = answer; };
      callbacks._diskFullCallback = [this](auto answer) { events += "disk full", again = answer; };
      callbacks._downloadResVersionInfoFileFailCallback = [this](auto retry) {
        events += "no list", listAgain = retry;
      };
      callbacks._upgradeAppCallback = [this] { events += "too old"; };
      UpdateSystem::Get()->startResCheck(callbacks);
    });
  }
  // Returns the version and the files that the game would load now.
  std::string Installed() const {
    AssetBundleSystem::Instance->RemoveAll();
    std::string all = preferences::Text("ResourceVersion");
    for (const char* name : {"a", "b", "c"})
      all +=
          " " +
          LDUtils::WebReadStream(LDUtils::getStreamingAssetsPath() + "Data/" + name + ".txt").value_or("-");
    const auto x = ResourceMgr::Load<TextAsset>("x.txt");
    return all + " " + (x ? x->bytes : "-");
  }
  std::size_t Downloads() const {
    const auto all = server.Requests();
    return std::count_if(all.begin(), all.end(), [](const auto& r) { return r.path.ends_with(".zip"); });
  }
};

}  // namespace testupdate
using namespace testupdate;

// Takes the place of the C library's function in the whole test program. The work is left to
// renameat, since calling rename here would recurse without end.
extern "C" int rename(const char* from, const char* to) noexcept {
  return Works() ? renameat(AT_FDCWD, from, AT_FDCWD, to) : -1;
}
// Like the library's own function, it takes files and empty directories: Linux answers unlink on a
// directory with EISDIR, and rmdir is tried then.
extern "C" int remove(const char* path) noexcept {
  if (!Works()) return -1;
  return unlink(path) == 0 || (errno == EISDIR && rmdir(path) == 0) ? 0 : -1;
}

TEST_F(UpdateTest, BringsEveryVersionSinceTheInstalledOne) {
  WriteFile(folder + "/save/Download/0.9.0.0/package.zip", "left by an update that was interrupted");
  EXPECT_EQ(Check(), "done");
  EXPECT_EQ(Installed(), "1.0.0.3 a1 b2 c3 x3");
  EXPECT_EQ(Downloads(), 3u);
  EXPECT_TRUE(fs::is_empty(folder + "/save/Download"));

  EXPECT_EQ(Check(), "done");
  EXPECT_EQ(Downloads(), 3u) << "there is nothing newer";

  const auto held = ResourceMgr::Load<TextAsset>("x.txt");
  Publish("1.0.0.4", {{"Data/b.txt", "b4"}, Text("x.txt", "x4")});
  WriteList("1.0.0.4");
  EXPECT_EQ(Check(), "done");
  EXPECT_EQ(Installed(), "1.0.0.4 a1 b4 c3 x4");
  EXPECT_EQ(Downloads(), 4u);

  QVConfig::setupConfig->versionId = "1.1.0.0";  // a newer application
  EXPECT_EQ(UpdateSystem::ResourceVersion(), "1.1.0.0");
  EXPECT_EQ(Installed(), "1.1.0.0 - - - -");
}

TEST_F(UpdateTest, AFailureChangesNothing) {
  preferences::Set("ResourceVersion", "1.0.0.1");
  WriteFile(folder + "/save/Data/a.txt", "old");
  installation::Recover();
  const std::string before = Installed();
  const Package sound = packages["1.0.0.3"];
  // Makes an archive with an entry that leads out of its folder. It is zipped as "aa/Data/a.txt"
  // and then patched to "../Data/a.txt"; the length is the same, so the offsets in the archive
  // stay right. The loop is needed because a zip file stores each name twice, beside the data and
  // in the central directory.
  std::string outside = Zip({{"Data/c.txt", "c3"}, {"aa/Data/a.txt", "outside"}});
  for (std::size_t at; (at = outside.find("aa/Data")) != outside.npos;) outside.replace(at, 2, "..");
  // Gives a bad archive its true digest, so that the digest check can't be what refuses it and the
  // contents have to be.
  const auto checked = [this](const std::string& archive) {
    WriteFile(folder + "/archive", archive);
    return Package{archive, LDUtils::getMD5HashFromFile(folder + "/archive")};
  };
  const struct {
    const char* what;
    Package package;
  } cases[] = {
      {"another digest", {sound.archive, std::string(32, '0')}},
      {"no digest", {sound.archive, ""}},
      {"gone half-way", {sound.archive, sound.check, sound.archive.size() / 2}},
      {"no archive", checked("PK")},
      {"leads outside", checked(outside)},
  };
  for (const auto& [what, package] : cases) {
    packages["1.0.0.3"] = package;
    WriteList("1.0.0.3");
    EXPECT_EQ(Check(), "failed") << what;
    EXPECT_EQ(Installed(), before) << what;
    EXPECT_EQ(Run([this] { again(true); }), "failed") << what;
  }
  packages["1.0.0.3"] = sound;
  WriteList("1.0.0.3");
  // `good` isn't above 0 here, so the very first rename or remove fails with ENOSPC.
  fault = Fault::FullDisk;
  EXPECT_EQ(Check(), "disk full");
  fault = Fault::None;
  EXPECT_EQ(Run([this] { again(true); }), "done");
  EXPECT_EQ(Installed(), "1.0.0.3 old b2 c3 x3");
  const auto all = server.Requests();
  EXPECT_EQ(std::ranges::count(all, "/pc/Dev/Update/1.0.0.2/package.zip", &WebServer::Request::path), 1)
      << "what has come stays";
}

// If updated files are damaged, the game uses the shipped ones, and downloads the update again, but only once.
TEST_F(UpdateTest, DamagedOnDisk) {
  const auto bundle = Text("x.txt", "shipped");
  WriteFile(folder + "/data/" + bundle.first, bundle.second);
  WriteFile(folder + "/data/AssetBundles/dep.all", ListOf({"x.txt"}));
  EXPECT_EQ(Check(), "done");
  // The first check took 3 downloads. After the first damage all three packages come again, which
  // makes 6; after the second nothing more is fetched, so the total stays 6 and the shipped x.txt
  // remains in use.
  for (const std::size_t downloads : {6, 6}) {
    fs::resize_file(folder + "/save/AssetBundles/dep.all", 20);
    std::string damaged = Saved(bundle.first);
    // Flips a single bit and keeps the length, so the size of the file doesn't give the damage
    // away.
    damaged.back() ^= 1;
    WriteFile(folder + "/save/" + bundle.first, damaged);
    assets::ReadAnew();
    AssetBundleSystem::Instance->init();
    for (int i = 0; i < 3; ++i) World::Get().Step(0.02);
    EXPECT_EQ(Installed(), "1.0.0.3 a1 b2 c3 shipped");
    EXPECT_EQ(Check(), "done");
    EXPECT_EQ(Downloads(), downloads);
  }
  // A newer version ends this state. Its package holds only b.txt, so x3 shows that files of an
  // earlier version have been brought back too.
  Publish("1.0.0.4", {{"Data/b.txt", "b4"}});
  WriteList("1.0.0.4");
  EXPECT_EQ(Check(), "done");
  EXPECT_EQ(Installed(), "1.0.0.4 a1 b4 c3 x3");
}

TEST_F(UpdateTest, ListsThatSayNothing) {
  const std::string sound = list;
  // A list that is empty, cut off, or has an unreadable version or size counts as not received, so
  // the player can retry instead of being taken for up to date.
  for (const char* wrong : {"", "<res><curVer>", "<res><curVer>5</curVer></res>",
                            "<res><v><p ver='1.0.0.1' size='-1'/></v></res>",
                            "<res><v><p ver='1.0.0.1' size='1.5'/></v></res>"}) {
    list = wrong;
    EXPECT_EQ(Check(), "no list") << wrong;
  }
  listStatus = 500;
  EXPECT_EQ(Run(listAgain), "no list");
  listStatus = 200;
  list = "<res/>";
  EXPECT_EQ(Run(listAgain), "done");
  list = "<res><v><p ver='1.0.0.1.9/../..' size='1'/></v></res>";
  EXPECT_EQ(Check(), "done") << "that is no version";
  WriteList("1.1.0.5");
  EXPECT_EQ(Check(), "too old");
  QVConfig::setupConfig->ossEndpoint = "";
  EXPECT_EQ(Check(), "done");
  EXPECT_EQ(Downloads(), 0u);
}

// Somebody else's saved games can bring scripts and links along.
TEST_F(UpdateTest, ReachesNoOtherFilesOfThePlayer) {
  ScriptEnvironment lua;
  // patch returns the function it replaces, so `delete` is the original. The replacement leaves
  // one package in the list, with a version that climbs two levels out of Download:
  // Download/../../home/Documents, seen from the save folder, is the player's Documents.
  lua.Run(R"(
    delete = patch("QV.UpdateSystem", "deleteDownloadPackage", function(self)
      local package = self._needDownloadList[1]
      package._version = "../../home/Documents"
      self._needDownloadList = {package}
      delete(self)
    end))",
          "test.lua");
  // Indexing the map makes an entry even for a directory, whose text stays empty, so added or lost
  // names show up as well as changed bytes.
  const auto home = [this] {
    std::map<fs::path, std::string> all;
    for (const auto& file : fs::recursive_directory_iterator(folder + "/home"))
      ReadFile(file.path(), all[file.path()]);
    return all;
  };
  for (const char* file : {".bashrc", "archive.zip", "Data/a.txt", "Documents/letter", "install/program"})
    WriteFile(folder + "/home/" + file, "the player's");
  const auto before = home();
  // Each link sits in the save folder where the game would have a file or folder of its own, and
  // points into home; an empty target is home itself. There is no .xsession there, so writing
  // through that link would create one, and home() would show it.
  const struct {
    const char *link, *to;
  } links[] = {
      {"lock", ".xsession"}, {"preferences.json", ".bashrc"}, {"AssetBundles/dep.all", ".bashrc"},
      {"Download", ""},      {"Download/install/new", ""},    {"Download/1.0.0.1/package.zip", "archive.zip"},
  };
  for (const auto& [link, to] : links) {
    const fs::path own = folder + "/save of " + fs::path(link).filename().string();
    WriteFile(own / "Download/install/version", "1.0.0.1");  // of an update that was interrupted
    // The link can take the place of something just written, as with Download, and create_symlink
    // fails if the name is already in use.
    fs::remove_all(own / link);
    fs::create_directories((own / link).parent_path());
    fs::create_symlink(folder + "/home/" + to, own / link);
    assets::SetFolders(folder + "/data", own);
    EXPECT_TRUE(assets::LockSaveFolder());
    installation::Recover();
    AssetBundleSystem::Instance->init();
    for (int i = 0; i < 3; ++i) World::Get().Step(0.02);
    EXPECT_EQ(Check(), "done") << link;
    EXPECT_EQ(home(), before) << link;
  }
}

// If installing an update fails at any point, either the old or the new version is complete.
TEST_F(Files, InstalledAsAWhole) {
  const auto installed = [this] {
    return preferences::Text("ResourceVersion") + " " + Saved("Data/a.txt") + Saved("AssetBundles/b.ab") +
           Saved("AssetBundles/c.ab");
  };
  const std::string package = folder + "/package.zip";
  WriteFile(package, Zip({{"Data/a.txt", "new"}, {"AssetBundles/b.ab", "new"}}));
  for (const Fault kind : {Fault::Error, Fault::Death}) {
    bool complete = false;
    // Refuses the first rename or remove, in the next round the second, and so on, until a child
    // gets through without meeting the fault.
    for (int works = 0; !complete; ++works) {
      fs::remove_all(folder + "/save");
      for (const char* name : {"Data/a.txt", "AssetBundles/b.ab", "AssetBundles/c.ab"})
        WriteFile(folder + "/save/" + name, "old");
      preferences::Set("ResourceVersion", "1.0.0.0");
      installation::Recover();
      std::stop_source quits;
      quits.request_stop();
      EXPECT_ANY_THROW(installation::Prepare({package}, quits.get_token()));
      EXPECT_FALSE(fs::exists(folder + "/save/Download/install"));
      installation::Prepare({package});

      // Switching runs in a child process, so that Death can end it half-way and the fault stays
      // out of the parent, which learns the outcome from the files.
      const pid_t child = fork();
      if (child == 0) {
        fault = kind, good = works;
        try {
          installation::Switch("1.0.0.1");
        } catch (const std::exception&) {
        }
        // `good` is negative once an operation was refused, even if Switch dealt with the error
        // itself. _exit skips exit handlers and doesn't flush buffers inherited from the parent,
        // which would print their contents twice.
        _exit(good >= 0 ? 0 : 1);
      }
      int status = 0;
      waitpid(child, &status, 0);
      complete = status == 0;

      assets::SetFolders(data, folder);  // makes the game read the preferences again
      preferences::Has("");
      assets::SetFolders(folder + "/data", folder + "/save");
      installation::Recover();
      const std::string now = installed();
      EXPECT_TRUE(now == "1.0.0.1 newnewold" || (!complete && now == "1.0.0.0 oldoldold"))
          << works << ": " << now;
      EXPECT_FALSE(fs::exists(folder + "/save/Download/install"));
    }
  }
}

// 4095 is 2^12 - 1 and 268435455 is 2^28 - 1, so these parts take 12 + 12 + 12 + 28 = 64 bits, and
// all of them have to come back from the one number.
TEST(Versions, OneNumber) {
  EXPECT_EQ(VersionText(VersionNumber("1.2.3.4")), "1.2.3.4");
  EXPECT_EQ(VersionText(VersionNumber("4095.4095.4095.268435455")), "4095.4095.4095.268435455");
}

// --- In the complete game. Set FRAMES=folder in the environment to save its pictures.

namespace {

struct UpdateInGame : Files {
  const std::string shipped = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "data";
  const std::string pictures = std::getenv("FRAMES") ? std::getenv("FRAMES") : "";

  // Starts only once for all tests, as each start leaves a hidden window behind.
  static void SetUpTestSuite() { application::Start({.title = {}, .window = false, .sound = false}); }
  static void TearDownTestSuite() { application::Stop(); }
  UpdateInGame() { assets::SetFolders(shipped, folder + "/save"); }

  void Play(const std::string& script) {
    const auto boot = [] {
      Object* boot = World::Get().Create("Main", nullptr, false);
      boot->Add<QVMain>()->gameType = "DIZeve";
      boot->SetActive(true);
    };
    const auto frame = [] {
      assets::FinishLoading();
      application::Frame(1.0 / 60);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // gives the server time to answer
      for (auto* tip : World::Get().All<UIGlobalTip>())           // it asks before the download
        if (tip->lblTips->text.starts_with("本次更新大小")) tip->ConfirmAct(tip->object().Find("btnOk"));
    };
    try {
      play::Run("update", script, {boot, frame, pictures});
    } catch (const play::Failure& failure) {
      ADD_FAILURE() << failure.what();
    }
  }
};

}  // namespace

TEST_F(UpdateInGame, ChangesWhatIsLoaded) {
  std::string title, list;
  const std::string file = "AssetBundles/" + assets::BundleName(Full("Config/ConfigData/zh_CN_Auto.bytes"));
  ASSERT_TRUE(ReadFile(shipped + "/" + file, title)) << "the content is not packed";
  ReadFile(shipped + "/AssetBundles/dep.all", list);
  const std::string old = "酒馆之夜";
  // Both titles are four characters of three bytes in UTF-8, so the bundle keeps its length and
  // the positions of all that follows.
  title.replace(title.find(old), old.size(), "酒馆之晨");
  // The first line of the bundle is the digest of everything after it, so it has to be worked out
  // again once the title has changed.
  const std::size_t head = title.find('\n');
  title.replace(0, head, assets::Digest(std::string_view(title).substr(head + 1)));
  const std::string script =
      "patch('QV.ConsoleCommands', 'gmCommand', function() return 'the new script' end)";
  // The configuration in the package has the newer version.
  auto config = std::make_shared<SetupConfig>();
  config->versionId = "0.1.0.1";
  config->openHotfix = true;
  const std::string package = Zip({{file, title},
                                   {"AssetBundles/dep.all", list},
                                   {"Data/config.gdata", data::WriteRecord(std::shared_ptr<Record>(config))},
                                   Text("Lua/LuaMain.lua.txt", script)});
  WriteFile(folder + "/package", package);
  // The package has grown since the list was written.
  const std::string versions = "<res><curVer>0.1.0.1</curVer><v><p ver='0.1.0.1' size='9' check='" +
                               LDUtils::getMD5HashFromFile(folder + "/package") + "'/></v></res>";
  std::atomic<int> asked = 0;
  // Fails once at each stage. Request 0 is for the list and gets status 500; the retry, request 1,
  // gets the list. Request 2 is for the package and only half of it is sent; from request 3 on it
  // comes whole. The script below waits for the message after each failure and clicks OK.
  const WebServer server([&](const WebServer::Request& request) -> WebServer::Answer {
    if (!request.path.ends_with(".zip")) return {.status = asked++ ? 200 : 500, .body = versions};
    return {.body = package, .sent = asked++ < 3 ? package.size() / 2 : package.size()};
  });

  // A copy of the shipped game, with updates turned on.
  config->versionId = "0.1.0.0";
  config->ossEndpoint = "localhost:" + std::to_string(server.Port());
  fs::create_directories(folder + "/data");
  // A link is enough for the bundles, but Data is copied because its configuration is overwritten
  // next, and through a link that would change the shipped game.
  fs::create_directory_symlink(shipped + "/AssetBundles", folder + "/data/AssetBundles");
  fs::copy(shipped + "/Data", folder + "/data/Data", fs::copy_options::recursive);
  WriteFile(folder + "/data/Data/config.gdata", data::WriteRecord(std::shared_ptr<Record>(config)));
  assets::SetFolders(folder + "/data", folder + "/save");
  Play(R"(
until UIGlobalTip/text/content Label.text contains 连接失败 within 6000
wait 30
expect UIGlobalTip/btnNo/word/label Label.text = 取消
shot no-list
click btnOk
until UIGlobalTip/text/content Label.text contains 更新失败 within 6000
wait 30
shot no-package
click btnOk
until object Title/logo/name within 6000
expect Title/logo/name Label.text = 酒馆之晨
expect object UIUpdateResource missing
wait 60
shot title
)");
  EXPECT_EQ(preferences::Text("ResourceVersion"), "0.1.0.1");
  console::Run("gm");
  EXPECT_EQ(console::Entries().back().text, "the new script");
  QVConfig::Init();
  EXPECT_EQ(QVConfig::setupConfig->versionId, "0.1.0.0");
}

TEST_F(UpdateInGame, TheScreenTellsHowFarItIs) {
  Game game;
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  QVConfig::setupConfig->versionId = "0.1.0.0";
  AssetBundleSystem bundles;
  std::string list;
  ReadFile(shipped + "/AssetBundles/dep.all", list);
  bundles.Init(list);
  UpdateSystem().loadUpdateNeedConfig();
  UIService::Instance()->Init();
  auto* screen = UIService::Instance()->Open<UIUpdateResource>(UIName::UIUpdateResource);
  ASSERT_TRUE(screen);
  const auto shot = [&](const std::string& name) {
    for (const int height : {720, 960}) {
      SetScreenSize(1280, height);
      application::Frame(0.02);
      application::Frame(0.02);
      if (const auto picture = ReadScreen(); picture && !pictures.empty())
        WritePng(*picture, pictures + "/" + name + std::to_string(height) + ".png");
    }
  };
  EXPECT_EQ(screen->stateLbl->text, "[b]检查更新[/b]");
  EXPECT_FALSE(screen->slider->object().active());
  shot("check");

  // Percentages are rounded up, so 0.333 gives 34% and 0.625 gives 63%. The first size is the
  // total times the progress: 90M * 0.625 = 56.25M, shown as 56.2M.
  const struct {
    float bytes, progress;
    const char *percent, *size;
  } cases[] = {{1000, 0.333f, "34%", "333.0B/1000B"},
               {3 * 1048576 + 5, 0.5f, "50%", "1.5M/3M"},
               {2048, 1, "100%", "2K/2K"},
               {90 << 20, 0.625f, "63%", "56.2M/90M"}};
  for (const auto& [bytes, progress, percent, size] : cases) {
    game.SendNotification(QVEventType::UPDATE_SRCBYTE, bytes);
    game.SendNotification(QVEventType::UPDATE_STATE, EUpdateState::Download);
    game.SendNotification(QVEventType::UPDATE_PROGRESS, progress);
    EXPECT_EQ(screen->perLbl->text, percent);
    EXPECT_EQ(screen->mbLbl->text, size);
    EXPECT_EQ(screen->slider->value(), progress);
  }
  shot("download");
}
