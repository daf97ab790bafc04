// The dialogue screen and its answers.
#include "actors/role_character.h"
#include "app/host/game.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "engine/ui/picture.h"
#include "screens/story/ui_dialog.h"
#include "tests/world/rooms.h"

using namespace QV;

struct DialogTest : RoomsTest {
  std::vector<DialogTable> lines;
  std::vector<DialogOptionTable> answers;

  void SetUp() override {
    for (const char* part : {"UIDialog", "DialogLetter", "ScrollBar", "RadarSmall", "RadarBig", "RadarChart"})
      PutContent(part);
    Put("UIMap", R"({"UIBase": {"FormMode": "Fix", "ofMenu": true}})");
    Begin();
    MapMgr::MapIsValid = true;
  }
  void Line(std::uint32_t id, int next, const std::string& text = "a") {
    DialogTable& row = lines.emplace_back();
    row.id = row.index = id;
    row.characterId = 1;
    row.text = text;
    row.nextOperationType = next;
  }
  void Answer(std::uint32_t id, const std::string& next, bool repeatable = false,
              const std::string& condition = "", const std::string& gain = "") {
    DialogOptionTable& row = answers.emplace_back();
    row.id = id;
    row.dialogIdPre = "7;1";
    row.dialogIdNext = next;
    row.text = "a";
    row.repeatable = repeatable;
    row.attributeCondition = condition;
    row.attributeBuff = gain;
    row.chapterCondition = "9";
  }
  template <class T>
  static void Fill(const std::vector<T>& table) {
    ConfigDataManager::Rows rows;
    for (const T& row : table) rows.push_back(std::make_shared<T>(row));
    ConfigDataManager::addConfigData(&T::description(), rows);
  }
  UIDialog& Talk(std::uint32_t id = 1) {
    Fill(lines);
    Fill(answers);
    auto line = std::make_shared<DialogOperation>();
    line->dialogId = static_cast<int>(id);
    line->ShowDialogue();
    Frame(60);
    return *Screen();
  }
  static UIDialog* Screen() {
    return dynamic_cast<UIDialog*>(UIService::Instance()->GetUIBaseByName(UIName::UIDialog));
  }
  static void Press(const std::string& key, int frames = 1) {
    Send({.name = key, .down = true});
    Frame(frames - 1);
    Send({.name = key, .down = false});
    Frame(20);
  }
  // Returns the ids of the answers, the one with the focus in brackets.
  static std::string Answers() {
    std::string shown;
    const Object* list = Screen()->object().Child("options/view");
    if (list->children().empty()) return "none";
    for (const Object* answer : list->children().front()->children())
      shown += answer->Child("bg/focus")->activeSelf() ? "[" + answer->name + "]" : answer->name + " ";
    return shown;
  }
  static std::vector<std::shared_ptr<ItemData>> Gold(int much) {
    return {ItemData::Create(0, much, EItemType::金币)};
  }
};

TEST_F(DialogTest, AConfirmationCompletesTheLineAndTheNextOneGoesOn) {
  Line(1, 30, std::string(200, 'a'));
  Line(30, -1);
  UIDialog& screen = Talk();
  EXPECT_TRUE(InputService::DisablePlayerInput());
  Press("F");
  EXPECT_EQ(screen.dialogInfo->dialogId, 1u);
  EXPECT_TRUE(screen.dialogContinue->active());
  Press("F");
  EXPECT_EQ(screen.dialogInfo->dialogId, 30u);
  Press("F");
  EXPECT_FALSE(Screen());
  EXPECT_FALSE(InputService::DisablePlayerInput());
}

TEST_F(DialogTest, ClosesTheMenusScreensUnlessAScriptShowsThem) {
  Line(1, -1);
  UIOperation script;
  script.uiName = UIName::UIMap;
  script.onOff = EOnOff::开启;
  for (const bool byScript : {false, true}) {
    byScript ? script.OpenUI() : void(UIService::Instance()->OpenUI(UIName::UIMap));
    ASSERT_TRUE(UIService::Instance()->IsOpened(UIName::UIMap));
    Talk();
    EXPECT_EQ(UIService::Instance()->IsOpened(UIName::UIMap), byScript);
    UIService::Instance()->CloseUI(UIName::UIDialog);
  }
}

