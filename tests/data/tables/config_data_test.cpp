/*
 * Checks how rows of configuration tables get from stored bytes into ConfigDataManager, and what
 * TableService and QVConfig derive from configuration. Load writes rows as a record and hands the
 * bytes to LoadConfig, so the tests pass through the same reading code as a table file.
 * ConfigDataTest collects the log meanwhile, because most faults in a table are reported there and
 * not thrown. TableServiceTest builds on it and puts questions to the tables it has loaded.
 */
#include "data/tables/config_data.h"

#include <filesystem>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/record.h"
#include "data/tables/config_collect.h"
#include "data/tables/table_service.h"
#include "framework/helper/ld_utils.h"
#include "tests/data/row.h"

using namespace QV;

namespace {

using Records = Array<std::shared_ptr<Record>>;

// Loads these rows as if they came from the table's file.
template <class T>
float Load(const Records& rows) {
  auto file = std::make_shared<TextAsset>();
  file->bytes = data::WriteRecord(rows);
  LoadConfig config(&T::description());
  // Called directly in place of load(), which would look for the table's file. The progress
  // returned is 1 once the rows are in.
  config.DataCallBackHandler(file);
  return config.getLoadProgress();
}

struct ConfigDataTest : testing::Test {
  std::string log;
  // The handler captures `this`, so the destructor has to remove it before the fixture is gone.
  Token token = LogWritten().Add([this](const LogEntry& entry) { log += entry.message + "\n"; });
  ~ConfigDataTest() override { token.Remove(); }
  // Hands over the messages and empties the log, so each check sees only what was written since
  // the one before.
  std::string Log() { return std::exchange(log, ""); }
};

}  // namespace

TEST_F(ConfigDataTest, FindsRowsInTheirOrder) {
  // Id 3 comes before id 1 on purpose: both the array and the dictionary must keep the order of
  // the rows and not sort by id.
  EXPECT_EQ(Load<ItemTable>({Row<ItemTable>(3), Row<ItemTable>(1, [](ItemTable& r) { r.iconName = "酒"; })}),
            1);
  ASSERT_TRUE(ConfigDataManager::GetDataById<ItemTable>(1));
  EXPECT_EQ(ConfigDataManager::GetDataById<ItemTable>(1)->iconName, "酒");
  const auto rows = ConfigDataManager::GetDataArrByName<ItemTable>();
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0]->id, 3u);
  EXPECT_EQ(ConfigDataManager::GetDataDictionary(&ItemTable::description())->begin()->key, 3u);
  EXPECT_EQ(Log(), "");

  EXPECT_FALSE(ConfigDataManager::GetDataById<ItemTable>(99));
  EXPECT_EQ(Log(), "ItemTable can not found this id:99\n");
  EXPECT_FALSE(ConfigDataManager::GetDataArrByName("DiruSkillTable"));
  EXPECT_EQ(Log(), "can not found this table:DiruSkillTable\n");
}

TEST_F(ConfigDataTest, LogsWhatIsWrongWithATable) {
  // A repeated id costs the table its dictionary, while the array keeps both rows and loading
  // still counts as complete.
  EXPECT_EQ(Load<ItemTable>({Row<ItemTable>(7), Row<ItemTable>(7)}), 1);
  EXPECT_EQ(Log(), "ItemTable holds the id 7 twice\n");
  EXPECT_EQ(ConfigDataManager::GetDataArrByName<ItemTable>().size(), 2u);
  EXPECT_FALSE(ConfigDataManager::GetDataDictionary(&ItemTable::description()));

  // The ItemTable row is left out, so one of the two rows remains.
  Load<MapTable>({Row<MapTable>(1), Row<ItemTable>(2)});
  EXPECT_EQ(Log(), "MapTable holds something that is no row\n");
  EXPECT_EQ(ConfigDataManager::GetDataArrByName<MapTable>().size(), 1u);
  // Loading a table a second time is logged, yet its new row can be found.
  Load<MapTable>({Row<MapTable>(5)});
  EXPECT_EQ(Log(), "table is contain same the key:MapTable\n");
  EXPECT_TRUE(ConfigDataManager::GetDataById<MapTable>(5));

  auto damaged = std::make_shared<TextAsset>();
  // Bytes that are no record must not make the handler throw; a message naming the table is all
  // that happens.
  damaged->bytes = "no table";
  LoadConfig(&TextTable::description()).DataCallBackHandler(damaged);
  EXPECT_THAT(Log(), testing::HasSubstr("TextTable"));
  LoadConfig missing(&TextTable::description());
  missing.load();
  // Progress stays at one half when the file can't be found, so whoever waits for 1 would wait
  // forever.
  EXPECT_EQ(missing.getLoadProgress(), 0.5f);
  EXPECT_THAT(Log(), testing::HasSubstr("can not found this table:TextTable"));
}

