/*
 * Exercises saving and loading against real files in a temporary folder: a test plays, saves,
 * simulates a restart and then checks what was read back. The fixture Saves redirects the save
 * folder and replaces two operations, so that a mission name and a copy of the current save are at
 * hand without a running scene. The tests cover damaged, unreachable and moved files as well as
 * settings. The last test starts this same executable as a second program, kills it while it saves
 * and checks that the file still holds one complete save.
 */
#include "data/save/save_service.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <thread>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "engine/assets/assets.h"
#include "engine/core/patch.h"
#include "engine/core/random.h"
#include "framework/helper/ld_utils.h"
#include "framework/helper/qv_helper.h"
#include "story/world/scene_proxy.h"

using namespace QV;
namespace fs = std::filesystem;

namespace {

// Stands in for an operation: Call ignores its arguments and asks the function anew each time, so
// an answer can change during a test. Run ends at once without doing anything.
struct Answering : Patch {
  std::function<Value()> answer;
  explicit Answering(std::function<Value()> answer) : answer(std::move(answer)) {}
  Value Call(std::span<const Value>) override { return answer(); }
  Routine Run(std::vector<Value>) override { co_return; }
};

struct Saves : testing::Test {
  // Initialised before the constructor body calls SetFolders, so `before` still holds the old save
  // folder, which the destructor puts back.
  const std::string data = assets::DataFolder(), before = assets::SaveFolder();
  const fs::path folder = testing::TempDir() + "saves";
  const fs::path saveFile = folder / "完整存档.gsave", settingsFile = folder / "setUp.gparam";
  std::string mission = "寻找酒馆";  // the current mission
  Game game;
  SceneProxy* proxy = nullptr;

  Saves() {
    assets::SetFolders(data, folder);
    QVConfig::setupConfig = std::make_shared<SetupConfig>();
    game.RegisterProxy(std::make_unique<SceneProxy>());
    proxy = SceneProxy::Get();
    // The lambda reads `mission` when it is called, so a test changes the current mission simply
    // by assigning to the member.
    findOperations("QV.TrackMgr.MainMissionTip")[0]->Replace(
        std::make_unique<Answering>([this] { return Value(mission); }));
    // Replaces CopySave, which takes a picture of the room: there is none here.
    findOperations("QV.SceneProxy.CopySave")[0]->Replace(std::make_unique<Answering>([this] {
      // The clone lets Manual change id and name without touching the save that is being played.
      // Without a valid save the answer is an empty Value.
      const bool onMap = proxy->saveData && proxy->saveData->CheckValid();
      return onMap ? Value(QVHelper::DepthClone(proxy->saveData)) : Value();
    }));
  }
  ~Saves() override {
    assets::SetFolders(data, before);
    fs::remove_all(folder);
  }

  SaveService& Service() { return *SaveService::Instance(); }
  // Simulates a restart of the program.
  SaveService& Restart() {
    // Service() must be asked again after this, since references taken before point to the
    // destroyed service. Init then reads the files afresh.
    World::Get().DestroyNow(&Service().object());
    Service().Init();
    return Service();
  }
  // Only the first call creates save data. Later ones keep it and exchange the map alone, as when
  // the player walks on.
  void Play(EGameMap map) {
    if (!proxy->saveData) proxy->SetSaveData(Service().GetSaveNew());
    proxy->saveData->originMapData = std::make_shared<TempMapData>();
    proxy->saveData->originMapData->mapId = map;
  }
  // Needs a Play before it: otherwise CopySave has nothing to copy and there is no save to put the
  // id on.
  std::shared_ptr<SaveData> Manual(std::uint32_t id) {
    auto save = proxy->CopySave();
    save->saveInfo.id = id;
    save->saveInfo.name = "手动";
    return save;
  }
  std::size_t SetAside() {
    // The empty braces become a default directory_iterator, which is the end of the range. The
    // folder must exist, or opening it throws.
    return std::count_if(fs::directory_iterator(folder), {}, [](const auto& file) {
      return file.path().string().find(".damaged") != std::string::npos;
    });
  }
};

}  // namespace

