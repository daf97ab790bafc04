#include "story/missions/track_mission.h"

#include "data/enums/enemies.h"
#include "data/enums/game.h"
#include "data/enums/story.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "player/bag/bag_mgr.h"
#include "story/flow/track_mgr.h"
#include "tests/data/row.h"
#include "tests/world/rooms.h"

using namespace QV;
using enum EMissionCondition;

namespace {

MissionFinish Finish(const MissionCondition& need, std::vector<int> next, int gold = 0) {
  MissionFinish finish;
  if (need.conditionType != None) finish.conditionList = {need};
  finish.next = std::move(next);
  if (gold == 0) return finish;
  finish.rewardList.emplace_back().rewardType = EMissionReward::金钱;
  finish.rewardList.back().value = gold;
  return finish;
}

MissionCondition Need(EMissionCondition kind, const std::function<void(MissionCondition&)>& fill = {}) {
  MissionCondition need;
  need.conditionType = kind;
  if (fill) fill(need);
  return need;
}

MissionCondition Kill(EEnemyId enemy) {
  return Need(击杀某个怪物, [=](auto& need) { need.enemyId = enemy; });
}

struct TrackMissionTest : RoomsTest {
  static constexpr std::uint32_t kShell = 56;
  static constexpr auto kRat = EEnemyId::老鼠;

  void PutMission(int id, const MissionFinish& finish, EMissionType type = EMissionType::主线) {
    const int groupId = id / 1000;
    MissionData& data = *state->missionData;
    if (!data.GetGroup(groupId)) {
      data.group.push_back(std::make_shared<MissionGroupConfig>(groupId));
      data.group.back()->missionType = type;
      data.mission.insert(groupId, std::make_shared<MissionConfig>(groupId));
    }
    auto mission = std::make_shared<Mission>(groupId);
    mission->id = id;
    mission->tipSimple = mission->tipDetail = std::to_string(id);
    mission->finishList = {finish};
    data.GetMissionConfig(groupId)->missionList.push_back(mission);
  }
  static TrackMission& Missions() { return *GameFacade::GetTrackMgr()->trackMission; }
  static std::vector<int> Current() {
    std::vector<int> ids;
    for (const auto& mission : Missions().missions) ids.push_back(mission->id);
    return ids;
  }
  int Gold() { return state->saveData->playerData.goldCoin; }
  using Ids = std::vector<int>;
};

}  // namespace

TEST_F(TrackMissionTest, FollowOneAnotherToTheEndOfTheirGroup) {
  Begin();
  const auto shells = Need(获得物品, [](auto& need) { need.itemId = kShell, need.itemCount = 3; });
  PutMission(1000, Finish(Kill(kRat), {1001}, 5));
  PutMission(1001, Finish(Kill(kRat), {1002}));
  PutMission(1002, Finish(shells, {}, 7));
  Missions().LoadMission(*state->missionData);
  EXPECT_EQ(Current(), Ids{1000});
  Missions().CheckAllMissionTrigger(击杀某个怪物, {EEnemyId::None});
  EXPECT_EQ(Gold(), 0);
  Missions().CheckAllMissionTrigger(击杀某个怪物, {kRat});
  EXPECT_EQ(Current(), Ids{1001});  // one killed rat counts for only one mission
  EXPECT_EQ(Gold(), 5);
  state->saveData->bagData.items.insert(kShell, ItemData::Create(kShell, 3, EItemType::材料));
  Missions().CheckAllMissionTrigger(击杀某个怪物, {kRat});
  EXPECT_EQ(Current(), Ids{});  // the shells were in the bag already
  EXPECT_EQ(Gold(), 12);
  ASSERT_EQ(Missions().finishedGroup.size(), 1u);
  EXPECT_EQ(Missions().nowMainMission->id, 1002);
  EXPECT_EQ(*state->saveData->missionInfo.GetLog(1), (std::vector<std::string>{"1000", "1001", "1002"}));

  // The last one is still current in a loaded game: without it, nothing would be saved automatically.
  Missions().SaveTo(state->saveData->missionInfo);
  Missions().Clear();
  Missions().UpdateMission(*state->missionData);
  ASSERT_TRUE(Missions().nowMainMission);
  EXPECT_EQ(Missions().nowMainMission->id, 1002);
}

// The end of one mission changes others while the same event is still being reported.
TEST_F(TrackMissionTest, NoneEndsTwice) {
  Begin();
  const auto night = Need(时间切换, [](auto& need) { need.timePeriod = ETimePeriod::夜晚; });
  MissionFinish givesUp = Finish(Kill(kRat), {1001}, 1);
  givesUp.reset = std::make_shared<MissionReset>();
  givesUp.reset->setTimePeriod = true;
  givesUp.reset->timePeriod = ETimePeriod::夜晚;
  PutMission(1000, givesUp);
  PutMission(1001, Finish(night, {}));
  PutMission(2000, Finish(night, {}, 10), EMissionType::支线);
  state->missionData->GetMission(2, 2000)->finishList.push_back(Finish(Kill(kRat), {}, 100));
  Missions().LoadMission(*state->missionData);
  Missions().CheckAllMissionTrigger(击杀某个怪物, {kRat});
  EXPECT_EQ(Gold(), 11);
  EXPECT_EQ(Current(), Ids{1001});  // the evening came before this mission, so it does not count
}