TEST(Tables, StoredLikeTheirColumns) {
  const auto& tables = ConfigCollect::CONFIG_ARRAY;
  EXPECT_EQ(tables.size(), 44u);
  std::string names;
  for (const Field& field : AudioTable::description().Fields()) names += field.name + " ";
  EXPECT_EQ(names, "_id _type _defaultVolume _name _pathPrefix _fileType _note ");
  EXPECT_THAT(data::ShowRecord(data::WriteRecord(Records{Row<ZhCNTable>(1)})),
              testing::AllOf(testing::HasSubstr("ZhCNTable"), testing::HasSubstr("_Content")));
}

TEST(Tables, EnemiesGrow) {
  EnemyTable enemy;
  // Level n adds the growth n - 1 times. At level 3 the blood is 100 + 2 * 20 = 140 and the
  // interval 5 + 2 * -0.5 = 4: the reduction is stored as a negative number and added. At level 1
  // nothing changes.
  enemy.id = 1001, enemy.blood = 100, enemy.keReturnInterval = 5, enemy.moveSpeed = 3;
  EnemyLevelTable level;
  level.hpAdd = 20, level.keReturnIntervalReduce = -0.5f;
  EXPECT_EQ(EnemyTableFix(enemy, level, 1).blood, 100u);
  const EnemyTableFix third(enemy, level, 3);
  EXPECT_EQ(third.blood, 140u);
  EXPECT_EQ(third.keReturnInterval, 4);
  EXPECT_EQ(third.moveSpeed, 3);
}

struct TableServiceTest : ConfigDataTest {
  TableService& tables = *TableService::Instance();
};

TEST_F(TableServiceTest, Tuning) {
  EXPECT_EQ(tables.GetDiruDefendHpLine(), 0);  // no other test may ask for it: it is logged only once
  EXPECT_THAT(Log(), testing::HasSubstr("DiruDefendHpLine"));
  const auto value = [](std::uint32_t id, const char* key, const char* text) {
    return Row<ValueTable>(id, [=](ValueTable& row) { row.keyName = key, row.value = text; });
  };
  // KeMax occurs twice and the first row wins, giving 100 and not 7. The text "abc" is no number
  // and reads as 0.
  Load<ValueTable>({value(1, "KeMax", "100"), value(2, "KeHpRate", "0.25"), value(3, "KeMax", "7"),
                    value(4, "LacerationHarm", "abc")});
  tables.LoadValueTable();
  // The repeated call must not report the double key again, as the log is expected to hold the
  // message once.
  tables.LoadValueTable();
  EXPECT_EQ(Log(), "ValueTable holds KeMax twice\n");
  EXPECT_EQ(tables.GetKeMax(), 100);
  EXPECT_EQ(tables.GetKeHpRate(), 0.25f);
  EXPECT_EQ(tables.GetLacerationHarm(), 0);
}