TEST_F(Saves, AManualSaveIsInTheFileAtOnce) {
  Play(EGameMap::生活区);
  EXPECT_FALSE(Service().CheckSaveFileExist());
  EXPECT_TRUE(Service().SaveFixed(Manual(3)));
  EXPECT_TRUE(Restart().CheckSaveFileExist());
  ASSERT_TRUE(Service().GetSave(3));
  EXPECT_EQ(Service().GetSave(3)->originMapData->mapId, EGameMap::生活区);
  EXPECT_EQ(Service().GetSave(7), nullptr);
}

TEST_F(Saves, AnAutomaticSaveIsInTheFileAtOnce) {
  // A stale count must not carry over: the first Play makes new save data, and that sets it back
  // to 0.
  SaveService::saveTimeCount = 601;  // of the game before
  Play(EGameMap::关卡1_1);
  EXPECT_EQ(SaveService::saveTimeCount, 0);
  SaveService::saveTimeCount = 601;
  Service().SaveDefault();
  EXPECT_EQ(SaveService::saveTimeCount, 0);
  EXPECT_TRUE(fs::exists(saveFile));
  Play(EGameMap::关卡1_2);
  Service().SaveDefault();
  // With the file gone, a success that leaves it missing shows that SaveGameData wrote nothing,
  // because no change was pending.
  fs::remove(saveFile);
  EXPECT_TRUE(Service().SaveGameData());  // nothing new to save
  EXPECT_FALSE(fs::exists(saveFile));

  Service().SaveDefault();
  World::Get().Quit();
  ResetWorld();
  Service().Init();
  ASSERT_TRUE(Service().DefaultSave());
  EXPECT_EQ(Service().DefaultSave()->originMapData->mapId, EGameMap::关卡1_2);
  EXPECT_EQ(Service().DefaultSave()->saveInfo.name, mission);
}

TEST_F(Saves, ADeadHeroLivesAgain) {  // older versions could save him
  Play(EGameMap::生活区);
  proxy->saveData->OpenCharacter(1);
  proxy->GetPlayerInfo(EPlayerId::瓦德)->attr.HP = 0;
  // Handing over the same data again is enough, as SetSaveData itself raises the 0 to 1.
  proxy->SetSaveData(proxy->saveData);
  EXPECT_EQ(proxy->GetPlayerInfo(EPlayerId::瓦德)->attr.HP, 1);
}

TEST_F(Saves, AnAutomaticSaveWithoutMissionKeepsTheOneBefore) {
  mission.clear();
  Play(EGameMap::关卡1_1);
  Service().ForceExportData();
  EXPECT_EQ(Restart().DefaultSave(), nullptr);
  mission = "寻找酒馆";
  Service().SaveDefault();
  // From here the default save must stay as it is: the export on map 关卡1_2 has no mission, so
  // 关卡1_1 is still found after the restart.
  mission.clear();
  Play(EGameMap::关卡1_2);
  Service().ForceExportData();
  ASSERT_TRUE(Restart().DefaultSave());
  EXPECT_EQ(Service().DefaultSave()->originMapData->mapId, EGameMap::关卡1_1);
}

TEST_F(Saves, AFailureIsNoSuccess) {
  Play(EGameMap::生活区);
  // A folder that isn't empty occupies the path of the file, so it can neither be written nor be
  // replaced by a file. The save stays pending, which is why SaveGameData fails too.
  fs::create_directories(saveFile / "in the way");
  EXPECT_FALSE(Service().SaveFixed(Manual(1)));
  EXPECT_FALSE(Service().SaveGameData());
  fs::remove_all(saveFile);
  World::Get().Pause(true);  // tries again, since a phone may end the game now
  EXPECT_TRUE(fs::exists(saveFile));
  EXPECT_TRUE(Service().SaveGameData());
  EXPECT_TRUE(Restart().GetSave(1));
}

TEST_F(Saves, DamagedFilesAreSetAside) {
  // Each round sets both files aside, which makes 2 and then 4. The second round shows that copies
  // set aside earlier aren't overwritten.
  for (const std::size_t times : {1, 2}) {
    for (const fs::path& file : {saveFile, settingsFile}) WriteFile(file, "no record");
    Restart();
    EXPECT_EQ(SetAside(), 2 * times);
    EXPECT_FALSE(Service().CheckSaveFileExist());
    EXPECT_EQ(Service().settingData->volumeBgm, 1);
  }
  WriteFile(saveFile, "");
  // Resizing leaves a sparse file of 1 TiB. It has to be refused without being read into memory,
  // and it becomes the fifth file set aside.
  fs::resize_file(saveFile, 1ull << 40);  // more than the memory, though nearly nothing on the disk
  Restart();
  EXPECT_EQ(SetAside(), 5u);
}

