/*
 * Runs the startup state machine one frame at a time and compares the names of its active states
 * with the expected path from start to login. The fixture puts the machine, the scene loader and
 * the update system into one game, whose readiness the tests switch by hand. States move on
 * between frames, so each call of Next shows one step, while the scene list follows later.
 */
#include "app/startup/game_state_system.h"

#include "app/host/game.h"
#include "app/resources/update_system.h"
#include "app/scenes/scene_loader.h"
#include "app/startup/start_states.h"
#include "data/config/qv_config.h"
#include "framework/event_types.h"

using namespace QV;

namespace {

struct Application : Game {
  bool ready = false;
  bool isReady() const override { return ready; }
};

struct Machine : GameStateSystem {
  // Runs a frame, and returns the active states, the outermost first.
  std::string Next() {
    update(0.02f);
    std::string active;
    using Names = DIZeveStateNames;
    for (const char* name :
         {Names::Game, Names::Start, Names::Init, Names::Init_UpdateRes, Names::Init_Load, Names::Login})
      if (fsm_->myGetCurrState(name)) active += std::string(name) + " ";
    return active;
  }
};

struct GameStateSystemTest : testing::Test {
  Application game;
  // The game comes first among the members because these initialisers hand it the ownership of the
  // new objects and keep plain pointers.
  Machine* machine = game.addObject(std::make_unique<Machine>(), {});
  SceneLoader* scenes = game.addObject(std::make_unique<SceneLoader>(), {});
  UpdateSystem* updates = game.addObject(std::make_unique<UpdateSystem>(), {});

  GameStateSystemTest() {
    QVConfig::Init();
    machine->init();
  }
};

}  // namespace

TEST_F(GameStateSystemTest, LeadsToTheTitle) {
  EXPECT_EQ(machine->Next(), "Game Start ");
  game.ready = true;
  EXPECT_EQ(machine->Next(), "Game Init Init_Load ");
  EXPECT_EQ(machine->Next(), "Game Init Login ");
  EXPECT_EQ(scenes->SceneIndex, 0);
  World::Get().Step(0.02);  // the scene changes after the frame
  ASSERT_EQ(scenes->SceneList.size(), 1u);
  EXPECT_EQ(scenes->SceneList[0]->SceneName, "MainScene");

  game.SendNotification(QVEventType::SEND_MSG_TO_GAME_LOGIC, "Login");
  GameStateSystem::backToLogin();
  EXPECT_EQ(machine->Next(), "Game Init Login ");
  EXPECT_EQ(scenes->SceneIndex, 1);
}

TEST_F(GameStateSystemTest, UpdatesFirstWithHotPatching) {
  // Set after the fixture has run QVConfig::Init; the flag puts one frame of Init_UpdateRes before
  // Init_Load.
  QVConfig::setupConfig->openHotfix = true;
  game.ready = true;
  EXPECT_EQ(machine->Next(), "Game Init Init_UpdateRes ");
  EXPECT_EQ(machine->Next(), "Game Init Init_Load ");
}
