#include "app/diagnostics/console_commands.h"

#include "engine/core/console.h"

using namespace QV;

TEST(ConsoleCommands, Answer) {
  ConsoleCommands::init();
  constexpr const char* kAsked = "AssetBundleManager haven't init";  // the command asks for its screen
  const struct {
    const char* line;
    const char* reply;
  } cases[] = {
      {"ui", "格式错误，ui 名称"},
      {"ui NoScreen", "There is no NoScreen in UIName."},
      {"ui UIMain more", kAsked},
      {"gm", "设置GM命令参数不对，要输入GM命令"},
      {"gm  add  5", "没有这个GM命令：add 5"},
      {"home now", kAsked},
  };
  for (const auto& c : cases) {
    const std::size_t before = console::Entries().size();
    console::Run(c.line);
    const auto entries = console::Entries();
    EXPECT_EQ(entries.size() > before ? entries.back().text : "", c.reply) << c.line;
  }
}

TEST(ConsoleCommands, ButtonsForTasks) {
  for (int round = 0; round < 2; ++round) {
    ConsoleCommands::RegisterButton("cook", 12);
    ConsoleCommands::RegisterButton("fish", 13);
    EXPECT_EQ(*console::Buttons().find("cook"), "task 12");
    ConsoleCommands::UnRegisterAllButton();
    EXPECT_TRUE(console::Buttons().empty());
  }
}
