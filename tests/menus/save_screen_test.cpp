/*
 * Tests the screen that lists saves, writes the game into a slot and loads from it. Save builds a
 * complete save and Open shows the screen in the mode for saving or loading. Rows turns the list
 * into a short text, so order, free slot and star can be compared at once. The saves live in the
 * shared SaveService, and a test must put them there before it opens the screen.
 */
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/save/save_service.h"
#include "menus/save/ui_save.h"
#include "player/player_service.h"
#include "tests/world/rooms.h"
#include "tests/world/visitor.h"

using namespace QV;

struct SaveScreenTest : RoomsTest {
  // The contents and the room must be in place before Begin. The config is static, so the desktop
  // mode is set here rather than taken as left by another test.
  void SetUp() override {
    for (const char* name :
         {"UISave", "SaveRow", "ScrollBar", "TipButton", "UIFrame", "UIAnimationSave", "UIGlobalTip"})
      PutContent(name);
    PutRoom(EGameMap::酒馆);
    Begin();
    QVConfig::setupConfig->mobileMode = false;
  }
  static GameSave& Saves() { return *SaveService::Instance()->gameData; }
  // With a map and character 1 the save can be loaded, and a test damages one part of it. Id 0
  // makes an automatic save, which is not put into the list; the caller sets it as defaultSave.
  static std::shared_ptr<SaveData> Save(std::uint32_t id, std::int64_t time, const std::string& name) {
    auto save = std::make_shared<SaveData>();
    save->OpenCharacter(1);
    save->originMapData = std::make_shared<TempMapData>();
    save->originMapData->mapId = save->saveInfo.mapId = EGameMap::酒馆;
    save->saveInfo.id = id;
    save->saveInfo.time.ticks = time;
    save->saveInfo.name = name;
    save->saveInfo.savetype = id ? ESavetype::手动存档 : ESavetype::自动存档;
    if (id) Saves().saveDic.insert(id, save);
    return save;
  }
  static UISave& Open(ESaveUIMode mode) {
    auto* screen = UIService::Instance()->Open<UISave>(UIName::UISave, {mode});
    // Two frames build the rows, but they are too few for the screen to take clicks.
    Frame(2);
    return *screen;
  }
  // Returns the rows of saves: "top*, 3, 1". The star marks the latest.
  static std::string Rows(const UISave& screen) {
    std::string rows;
    for (const auto& cell : screen.itemUIList) {
      // A row may have no SaveItem, so it is tested before the star is read.
      const auto* item = cell->object().Get<SaveItem>();
      rows += (rows.empty() ? "" : ", ") + cell->object().name;
      if (item && item->isNew->activeSelf()) rows += "*";
    }
    return rows;
  }
};

TEST_F(SaveScreenTest, ListsTheLatestFirstAndOffersTheLowestFreeSlot) {
  // The top row is there even without saves, as the place for a new one.
  EXPECT_EQ(Rows(Open(ESaveUIMode::存档)), "top");
  Save(1, 50, "a");
  Save(3, 70, "b");
  UISave& saving = Open(ESaveUIMode::存档);
  EXPECT_EQ(Rows(saving), "top, 3*, 1");
  // Slots 1 and 3 are taken, so the new save would go to 2.
  EXPECT_EQ(saving.itemUIList[0]->id, 2u);
  EXPECT_EQ(Rows(Open(ESaveUIMode::读档)), "3*, 1");  // there is no automatic save
  Saves().defaultSave = Save(0, 70, "auto");
  // Both have the time 70, and the automatic save wins the tie. With 60 it loses the star but
  // keeps its place at the top.
  EXPECT_EQ(Rows(Open(ESaveUIMode::读档)), "top*, 3, 1");
  Saves().defaultSave->saveInfo.time.ticks = 60;
  EXPECT_EQ(Rows(Open(ESaveUIMode::读档)), "top, 3*, 1");
}

