/*
 * Boots the "DIZeve" application with Lua scripts in bundles and checks that scripts can replace
 * operations, act as components and fail without stopping the start. A test first writes its
 * scripts with PutScript and then calls Boot, which lists the bundles, writes the setup and steps
 * the world until the game is ready. Logged exceptions gather in `errors`, which a test expects to
 * be empty or to hold a certain message.
 */
#include "app/host/lua_system.h"

#include "app/host/lua_script_component.h"
#include "app/host/main.h"
#include "data/config/qv_config.h"
#include "data/record.h"
#include "engine/core/console.h"
#include "tests/support/game_folders.h"

using namespace QV;

namespace {

struct LuaSystemTest : testing::Test, GameFolders {
  std::string errors;
  Token token = LogWritten().Add([this](const LogEntry& entry) {
    if (entry.type == LogType::Exception) errors += entry.message;
  });
  // The listener captures `this`, so it must not outlive the fixture.
  ~LuaSystemTest() override { token.Remove(); }

  void PutScript(const std::string& name, const std::string& text) {
    Put("Lua/" + name + ".lua.txt", ".txt", text);
  }
  void Boot(bool openHotfix) {
    PutList("data");
    SetupConfig config;
    config.openHotfix = openHotfix;
    WriteFile(folder + "/data/Data/config.gdata", data::WriteRecord(config));
    Object* boot = World::Get().Create("boot", nullptr, false);
    boot->Add<QVMain>()->gameType = "DIZeve";
    boot->SetActive(true);
    // Loading takes several frames; a game that is not ready after ten fails the test.
    for (int i = 0; i < 10 && !Game::Get()->isReady(); ++i) World::Get().Step(0.02);
    EXPECT_TRUE(Game::Get()->isReady());
  }
  // Returns the newest console entry after the command, so it works only while the reply is the
  // last thing written.
  static std::string LastReply(const char* line) {
    console::Run(line);
    return console::Entries().back().text;
  }
};

// The replacement receives the command's words including the command itself: "gm a b" has three,
// which gives "from a script 3".
constexpr const char* kMain = R"(
  local answer = require("answer")
  patch("QV.ConsoleCommands", "gmCommand", function(words) return answer .. #words end)
)";

}  // namespace

TEST_F(LuaSystemTest, ScriptsFromBundlesReplaceOperations) {
  PutScript("LuaMain", kMain);
  PutScript("answer", "return 'from a script '");
  PutScript("LuaDispose", "print('disposed')");
  Boot(true);
  EXPECT_EQ(LastReply("gm a b"), "from a script 3");

  bool disposed = false;
  Token heard = LogWritten().Add([&](const LogEntry& entry) { disposed |= entry.message == "disposed"; });
  // Disposing runs LuaDispose and also takes the patch back, so the next command gets its built-in
  // reply again.
  Game::Get()->Dispose();
  heard.Remove();
  EXPECT_TRUE(disposed);
  EXPECT_NE(LastReply("gm a b"), "from a script 3");
  EXPECT_EQ(errors, "");
}

TEST_F(LuaSystemTest, NoScriptsUnlessOpened) {
  PutScript("LuaMain", kMain);
  Boot(false);
  EXPECT_FALSE(LuaSystem::haveInstance());
  EXPECT_NE(LastReply("gm a b"), "from a script 3");
  // Without a LuaSystem the component cannot make its script, and it reports this through the log.
  NewObject("scripted")->Add<LuaScriptComponent>();
  EXPECT_THAT(errors, testing::HasSubstr("class must new first"));
}

TEST_F(LuaSystemTest, ABrokenScriptDoesNotKeepTheGameFromStarting) {
  PutScript("LuaMain", "require('missing')");
  // Boot itself expects the game to become ready, which is half of what is tested here.
  Boot(true);
  EXPECT_THAT(errors, testing::HasSubstr("Main/AB/Lua/LuaMain.lua.txt:1"));
  EXPECT_THAT(errors, testing::HasSubstr("'missing' not found"));
}

TEST_F(LuaSystemTest, ScriptsBehaveAsComponents) {
  PutScript("LuaMain", "");
  PutScript("LuaDispose", "");
  // The count is 0 when the script is loaded and 10 after start, so the player's angle shows how
  // many updates ran.
  PutScript("guard", R"(
    count = 0
    function awake() self:object():SetAngle(5) end
    function start() count = 10 end
    function update() count = count + 1; player:SetAngle(count) end
    function ondestroy() player:SetAngle(-1) end
  )");
  // Fails if it can see the globals of "guard", which proves that scripts do not share their
  // variables.
  PutScript("spy", "function update() if player or count then error('seen') end end");
  Boot(true);
  Object* player = NewObject("player");
  const auto add = [](const char* file, std::vector<Injection> injections) {
    // Stays inactive until the file and the injections are set, since activation runs awake.
    Object* object = World::Get().Create(file, nullptr, false);
    auto* script = object->Add<LuaScriptComponent>();
    script->luaFile = file;
    script->injections = std::move(injections);
    object->SetActive(true);
    return object;
  };
  Injection injection;
  injection.name = "player";
  injection.value = player;
  Object* guard = add("guard", {injection});
  add("spy", {});
  // A missing script file is no error: `errors` is still empty at the end.
  add("no such script", {});
  EXPECT_FLOAT_EQ(guard->angle(), 5);
  World::Get().Step(0.02);
  World::Get().Step(0.02);
  // Start sets 10 and the two updates add one each, which makes 12.
  EXPECT_FLOAT_EQ(player->angle(), 12);
  Destroy(guard);
  World::Get().Step(0.02);
  EXPECT_FLOAT_EQ(player->angle(), -1);

  // Moves the angle away from -1, so that the last check can only pass through a new ondestroy.
  player->SetAngle(0);
  Object* last = add("guard", {injection});
  Game::Get()->Dispose();  // scripts still get OnDestroy when the program ends
  Destroy(last);
  World::Get().Step(0.02);
  EXPECT_FLOAT_EQ(player->angle(), -1);
  EXPECT_EQ(errors, "");
}

TEST(HotPatchCfg, ListsReplaceableClasses) {
  EXPECT_THAT(HotPatchCfg::by_QV(), testing::Contains("QV.LuaSystem"));
  EXPECT_THAT(HotPatchCfg::by_QV(), testing::Not(testing::Contains("QVFw.Game")));
}
