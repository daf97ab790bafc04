#include "app/input/ui_mode_select.h"

#include "tests/engine/ui/stage.h"

using namespace QV;

// Only on phones does UIModeSelect change the resolution, so it restores none here.
TEST(UIModeSelect, LeavesOtherDisplaysAlone) {
  Stage stage;
  SetScreenSize(2048, 1536);
  auto* select = stage.Add<UIModeSelect>("mode", {});
  stage.Frame();
  SetScreenSize(800, 600);
  select->OnPause(false);
  EXPECT_EQ(ScreenSize(), (Vec2{800, 600}));
  EXPECT_FALSE(application::FullScreen());
}