TEST_F(DialogTest, GoesOnByItselfOnlyWhenThePlayerWantsIt) {
  for (const bool automatic : {false, true}) {
    lines.clear();
    Line(1, 30);
    Line(30, -1);
    SaveService::Instance()->settingData->autoDialog = automatic;
    UIDialog& screen = Talk();
    Frame(90);
    EXPECT_EQ(screen.dialogInfo->dialogId, automatic ? 30u : 1u);
    Frame(200);
    EXPECT_TRUE(Screen());  // the last line stays
    UIService::Instance()->CloseUI(UIName::UIDialog);
  }
}

TEST_F(DialogTest, TheRightButtonOpensWhatWasSaidAndClosesItAgain) {
  Line(1, -1);
  UIDialog& screen = Talk();
  for (const bool shown : {true, false}) {
    Click({0, 400}, 1);
    EXPECT_EQ(screen.showLog, shown);
    EXPECT_EQ(screen.object().Find("聊天框/keys/键鼠")->active(), shown);  // says how to close it
  }
}

TEST_F(DialogTest, ADoubleClickOpensOrClosesOnlyOnce) {
  Line(1, 30);
  Line(30, -1);
  UIDialog& screen = Talk();
  constexpr Vec2 kLogSign{880, 470}, kShade{-900, 0};
  for (const Vec2 at : {kLogSign, kShade}) {
    for (int click = 0; click < 2; ++click) Click(at);
    EXPECT_EQ(screen.showLog, at == kLogSign);
    Frame(30);
  }
  EXPECT_EQ(screen.dialogInfo->dialogId, 1u);
}

TEST_F(DialogTest, EveryWayOutGivesTheRewardsAndControl) {
  Line(1, -1);
  const int before = state->saveData->playerData.goldCoin;
  Talk().AddRewardItems(Gold(5), false);
  Press("F");
  EXPECT_EQ(state->saveData->playerData.goldCoin, before + 5);
  Talk().AddRewardItems(Gold(5), false);
  UIService::Instance()->CloseUI(UIName::UIDialog);
  EXPECT_EQ(state->saveData->playerData.goldCoin, before + 10);
  EXPECT_FALSE(InputService::DisablePlayerInput());
}

TEST_F(DialogTest, ALongLineHasItsPaperAndItsNameAboveIt) {
  Line(1, -1, std::string(150, 'a'));
  UIDialog& screen = Talk();
  const Object* box = screen.dialogContent->Find("content/dialogue/Box");
  const auto* paper = screen.dialogContent->Find("content/dialogue/back")->Get<Widget>();
  const float bottom = paper->object().position().y - paper->Height() / 2 * paper->object().scale().y;
  EXPECT_GT(box->children().back()->position().y, bottom);
  EXPECT_GT(screen.characterName->object().position().y, box->children().front()->position().y);
}

// --- Answers

// Story pictures have depth 1011 behind the characters, 1013 before the portraits, and 1017 before everything.
TEST_F(DialogTest, ItsWordsAndAnswersCanBeReadBeforeStoryPictures) {
  Line(1, -1);
  const UIDialog& screen = Talk();
  const auto depth = [&screen](const char* part) { return screen.object().Child(part)->Get<Panel>()->depth; };
  EXPECT_GT(depth("portraits"), 1011);
  EXPECT_LE(depth("portraits"), 1013);
  EXPECT_GT(depth("words"), 1013);
  EXPECT_LE(depth("options"), 1017);
}

TEST_F(DialogTest, ClosingAnswersStandLastAndFocusPassesOverWhatCannotBeChosen) {
  state->saveData->characterStyle = {};
  Line(1, -1);
  Answer(10, "0", true);  // ends the talk
  Answer(11, "30", false, "1,20#8,999999");
  state->saveData->playerData.goldCoin = 20;
  Answer(12, "30", false, "8,20");  // all that he has
  Answer(13, "30", false, "1,0|2,20");
  Answer(14, "30", false, "1,20#2,0");
  Talk();
  EXPECT_EQ(Answers(), "11 12 13 14 10 ");
  for (const char* expected :
       {"11 [12]13 14 10 ", "11 12 13 [14]10 ", "11 12 13 14 [10]", "11 [12]13 14 10 "}) {
    Press("S", 12);  // moves one step, even if the key is held
    EXPECT_EQ(Answers(), expected);
  }
  Press("Escape");
  EXPECT_EQ(Answers(), "11 12 13 14 [10]");
  Press("F");
  EXPECT_FALSE(Screen());
}

