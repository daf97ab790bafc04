/*
 * Checks how bundles are found, loaded at once or in the background, shared, unloaded and pooled,
 * also when lists or bundles are damaged. The fixture writes a chain of small bundles with their
 * list, and Boot starts an application with only the loading systems and waits until it is ready.
 * Frame, Until and Wait first finish pending reads and then step the world, so results do not
 * depend on the speed of the disk. Warnings and errors gather in `log`.
 */
#include <filesystem>

#include "app/host/main.h"
#include "app/resources/atlas_service.h"
#include "app/resources/bundle_system.h"
#include "app/resources/installation.h"
#include "app/resources/resource_pool.h"
#include "app/resources/texture_service.h"
#include "app/resources/version.h"
#include "data/config/setup_config.h"
#include "data/record.h"
#include "engine/core/world.h"
#include "engine/platform/preferences.h"
#include "framework/task_system.h"
#include "tests/support/game_folders.h"

using namespace QV;

namespace testresources {

// An application with only the systems that load assets.
struct LoadingApplication : Game {
  RECORD(LoadingApplication)
  bool ready = false;
  // Turns true through the callback below, once the bundle system has been initialised, and Boot
  // waits for it.
  bool isReady() const override { return ready; }
  void addObjects() override {
    addObject(std::make_unique<TaskSystem>(), {.update = true});
    addObject(std::make_unique<AssetBundleSystem>(), {.init = true, .update = true})->setInitCallback([this] {
      ready = true;
    });
    addObject(std::make_unique<ResourcePoolSystem>(), {.update = true});
  }
};
REGISTER(LoadingApplication)

// With a few bundles: a.txt needs b.txt, and b.txt needs c.txt.
struct ResourcesTest : testing::Test, GameFolders {
  std::string log;
  Token token = LogWritten().Add([this](const LogEntry& entry) {
    if (entry.type != LogType::Plain) log += entry.message + "\n";
  });

  // Tests rely on this order: list[0] is c.txt, list[1] is b.txt, and Lamp comes last.
  ResourcesTest() {
    Put("c.txt", ".txt", "c");
    Put("b.txt", ".txt", "b", {"c.txt"});
    Put("a.txt", ".txt", "a", {"b.txt"});
    Put("Lamp", ".template", "{}");
    PutList("data");
  }
  // The listener writes to this fixture's `log`, so it is removed before the fixture goes.
  ~ResourcesTest() override { token.Remove(); }

  void Boot() {
    Object* boot = World::Get().Create("boot", nullptr, false);
    boot->Add<QVMain>()->gameType = "LoadingApplication";
    boot->SetActive(true);
    ASSERT_TRUE(Until([] { return Game::Get()->isReady(); }));
    // Drops messages from the start, so that tests can compare the whole log.
    log.clear();
  }
  static void Frame(double seconds = 0.001) {
    assets::FinishLoading();
    World::Get().Step(seconds);
  }
  // Gives up after 100 frames. They are 1 ms each, so at most 0.1 s passes and the times after
  // which bundles are unloaded are not reached.
  static bool Until(const std::function<bool()>& done) {
    for (int i = 0; i < 100 && !done(); ++i) Frame();
    return done();
  }
  // Takes four frames of 0.25 s for each second, which gives the regular cleaning many chances to
  // run.
  static void Wait(int seconds) {
    for (int i = 0; i < seconds * 4; ++i) Frame(0.25);
  }
  static AssetBundleSystem& Bundles() { return *AssetBundleSystem::Instance; }
  static std::shared_ptr<AssetBundleInfo> Loaded(const std::string& path) {
    return Bundles().GetBundleInfo(Full(path));
  }
};

}  // namespace testresources
using namespace testresources;

TEST_F(ResourcesTest, LoadsAtOnceWithDependencies) {
  // Before the game has started, loading fails with a message instead of waiting.
  EXPECT_FALSE(ResourceMgr::LoadSync("a.txt"));
  EXPECT_EQ(log, "AssetBundleManager haven't init\n");
  Boot();
  // Capital letters in the path make no difference: the same bundle is found as for "a.txt".
  const auto info = ResourceMgr::LoadSync("A.txt");
  ASSERT_TRUE(info);
  EXPECT_TRUE(Loaded("b.txt"));
  EXPECT_TRUE(Loaded("c.txt"));
  EXPECT_EQ(AssetAs<TextAsset>(info->mainObject())->bytes, "a");
  EXPECT_FALSE(info->bundle);  // closed, as its asset is loaded
  EXPECT_EQ(ResourceMgr::LoadSync("a.txt"), info);
  // An unknown path gives null here and writes nothing to the log.
  EXPECT_FALSE(ResourceMgr::LoadSync("unknown.txt"));
  EXPECT_EQ(log, "");
}

