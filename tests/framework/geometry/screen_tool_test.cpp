/*
 * Takes pictures with a camera under several file names and checks which files were written. A
 * picture may replace an earlier picture, but a text file keeps its content and a name without a
 * picture's ending creates nothing.
 */
#include "framework/geometry/screen_tool.h"

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "tests/engine/graphics/context.h"

using namespace QV;

// Scripts choose the names of pictures.
TEST(ScreenTool, PicturesReplaceOnlyPictures) {
  const Context context;
  ASSERT_TRUE(context.started);
  const std::string folder = testing::TempDir() + "pictures/";
  WriteFile(folder + "letter.txt", "the player's");
  auto* camera = NewObject("camera")->Add<Camera>();
  // The name new.png comes twice to cover replacing. The result is true for the refused names too,
  // so it does not tell whether a file was written.
  for (const char* name : {"new.png", "new.png", "letter.txt", ".xsessionrc"})
    EXPECT_TRUE(ScreenTool::Instance()->CameraCapture(camera, {0, 0, 8, 8}, folder + name));
  std::string picture, letter;
  ReadFile(folder + "new.png", picture);
  ReadFile(folder + "letter.txt", letter);
  EXPECT_TRUE(picture.starts_with("\x89PNG"));
  EXPECT_EQ(letter, "the player's");
  EXPECT_FALSE(std::filesystem::exists(folder + ".xsessionrc"));
  std::filesystem::remove_all(folder);
}