TEST_F(Saves, FilesOutOfReachStayWhereTheyAre) {
  for (const fs::path& file : {saveFile, settingsFile}) {
    fs::create_directories(file);  // a folder cannot be read as a file
    // Being unreadable is no proof of damage, so loading has to throw instead of renaming the file
    // or starting empty.
    EXPECT_THROW(Restart(), UnreadableFile);
    EXPECT_EQ(SetAside(), 0u);
    fs::remove(file);
  }
  // The target doesn't exist, so fs::exists would say false for this link. It must not be taken
  // for a first start without saves.
  fs::create_symlink("disk/file", saveFile);  // its disk may be missing
  EXPECT_THROW(Restart(), UnreadableFile);
  fs::remove_all(folder);
  fs::create_directory_symlink("disk/folder", folder);
  EXPECT_THROW(Restart(), UnreadableFile);
  // Removes the link itself. A folder that is simply absent is an ordinary first start, so the
  // last Restart must not throw.
  fs::remove(folder);
  Restart();
}

TEST_F(Saves, ThoseOfADiskThatWasMissingAreKept) {
  Play(EGameMap::生活区);
  Service().SaveDefault();
  Service().SaveFixed(Manual(1));
  const fs::path away = folder.string() + " elsewhere";
  fs::rename(folder, away);
  Restart();
  // The service started empty, while the returning file holds the automatic save and a manual one
  // with id 1. The new save with id 1 is added beside them, and repeating it adds nothing: 2 + 1 =
  // 3.
  fs::rename(away, folder);
  Service().SaveFixed(Manual(1));
  Service().SaveFixed(Manual(1));
  EXPECT_EQ(Restart().gameData->saveDic.size(), 3u);

  Operation& read = *findOperations("QV.QVConfig.ImportSaveData")[0];
  // The read yields an empty GameSave although the file holds three entries. The next save must
  // keep those and add its own, which makes 4.
  read.Replace(std::make_unique<Answering>([] { return Value(std::make_shared<GameSave>()); }));
  Restart();  // the disk is back a moment after the file was read
  read.Replace(nullptr);
  Service().SaveFixed(Manual(1));
  EXPECT_EQ(Restart().gameData->saveDic.size(), 4u);
}

TEST_F(Saves, SettingsHold) {
  auto settings = std::make_shared<SettingData>();
  settings->fullScreen = false;
  settings->volumeBgm = 0.25f;
  settings->playSpeed = 1.5f;
  Service().settingData = settings;
  Service().SaveSettingData();
  Restart();
  EXPECT_FALSE(Service().settingData->fullScreen);
  EXPECT_EQ(Service().settingData->volumeBgm, 0.25f);
  EXPECT_EQ(World::Get().timeScale(), 1.5f);

  // 1e-30 and 1e9 are positive and finite, so testing for just that would let them through. All
  // six values come back as 1.
  for (const float speed : {0.0f, -1.0f, 1e-30f, 1e9f, NAN, INFINITY}) {
    Service().settingData->playSpeed = speed;
    Service().SaveSettingData();
    EXPECT_EQ(Restart().settingData->playSpeed, 1) << speed;
  }
  // Settings with this version aren't used: the volume is the default 1, not the stored 0.25.
  // Quitting must leave the file byte for byte as it was.
  Service().settingData->version = 2;
  Service().SaveSettingData();
  EXPECT_EQ(Restart().settingData->volumeBgm, 1);
  std::string before, after;
  ReadFile(settingsFile, before);
  Service().OnQuit();
  ReadFile(settingsFile, after);
  EXPECT_EQ(after, before) << "a newer build's";
}

TEST_F(Saves, TheConfirmingButtonIsKeptWithThem) {
  Service().gameData->confirmStyle = EConfirmStyle::B确认A取消;
  Service().ForceExportData();
  EXPECT_EQ(Restart().GetConfirmStyle(), EConfirmStyle::B确认A取消);
}