TEST_F(SaveScreenTest, AClickThatComesTooEarlyLightsNoRow) {
  Save(1, 50, "a");
  Save(3, 70, "b");
  UISave& screen = Open(ESaveUIMode::读档);
  Object* row = &screen.itemUIList[1]->object();
  // Just two frames after opening, the click must be ignored. The same click works 30 frames
  // later.
  screen.OnClick(row);
  EXPECT_NE(screen.currentSelection.get(), row);
  Frame(30);
  screen.OnClick(row);
  EXPECT_EQ(screen.currentSelection.get(), row);
}

TEST_F(SaveScreenTest, ADamagedSaveSaysSoAndLeavesTheOthersAlone) {
  // Save 1 is whole and the oldest, so the damaged saves 2 to 7 are listed and tried before it.
  // None of them may spoil its loading.
  Save(1, 10, "whole");
  Save(2, 20, "without a map")->originMapData = nullptr;
  Save(3, 30, "of a map that is gone")->originMapData->mapId = EGameMap::海岛营地;
  Save(4, 40, "without a hero")->playerData.infoDic.clear();
  Save(5, 50, "of a chapter that never was")->currentChapter = static_cast<EChapter>(2'000'000'000);
  Save(6, 60, "without the hero among those who are met")->openData.CloseCharacter(1);
  Save(7, 70, "with a lost item")->bagData.items.insert(40, nullptr);
  Saves().saveDic.insert(8, nullptr);
  UISave& screen = Open(ESaveUIMode::读档);
  // Even the entry without a save gets a row.
  ASSERT_EQ(screen.itemUIList.size(), 8u);
  Frame(30);  // the screen takes clicks only after some time
  for (const auto& cell : screen.itemUIList) {
    // Clears the message and the blocker that the row before has left, so that each row is judged
    // by itself.
    UIService::Instance()->CloseAllPop();
    screen.blocker->SetActive(false);
    // Brings the row into view before it is triggered.
    screen.savebox->Reach(&cell->object());
    screen.Trigger(&cell->object());
    EXPECT_TRUE(UIService::IsGlobalOpened());
    EXPECT_EQ(screen.blocker->activeSelf(), cell->id == 1) << cell->id;  // only the undamaged one loads
  }
}

TEST_F(SaveScreenTest, ClosesWithItsRoom) {  // it would cover the talks of the next one
  Maps().ChangeMap(EGameMap::酒馆);
  Open(ESaveUIMode::存档);
  Maps().ChangeMap(EGameMap::酒馆);
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UISave));
}

TEST_F(SaveScreenTest, TheGameGoesIntoTheSlotEvenIfTheScreenClosesAtOnce) {
  Maps().ChangeMap(EGameMap::酒馆);
  MapMgr::MapIsValid = true;
  state->saveData->OpenCharacter(1);
  state->saveData->playerData.goldCoin = 77;
  // No hero is in the room yet, so SaveEntry must leave the list empty.
  UISave* alone = &Open(ESaveUIMode::存档);
  alone->SaveEntry(2);
  Frame(20);
  EXPECT_TRUE(Saves().saveDic.empty()) << "nobody could go on from there";
  PlayerService::Instance()->Hero = NewObject("hero")->Add<Visitor>();
  UISave* screen = &Open(ESaveUIMode::存档);
  screen->SaveEntry(2);
  EXPECT_EQ(Rows(*screen), "top, 2*");
  // Saving into the same slot again replaces the save, so there is still one row.
  screen->SaveEntry(2);
  EXPECT_EQ(screen->savebox->cells.size(), 1u);
  EXPECT_TRUE(UIService::Instance()->IsOpened(UIName::UIAnimationSave));
  // Closes the screen right after the order to save; the writing has to go on without it.
  screen->Close(nullptr);
  Frame(20);
  // Replaces what is in memory, so the 77 gold below can only come from the file.
  SaveService::Instance()->Init();  // reads the file again
  ASSERT_TRUE(SaveService::Instance()->GetSave(2));
  EXPECT_EQ(SaveService::Instance()->GetSave(2)->playerData.goldCoin, 77);
  Frame(60);
  // The animation outlives the screen and ends by itself.
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIAnimationSave));
}
