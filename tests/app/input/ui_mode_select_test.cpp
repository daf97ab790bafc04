#include "app/input/ui_mode_select.h"

#include "tests/engine/ui/stage.h"

using namespace QV;

TEST(UIModeSelect, FitsTheLayoutToTheDisplay) {
  struct Case {
    int width, height;
    Vec2 layout;
    Rect viewport;
  };
  for (const Case& c :
       {Case{1024, 768, {1024, 768}, {0, 0, 1, 1}}, Case{1920, 1080, {1280, 960}, {0, 0, 1, 1}},
        Case{2048, 1536, {1280, 960}, {0, 0, 1, 1}},
        Case{1080, 2400, {1280, 960}, {0, 0.33125f, 1, 0.3375f}}}) {
    SCOPED_TRACE(c.width);
    ResetWorld();
    Stage stage;
    SetScreenSize(c.width, c.height);
    auto* select = stage.Add<UIModeSelect>("mode", {});
    stage.Frame();
    EXPECT_EQ(stage.screen->layout, c.layout);
    const Rect& viewport = stage.screen->camera->viewport;
    EXPECT_FLOAT_EQ(viewport.y, c.viewport.y);
    EXPECT_FLOAT_EQ(viewport.height, c.viewport.height);

    // It changed no resolution, so there is none to bring back.
    SetScreenSize(800, 600);
    select->OnPause(false);
    EXPECT_EQ(ScreenSize(), (Vec2{800, 600}));
    EXPECT_FALSE(application::FullScreen());
  }
}