TEST_F(DialogTest, OneMovesAmongAnswersAtOnceAndChoosesWhenTheyCanBeRead) {
  Line(1, -1);
  Answer(11, "0");
  Answer(12, "0");
  Talk();
  Screen()->Ask();  // as if the answers had just appeared
  Press("S", 12);
  EXPECT_EQ(Answers(), "[11]12 ");
  Screen()->Ask();
  Press("F");
  EXPECT_TRUE(Screen());
  Frame(10);
  Events().IsDialogMovieRun = true;
  Press("F");
  EXPECT_FALSE(Screen()) << "a script of the talk goes on, but the player has to answer";
}

TEST_F(DialogTest, TheCrossMovesAmongAnswersWithoutPuttingOffTheChoice) {
  Line(1, -1);
  Answer(11, "0");
  Answer(12, "0");
  Talk();
  Screen()->Ask();
  Frame(8);
  Press("PadDown", 3);
  Press("F");
  EXPECT_FALSE(Screen());
}

TEST_F(DialogTest, ClicksThatWereMeantForTheFightTurnNoPage) {
  Line(1, 30);
  Line(30, -1);
  UIDialog& screen = Talk();
  const auto strike = [] {
    Click({0, 100});
    Frame(12);
  };
  screen.WaitForRelease();  // as if the line had just appeared
  strike();
  strike();
  EXPECT_EQ(screen.dialogInfo->dialogId, 1u);
  strike();  // the line could be read by now
  EXPECT_EQ(screen.dialogInfo->dialogId, 30u);
}

TEST_F(DialogTest, AnswersChangeTheHeroAndAreOfferedOnceUnlessTheyRepeat) {
  state->saveData->characterStyle = {};
  Line(1, -1);
  Line(30, 1);
  Answer(11, "30", false, "", "1,10");
  Answer(12, "0", false, "", "1,10");  // the end of the talk changes no attribute
  Answer(13, "30", true);
  Talk();
  Press("S", 12);
  Press("F");
  EXPECT_EQ(Screen()->dialogInfo->dialogId, 30u);
  EXPECT_EQ(Answers(), "none");
  EXPECT_EQ(state->GetStyleAttribute(static_cast<EAttributeType>(1)), 10);
  Press("F");
  Frame(60);
  EXPECT_EQ(Answers(), "12 13 ");
  Press("W", 12);
  Press("F");
  Press("F");
  Frame(60);
  EXPECT_EQ(Answers(), "12 13 ");
  Press("W", 12);
  Press("F");
  EXPECT_FALSE(Screen());
  EXPECT_EQ(state->GetStyleAttribute(static_cast<EAttributeType>(1)), 10);
  answers.pop_back();
  Talk();
  Press("F");  // nothing is left to answer
  EXPECT_FALSE(Screen());
}

TEST_F(DialogTest, ManyAnswersKeepToTheirWindowWhichFollowsTheFocus) {
  Line(1, -1);
  for (std::uint32_t id = 10; id < 30; ++id) Answer(id, "30");
  const UIDialog& screen = Talk();
  const Object* view = screen.object().Child("options/view");
  const Rect window = view->Get<Panel>()->ClipArea();
  for (const bool up : {false, true}) {
    Press(up ? "W" : "S", 12);
    const Object* list = view->children().front();
    const Object* answer = up ? list->children().back() : list->children().front();
    const Rect seen = view->Get<Panel>()->ClipArea();
    EXPECT_TRUE(answer->Child("bg/focus")->activeSelf());
    EXPECT_TRUE(seen.Contains(view->ToLocal(answer->position()).XY()));
    EXPECT_EQ(seen.height, window.height);
  }
}