TEST_F(ResourcesTest, LoadsInTheBackgroundWithDependencies) {
  Boot();
  std::string answers;
  // Makes a callback that adds its name to `answers`, or "-" when it gets no bundle.
  const auto answer = [&](const char* name) {
    return [&, name](const std::shared_ptr<AssetBundleInfo>& info) { answers += info ? name : "-"; };
  };
  ResourceMgr::LoadAsync("a.txt", answer("1"));
  Token cancelled = ResourceMgr::LoadAsync("a.txt", answer("2"));
  ResourceMgr::LoadAsync("a.txt", answer("3"));
  ResourceMgr::LoadAsync("unknown.txt", answer("4"));
  EXPECT_TRUE(ResourceMgr::CancelLoad(cancelled));
  // A request can be cancelled once; the second try finds nothing.
  EXPECT_FALSE(ResourceMgr::CancelLoad(cancelled));
  EXPECT_EQ(answers, "");
  EXPECT_TRUE(Until([] { return !Bundles().isCurrentLoading(); }));
  // The unknown path has nothing to load, so it answers first. The others follow in the order of
  // their requests, without the cancelled one.
  EXPECT_EQ(answers, "-13");
  EXPECT_EQ(log, "Cant load AB : \n");
  // Three requests named a.txt, but b.txt is counted once, for the bundle that needs it.
  EXPECT_EQ(Loaded("b.txt")->refCount(), 1);
  EXPECT_EQ(Loaded("c.txt")->depChildren, std::vector{assets::BundleName(Full("b.txt"))});

  // Assets that are already loaded are returned in the next frame.
  answers.clear();
  const Token again = ResourceMgr::LoadAsync("a.txt", answer("5"));
  EXPECT_EQ(answers, "");
  Frame();
  EXPECT_EQ(answers, "5");
  // It has been answered, so there is nothing left to cancel.
  EXPECT_FALSE(ResourceMgr::CancelLoad(again));
}

TEST_F(ResourcesTest, BothWaysOfLoadingShareTheBundle) {
  Boot();
  std::vector<std::shared_ptr<AssetBundleInfo>> answers;
  const auto keep = [&](const std::shared_ptr<AssetBundleInfo>& info) { answers.push_back(info); };
  ResourceMgr::LoadAsync("a.txt", keep);
  // Steps the world without finishing the reads, so the background load is still under way when
  // LoadSync asks for the same bundle.
  World::Get().Step(0.001);  // loading has begun
  const auto atOnce = ResourceMgr::LoadSync("a.txt");
  // The waiting callback was answered within LoadSync, with no further frame.
  ASSERT_EQ(answers.size(), 1u);
  const auto first = ResourceMgr::LoadSync("Lamp");
  ResourceMgr::LoadAsync("Lamp", keep);
  EXPECT_TRUE(Until([] { return !Bundles().isCurrentLoading(); }));
  // Extra frames would show a callback that is called twice.
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_EQ(answers, (std::vector{atOnce, first}));
}

TEST_F(ResourcesTest, UrgentLoadsComeFirst) {
  MobileAssetBundleLoader a, b, c;
  a.setPrority(3);
  b.setPrority(3);
  c.setPrority(5);
  // With equal priority, a goes before b; c has a higher one and overtakes both.
  EXPECT_TRUE(a.IsBefore(b));
  EXPECT_TRUE(c.IsBefore(a));
  a.depLoaders = {std::make_shared<MissAssetBundleLoader>(), std::make_shared<MissAssetBundleLoader>()};
  a.depLoaders[1]->setPrority(7);
  // Raising a loader raises those it depends on, or it would wait for less urgent ones. The second
  // already has 7 and is not lowered to 6.
  a.setPrority(6);
  EXPECT_EQ(a.depLoaders[0]->prority(), 6);
  EXPECT_EQ(a.depLoaders[1]->prority(), 7);
}

