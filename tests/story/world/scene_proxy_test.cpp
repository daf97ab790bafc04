#include "story/world/scene_proxy.h"

#include "data/enums/story.h"
#include "tests/world/rooms.h"

using namespace QV;

struct SceneProxyTest : RoomsTest {};

TEST_F(SceneProxyTest, DayAndNightChangeBetweenRooms) {
  SaveData& save = *state->saveData;
  save.timePeriodStopFlag = false;
  state->SetTimePeriod(ETimePeriod::夜晚);
  const int day = save.currentDay;
  state->AddTimePeriod(599.5f);
  EXPECT_EQ(state->GetTimePeriod(), "9分59秒");
  state->StopTimePeriod();
  state->AddTimePeriod(1);
  EXPECT_FALSE(state->CheckTimePeriod());
  state->ContinueTimePeriod();
  state->AddTimePeriod(1);
  EXPECT_EQ(state->CurrentTimePeriod(), ETimePeriod::夜晚);
  EXPECT_TRUE(state->CheckTimePeriod());
  EXPECT_EQ(state->CurrentTimePeriod(), ETimePeriod::白天);
  EXPECT_EQ(save.currentDay, day + 1);
  state->AddTimePeriod(7);
  state->SetTimePeriod(ETimePeriod::None);
  EXPECT_EQ(state->GetTimePeriod(), "0分7秒");
  state->SetTimePeriod(ETimePeriod::白天);  // restarts the count
  EXPECT_EQ(state->GetTimePeriod(), "0分0秒");
  state->SetTimePeriod(ETimePeriod::夜晚);
  EXPECT_EQ(save.currentDay, day + 1);
}
