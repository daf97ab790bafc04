#include "engine/play/play.h"

#include "engine/core/reachable.h"
#include "engine/core/world.h"
#include "engine/input/input.h"

using namespace engine;

namespace {

struct Walker : Component {
  int steps = 0;
  std::string mood = "calm";
  Vec2 aim;
  std::vector<int> bag{3, 4};
  Ref<Object> friendly;
  RECORD(Walker, steps, mood, aim, bag, friendly)
  Walker* leader = this;
  void OnUpdate() override {
    if (input::Held("D")) ++steps;
    if (input::Pressed("MouseLeft")) aim = input::MousePosition();
    if (steps == 3) Log("三步");
    if (input::Pressed("Escape")) World::Get().Quit();
  }
};
REGISTER(Walker)
REACHABLE(Walker, leader)

class Play : public testing::Test {
 protected:
  void SetUp() override {
    input::Reset();
    auto* walker = NewObject("Road")->Add<Walker>();
    walker->friendly = NewObject("Friend", NewObject("House"));
    walker->friendly->parent()->SetActive(false);
  }
  void TearDown() override { input::Reset(); }
  // Returns the script's failure, or "".
  static std::string Run(const std::string& script) {
    try {
      play::Run("script", script, {[] {}, [] { World::Get().Step(1.0 / 60); }, {}});
      return "";
    } catch (const play::Failure& failure) {
      return failure.what();
    }
  }
};

}  // namespace

TEST_F(Play, AWholeScript) {
  EXPECT_EQ(Run(R"(
# Walk, look, click.
hold D 2
expect Walker.steps = 2
down D
until Road Walker.steps >= 5 within 10
up D
wait 1
expect log "三步"
expect not errors
click 640 100
expect Walker.aim.y = 620        # from the top in a script, from the bottom in the game
expect Walker.mood = calm
expect Walker.bag = 2
expect Walker.bag.1 = 4
expect Walker.friendly.name contains Fri
expect Walker.leader.bag.0 = 3
expect count Walker = 1
expect object House/Friend inactive
expect object Nobody missing
expect Road x = 0
touch 10 10 20 20 30 30
pad PS4
press Escape
expect end
wait 1
)"),
            "script:26: wait 1\n  the game has quit");
}

TEST_F(Play, SaysWhatWentWrong) {
  const std::pair<const char*, const char*> cases[] = {
      {"jump", "there is no command \"jump\""},
      {"press Spcae", "there is no control \"Spcae\""},
      {"wait", "the number of frames is missing"},
      {"wait soon", "the number of frames must be a number, not \"soon\""},
      {"wait 1 2", "\"2\" is too much"},
      {"type \"a", "a quote is not closed"},
      {"until Walker.steps > 0 within 3", "it did not come to that; it is \"0\""},
      {"expect object Friend", "that is not so; it is inactive"},
      {"expect Walker.hp = 1", "there is no \"hp\" in {anonymous}.Walker"},
  };
  for (const auto& [line, message] : cases)
    EXPECT_EQ(Run(line), "script:1: " + std::string(line) + "\n  " + message);
}