TEST_F(ResourcesTest, UnloadsWhatNobodyNeeds) {
  Boot();
  ResourceMgr::LoadAsync("a.txt", [](const auto&) {});
  Object* lamp = nullptr;
  ResourceMgr::LoadAsync("Lamp", [&](const auto& info) { lamp = info->Instantiate({1, 2}, {}, false); });
  ASSERT_TRUE(Until([&] { return lamp && !Bundles().isCurrentLoading(); }));
  EXPECT_EQ(lamp->position(), (Vec3{1, 2}));
  EXPECT_FALSE(lamp->activeSelf());
  // Holding the info does not keep the bundle loaded; it only lets the test look at it after
  // unloading.
  const auto late = Loaded("a.txt");
  // After four seconds the unused bundle is still there; eight more are enough for the whole chain
  // to go.
  Wait(4);
  EXPECT_TRUE(Loaded("a.txt"));
  Wait(8);
  for (const char* gone : {"a.txt", "b.txt", "c.txt"}) EXPECT_FALSE(Loaded(gone)) << gone;
  // The object made from it still lives, so this bundle stays until the object is destroyed.
  EXPECT_TRUE(Loaded("Lamp"));
  Destroy(lamp);
  Wait(6);
  EXPECT_FALSE(Loaded("Lamp"));

  late->Retain();  // has no effect after unloading
  EXPECT_EQ(AssetAs<TextAsset>(late->mainObject())->bytes, "a");
  // A new load makes a new info and does not revive the old one.
  EXPECT_NE(ResourceMgr::LoadSync("a.txt"), late);
}

TEST_F(ResourcesTest, UnloadsTwentyBundlesAtATime) {
  for (int i = 0; i < 25; ++i) Put(std::to_string(i) + ".txt", ".txt", "");
  PutList("data");
  Boot();
  for (int i = 0; i < 25; ++i) ResourceMgr::LoadSync(std::to_string(i) + ".txt");
  const auto left = [] {
    int count = 0;
    for (int i = 0; i < 25; ++i) count += Loaded(std::to_string(i) + ".txt") != nullptr;
    return count;
  };
  // A single long step allows one cleaning, which takes 20 of the 25 bundles and leaves 5. The
  // direct call below takes the rest.
  World::Get().Step(5.1);
  EXPECT_EQ(left(), 5);
  Bundles().UnloadUnusedBundle();
  EXPECT_EQ(left(), 0);
}

TEST_F(ResourcesTest, AnUpdatedListCountsUntilTheGameIsNewer) {
  const struct {
    bool openHotfix;
    const char* resources;
    bool updated;
  } cases[] = {
      {true, "1.0.2.0", true}, {false, "1.0.2.0", false}, {true, "0.9.9.9", false}, {true, "", false}};
  for (const auto& [openHotfix, resources, updated] : cases) {
    ResetWorld();
    // The additional bundle is written to the list in "save" only and then taken out again, so
    // finding its name tells which list was read.
    list.push_back({"new.txt", assets::BundleName(Full("new.txt")), "", {}});
    PutList("save");
    list.pop_back();
    preferences::Set("ResourceVersion", resources);
    const auto config = std::make_shared<SetupConfig>();
    config->openHotfix = openHotfix;
    config->versionId = "1.0.0.0";
    WriteFile(folder + "/data/Data/config.gdata", data::WriteRecord(config));
    // Runs after the version and the setup are written and before the game starts, since the start
    // reads the list.
    installation::Recover();
    Boot();
    const std::string shortName = assets::ShortName(Full("new.txt"));
    EXPECT_EQ(!Bundles().GetAssetBundleFullName(shortName).empty(), updated) << resources;
  }
  // The first three numbers have 12 bits each and the last one the lowest 28, so versions compare
  // as plain integers. 4096 needs 13 bits and makes the whole version 0. A fifth number is
  // ignored, but other text after the fourth is an error.
  EXPECT_EQ(VersionNumber("1.2.3.4"), (1ull << 52) + (2ull << 40) + (3ull << 28) + 4);
  EXPECT_EQ(VersionNumber("1.2.3.4.5"), VersionNumber("1.2.3.4"));
  for (const char* wrong : {"", "1.2.3", "1.2.3.x", "4096.0.0.0", "1.2.3.4./../../x"})
    EXPECT_EQ(VersionNumber(wrong), 0u) << wrong;
}

