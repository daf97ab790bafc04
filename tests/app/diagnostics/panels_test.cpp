#include <filesystem>

#include "app/diagnostics/profiler_panel.h"
#include "app/diagnostics/ui_game_debug.h"
#include "engine/assets/assets.h"
#include "engine/core/world.h"

using namespace QV;

TEST(DeveloperPanels, ReportsFollowOneAnother) {
  const std::string folder = testing::TempDir() + "reports", data = assets::DataFolder(),
                    save = assets::SaveFolder();
  std::filesystem::create_directories(folder);
  assets::SetFolders(folder, folder);
  std::filesystem::create_symlink("letter", folder + "/memory.txt");  // came with somebody else's saved games
  auto* panel = NewObject("profiler")->Add<ProfilerPanel>();
  World::Get().Step(0.02);
  panel->save();
  panel->save();
  std::string report;
  ReadFile(folder + "/memory.txt", report);
  EXPECT_FALSE(std::filesystem::exists(folder + "/letter"));
  assets::SetFolders(data, save);
  std::filesystem::remove_all(folder);
  const std::string title = "**内存消耗记录";
  EXPECT_TRUE(report.starts_with(title));
  EXPECT_NE(report.find(title, 1), report.npos);
}