// --- Killed while it saves

namespace {

constexpr std::uint32_t kEntries = 10'000;
constexpr int kTold = 3;                              // file descriptor for the numbers of finished saves
constexpr const char* kFolder = "SAVES_OF_THE_TEST";  // environment variable with the folder of the saves

// Returns the number of a save. All entries must contain it: so a mixture of two saves is noticed.
std::uint32_t NumberOf(const SaveData& save) {
  // Save 7 holds 70,000 to 79,999, and each of these divided by 10,000 gives 7. An entry from
  // another save would give another number.
  EXPECT_EQ(save.dialogAppeared.size(), kEntries);
  std::uint32_t number = *save.dialogAppeared.begin() / kEntries;
  for (const std::uint32_t entry : save.dialogAppeared) EXPECT_EQ(entry / kEntries, number);
  return number;
}

}  // namespace

// The program that SurviveAKill starts and kills: saves again and again, and reports the number of each save.
TEST(SavesProgram, DISABLED_Runs) {
  assets::SetFolders(assets::DataFolder(), std::getenv(kFolder));
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  SaveService& service = *SaveService::Instance();
  service.Init();
  const auto last = service.GetSave(1);
  // Continues after the number found in the file, so the numbers keep rising from one killed run
  // to the next.
  for (std::uint32_t number = last ? NumberOf(*last) + 1 : 1;; ++number) {
    const auto save = service.GetSaveNew();
    save->saveInfo.id = 1;
    for (std::uint32_t i = 0; i < kEntries; ++i) save->dialogAppeared.insert(number * kEntries + i);
    if (!service.SaveFixed(save)) std::abort();
    // Reported only after SaveFixed has returned. A kill between the two leaves the file one save
    // ahead of the last number told.
    if (write(kTold, &number, sizeof number) != sizeof number) std::abort();
  }
}

TEST_F(Saves, SurviveAKill) {
  setenv(kFolder, folder.c_str(), 1);
  for (const char* sharing : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"})
    unsetenv(sharing);  // else this one test may belong to another shard
  // GoogleTest skips names beginning with DISABLED_, which keeps the endless loop out of normal
  // runs, so the second flag is needed here.
  const char* arguments[] = {"tests", "--gtest_filter=SavesProgram.*", "--gtest_also_run_disabled_tests",
                             nullptr};
  std::uint32_t newer = 0;
  for (int kill = 0; kill < 40; ++kill) {
    int told[2];
    // O_CLOEXEC closes both ends in the started program, leaving it only the copy that dup2 makes
    // at kTold.
    ASSERT_EQ(pipe2(told, O_CLOEXEC), 0);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_adddup2(&actions, told[1], kTold);
    pid_t program;
    ASSERT_EQ(
        posix_spawn(&program, "/proc/self/exe", &actions, nullptr, const_cast<char**>(arguments), environ),
        0);
    posix_spawn_file_actions_destroy(&actions);
    // While this process held a writing end itself, the reading loop below would never see the end
    // of the pipe.
    close(told[1]);
    std::uint32_t number = 0;
    // Waits for the first finished save, so there is a file to check. If the program aborts
    // earlier, the read returns 0 and the test fails.
    ASSERT_EQ(read(told[0], &number, sizeof number), static_cast<ssize_t>(sizeof number));
    // Up to 20 milliseconds, so that the kills hit different moments of a save.
    std::this_thread::sleep_for(std::chrono::microseconds(Random(0, 20'000)));
    ::kill(program, SIGKILL);
    waitpid(program, nullptr, 0);
    // Empties the pipe. The final read returns 0 and leaves `number` at the last save reported.
    while (read(told[0], &number, sizeof number) > 0) {
    }
    close(told[0]);

    const auto save = Restart().GetSave(1);
    ASSERT_TRUE(save);
    const std::uint32_t found = NumberOf(*save);
    // After a report of 12 the file may hold 12, or 13 if the kill came before the next report. A
    // lower number would be a lost save.
    EXPECT_TRUE(found == number || found == number + 1) << found << " after " << number;
    newer += found > number;
  }
  EXPECT_EQ(SetAside(), 0u);
  RecordProperty("newer", static_cast<int>(newer));
}