TEST_F(ResourcesTest, DamagedListsKeepWhatCameBefore) {
  const std::string binary = pack::BinaryList(list), text = pack::TextList(list);
  const std::string first = list.front().file, last = list.back().file;
  // Gives the bytes to a new system and returns the first letter of each bundle it knows, or "-"
  // for a missing one. " logged" follows if anything was reported.
  const auto read = [this](const std::string& bytes) {
    AssetBundleSystem system;
    log.clear();
    system.Init(bytes);
    std::string found;
    for (const pack::ListedBundle& bundle : list)
      found += system.depInfoReader().GetAssetBundleInfo(bundle.file) ? bundle.path[0] : '-';
    return found + (log.empty() ? "" : " logged");
  };
  EXPECT_EQ(read(binary), "cbaL");
  EXPECT_EQ(read(text), "cbaL");
  EXPECT_EQ(read(text.substr(0, text.size() - 1)), "cbaL");  // without the last separator
  // Only the entry that was cut is lost; the three before it remain.
  EXPECT_EQ(read(binary.substr(0, binary.size() - 1)), "cba- logged");
  EXPECT_EQ(read(text.substr(0, text.size() - 4)), "cba- logged");
  std::string noName = binary;
  // The length 12 is needed, because the text contains zero bytes and would otherwise end at the
  // first.
  noName.replace(binary.size() - 8, 8, std::string("\0\0\0\0\1\0\0\0\x7f\0\0\0", 12));
  EXPECT_EQ(read(noName), "cba- logged");
  EXPECT_EQ(read("ABDB\xff\xff\xff\xff"), "---- logged");
  EXPECT_EQ(read("no list"), "----");

  // c.txt now needs a.txt, which needs b.txt, which needs c.txt. The circle is reported, all
  // entries stay, and loading a.txt still comes to an end.
  list.front().needs = {"a.txt"};  // a circular dependency
  EXPECT_EQ(read(pack::BinaryList(list)), "cbaL logged");
  PutList("data");
  Boot();
  EXPECT_TRUE(ResourceMgr::LoadSync("a.txt"));
}

TEST_F(ResourcesTest, DamagedBundlesHoldNothing) {
  WriteFile(folder + "/data/AssetBundles/" + list[0].file, "damaged");
  std::filesystem::remove(folder + "/data/AssetBundles/" + list[1].file);
  Boot();
  std::string answers;
  for (const char* path : {"c.txt", "b.txt"})
    ResourceMgr::LoadAsync(path, [&](const auto& info) {
      answers += info ? info->mainObject() ? "asset " : "empty " : "none ";
    });
  EXPECT_TRUE(Until([] { return !Bundles().isCurrentLoading(); }));
  // A damaged bundle still gives an info, but one without an asset. A missing file gives none, so
  // callbacks have to check both.
  EXPECT_EQ(answers, "empty none ");

  // An update may bring what was missing.
  assets::UseUpdates(true);
  WriteFile(folder + "/save/AssetBundles/" + list[1].file, Bundle::Encode({{"b.txt", ".txt", {}, "new"}}));
  // The list is read again before b.txt is asked for a second time, now with the updates in use.
  Bundles().Init(pack::BinaryList(list));
  answers.clear();
  ResourceMgr::LoadAsync("b.txt",
                         [&](const auto& info) { answers = AssetAs<TextAsset>(info->mainObject())->bytes; });
  EXPECT_TRUE(Until([] { return !Bundles().isCurrentLoading(); }));
  EXPECT_EQ(answers, "new");

  EXPECT_FALSE(AtlasService::Instance()->GetAtlas("UI"));
  EXPECT_FALSE(TextureService::Instance()->LoadTexture("a.png"));
}

TEST_F(ResourcesTest, PoolKeepsWhatWasAskedForLately) {
  Boot();
  ResourcePoolSystem& pools = *ResourcePoolSystem::Get();
  std::vector<Object*> made;
  const auto keep = [&](const Value& object) { made.push_back(object.As<Object*>()); };
  pools.requestResource("Lamp", keep);
  // Cancelled while the template is still loading, so only the first request makes an object.
  pools.requestResource("Lamp", keep)->cancelRequest();
  EXPECT_TRUE(Until([] { return !Bundles().isCurrentLoading(); }));
  ASSERT_EQ(made.size(), 1u);
  EXPECT_EQ(made[0]->name, "Lamp");

  pools.requestResource("Lamp", keep);
  pools.requestResource("Lamp", keep)->cancelRequest();  // no effect: the template is loaded
  // Even with the template loaded, the objects come in the next frame, as with LoadAsync.
  EXPECT_EQ(made.size(), 1u);
  Frame();
  ASSERT_EQ(made.size(), 3u);
  EXPECT_NE(made[1], made[2]);

  // getObject answers at once: a new object for a template, the asset itself for other files, and
  // an empty value for an unknown path.
  EXPECT_TRUE(pools.getObject("Lamp").As<Object*>());
  EXPECT_TRUE(pools.getObject("a.txt").As<std::shared_ptr<Asset>>());
  EXPECT_TRUE(pools.getObject("unknown").Empty());
  // With the files gone, the last check can succeed only if the pool has kept the template,
  // although its objects were destroyed 14 seconds before.
  std::filesystem::remove_all(folder + "/data");
  for (Object* object : made) Destroy(object);
  Wait(14);
  EXPECT_FALSE(pools.getObject("Lamp").Empty());
}