TEST_F(TableServiceTest, AnswersQuestionsToTables) {
  Load<MaterialTable>({Row<MaterialTable>(5)});
  // Id 5 is now in both tables, and the material is the one that counts. Id 6 is only a
  // consumable, and 7 is in neither.
  Load<ConsumeTable>({Row<ConsumeTable>(5), Row<ConsumeTable>(6)});
  EXPECT_EQ(tables.GetItemtypeByItemId(5), EItemType::材料);
  EXPECT_EQ(tables.GetItemtypeByItemId(6), EItemType::消耗);
  EXPECT_EQ(tables.GetItemtypeByItemId(7), EItemType::None);

  const auto line = [](std::uint32_t id, std::uint32_t index) {
    return Row<DialogTable>(id, [=](DialogTable& row) { row.index = index; });
  };
  // A row that matches both id and index is preferred, so (5, 9) gives row 5. Row 6 has index 8,
  // so (6, 9) falls back to the first row with index 9, which is row 1. No row has index 7.
  Load<DialogTable>({line(1, 9), line(5, 9), line(6, 8)});
  EXPECT_EQ(tables.GetDialogTableByIndex(5, 9)->id, 5u);
  EXPECT_EQ(tables.GetDialogTableByIndex(6, 9)->id, 1u);
  EXPECT_FALSE(tables.GetDialogTableByIndex(6, 7));

  // -1u is what the argument -1 becomes when converted to unsigned, so a plain comparison would
  // find this row. The answer must be empty all the same.
  Load<PlayerLevelTable>({Row<PlayerLevelTable>(1, [](PlayerLevelTable& row) { row.characterId = -1u; })});
  EXPECT_TRUE(TableService::GetPlayerLevelTable(-1).empty());
}

TEST(QVConfig, Names) {
  // Thousands give the chapter: 999 is still the prologue, 1000 the first chapter. The number for
  // the global file differs: 99000 for missions but 9000 for flows, where 99000 is an ordinary
  // chapter 99.
  EXPECT_EQ(QVConfig::GetMissionFileName(999), "序章");
  EXPECT_EQ(QVConfig::GetMissionFileName(1000), "第1章");
  EXPECT_EQ(QVConfig::GetMissionFileName(99000), "全局");
  EXPECT_EQ(QVConfig::GetFlowFileName(9000), "全局");
  EXPECT_EQ(QVConfig::GetFlowFileName(99000), "第99章");

  const auto guide = [](EGameGuide guide) { return QVConfig::GetGuideTexturePath(guide); };
  EXPECT_EQ(guide(EGameGuide::移动交互), "Texture\\教程\\移动&交互-键鼠.png");
  QVConfig::handlerActive = true;
  EXPECT_EQ(guide(EGameGuide::零食), "Texture\\教程\\零食-手柄.png");
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  // handlerActive is still true here, so these two answers are for both flags being set: one guide
  // has no picture, the other one without a suffix.
  QVConfig::setupConfig->mobileMode = true;
  EXPECT_EQ(guide(EGameGuide::移动交互), "");
  EXPECT_EQ(guide(EGameGuide::性格), "Texture\\教程\\性格.png");
}

TEST(QVConfig, ReadsTheSetupConfiguration) {
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  const std::string folder = testing::TempDir() + "setup";
  assets::SetFolders(folder, folder + "/save");
  const auto write = [&](const std::string& bytes) { WriteFile(folder + "/Data/config.gdata", bytes); };

  // A missing file is no error: Init falls back to a default configuration, in which showGuide is
  // true.
  QVConfig::Init();  // there is no file
  EXPECT_TRUE(QVConfig::setupConfig->showGuide);
  auto config = std::make_shared<SetupConfig>();
  config->showGuide = false;
  config->serverEnv = EServerEnv::Dev;
  config->packageName = "game";
  write(data::WriteRecord(config));
  QVConfig::Init();
  EXPECT_FALSE(QVConfig::setupConfig->showGuide);
  EXPECT_EQ(QVConfig::setupConfig->serverEnv, EServerEnv::Dev);
  EXPECT_EQ(QVConfig::setupConfig->GetPackageName(), "game");
  // The bytes form a valid record, but not a SetupConfig. Init must replace the configuration read
  // before with the defaults, so the package name is empty again.
  write(data::WriteRecord(std::shared_ptr<Record>(std::make_shared<ItemTable>())));  // of another class
  QVConfig::Init();
  EXPECT_EQ(QVConfig::setupConfig->GetPackageName(), "");

  assets::SetFolders(data, save);
  std::filesystem::remove_all(folder);
}