TEST_F(TrackMissionTest, ThatLeadBackToThemselvesEndSomeTime) {
  Begin();
  PutMission(1000, Finish({}, {1000, 1001}));
  PutMission(1001, Finish({}, {1001, 1000}));
  Missions().LoadMission(*state->missionData);
  EXPECT_EQ(Current(), Ids{});
  EXPECT_NE(errors.find("任务无限循环"), std::string::npos);
  // Missions with a condition may repeat without limit.
  PutMission(2000, Finish(Kill(kRat), {2000}, 1));
  Missions().AddNewMission(2, {2000});
  for (int i = 0; i < 300; ++i) Missions().CheckAllMissionTrigger(击杀某个怪物, {kRat});
  EXPECT_EQ(Gold(), 300);
  EXPECT_EQ(Current(), Ids{2000});
}

TEST_F(TrackMissionTest, GoOnWithNewerFiles) {
  Begin();
  ConfigDataManager::addConfigData(&DialogTable::description(), {Row<DialogTable>(107)});
  const auto line =
      Need(单NPC对话, [](auto& need) { need.dialogType = EDialogType::对话, need.dialogOrOptionId = 107; });
  const auto shell = Need(获得物品, [](auto& need) { need.itemId = kShell; });
  PutMission(1000, Finish(Kill(kRat), {1001}));
  PutMission(1001, Finish(line, {}));
  PutMission(2000, Finish(Kill(kRat), {2001}), EMissionType::支线);
  PutMission(2001, Finish(line, {}));
  PutMission(3000, Finish(shell, {}, 5), EMissionType::支线);
  Missions().LoadMission(*state->missionData);
  Missions().CheckAllMissionTrigger(击杀某个怪物, {kRat});
  MissionInfo& saved = state->saveData->missionInfo;
  Missions().SaveTo(saved);

  // The game was updated: one mission is gone, others are new. And a shell came into the bag without a report.
  state->missionData->GetMissionConfig(2)->missionList.pop_back();
  PutMission(4000, Finish(Kill(kRat), {}), EMissionType::互动);
  PutMission(4001, Finish(Kill(kRat), {}), EMissionType::互动);
  state->saveData->bagData.items.insert(kShell, ItemData::Create(kShell, 1, EItemType::材料));
  Missions().Clear();
  Missions().UpdateMission(*state->missionData);
  EXPECT_TRUE(Missions().dialogInMainSet.contains(107));
  EXPECT_EQ(Current(), (Ids{1001, 4000, 4001}));
  EXPECT_EQ(Missions().nowMainMission->id, 1001);
  EXPECT_EQ(Missions().groupMissionDic[1]->id, 1001);
  EXPECT_EQ(Gold(), 5);
  EXPECT_EQ(saved.groupLogDic.find(1)->size(), 2u);
}

TEST_F(TrackMissionTest, RewardsComeEvenIfTheirBoxGoesUnread) {
  PutContent("UIGlobalTip");
  Begin();
  MissionFinish finish = Finish(Kill(kRat), {}, 5);
  finish.showRewardBox = true;
  PutMission(1000, finish);
  Missions().LoadMission(*state->missionData);
  Missions().CheckAllMissionTrigger(击杀某个怪物, {kRat});
  EXPECT_EQ(Gold(), 0);
  UIService::Instance()->CloseAllPop();  // as each change of rooms does
  EXPECT_EQ(Gold(), 5);
  Missions().HandleMissionFinished(state->missionData->GetMission(1, 1000),
                                   finish);  // the game ends while this box is open
}

TEST_F(TrackMissionTest, ConditionsAskForWhatTheirKindSays) {
  Begin();
  SaveData& save = *state->saveData;
  save.currentTimePeriod = ETimePeriod::夜晚;
  save.dialogAppeared.insert(12);
  save.playerData.goldCoin = 50;
  const auto lines = [](const char* list) {
    return Need(多NPC对话, [=](auto& need) { need.dialogIdList = list; });
  };
  const auto spoken = [](std::uint32_t line) { return Value::List{EDialogType::对话, line}; };
  MissionCondition ratByNight = Kill(kRat), ratWithGold = Kill(kRat);
  ratByNight.addtionalCondition = std::make_shared<MissionCondition>(
      Need(当前时间, [](auto& need) { need.timePeriod = ETimePeriod::夜晚; }));
  ratWithGold.addtionalCondition = std::make_shared<MissionCondition>(Need(持有金钱));
  const struct {
    const char* what;
    MissionCondition need;
    Value::List report;
    bool holds;
  } kCases[] = {
      {"the last of two lines", lines("12,34"), spoken(34), true},
      {"one of two lines", lines("12,34"), spoken(12), false},
      {"a line that only looks like one", lines("12,34"), spoken(3), false},
      {"a damaged list", lines("12,,x"), spoken(12), false},
      {"a rat by night", ratByNight, {kRat}, true},
      {"something that only a report can tell", ratWithGold, {kRat}, false},
      {"enough gold", Need(持有金钱), {50}, true},
      {"too little gold", Need(持有金钱), {51}, false},
      {"no report", Need(等级升级), {}, false},
      {"a higher level", Need(等级升级, [](auto& need) { need.value = 3; }), {4}, true},
      {"no kind", Need(None), {}, false},
  };
  for (const auto& one : kCases)
    EXPECT_EQ(Missions().CheckMissionCondition(one.need, one.report), one.holds) << one.what;
}
