/*
 * Boots a small application in the world and checks how Game drives its subsystems, native
 * messages, commands and notifications. The subsystems append their calls to the shared string
 * `notes`, and Frame clears it before it steps the world, so a test compares the calls of one
 * frame as text. The fixture's constructor has already activated the boot object, so Game::Get()
 * answers before the first frame, while the subsystems get their init within that frame.
 */
#include "app/host/game.h"

#include "app/host/game_logic.h"
#include "app/host/main.h"
#include "app/startup/commands.h"
#include "app/startup/dizeve.h"
#include "app/startup/scene_demo_game.h"
#include "framework/event_types.h"
#include "framework/logger.h"
#include "framework/task_system.h"
#include "tests/support/game_folders.h"

using namespace QV;

namespace testgame {

std::string notes;

struct Noisy : IGameSubSystem {
  std::string name;
  explicit Noisy(std::string name) : name(std::move(name)) {}
  void Note(const char* what) { notes += name + what + " "; }
  void init() override { Note("init"); }
  // Writes the time in whole microseconds, so 0.02 becomes "20000" and float noise cannot upset
  // the text comparison.
  void update(float dt) override { Note(std::to_string(std::lround(dt * 1e6)).c_str()); }
  void fixUpdate(float) override { Note("fix"); }
  void lateUpdate(float) override { Note("late"); }
  void resetWhenBackToLogin() override { Note("reset"); }
  void shutdown() override { Note("end"); }
  void onPause() override { Note("pause"); }
  void onResume() override { Note("resume"); }
};
struct A : Noisy {
  A() : Noisy("a-") {}
};
// Throws after it has noted the call, so the tests see both that shutdown reached it and that the
// exception does not get out.
struct B : Noisy {
  B() : Noisy("b-") {}
  void shutdown() override {
    Noisy::shutdown();
    throw std::runtime_error("broken");
  }
};
struct C : Noisy {
  C() : Noisy("c-") {}
};

// The options decide which calls a subsystem gets: A is only initialised and updated, B gets the
// fixed and late updates instead. Pause, resume and shutdown reach both without an option.
struct TestApplication : Game {
  RECORD(TestApplication)
  void addObjects() override {
    addObject(std::make_unique<A>(), {.init = true, .update = true});
    addObject(std::make_unique<B>(), {.init = true, .fixUpdate = true, .lateUpdate = true});
  }
};
REGISTER(TestApplication)

}  // namespace testgame
using namespace testgame;

struct GameTest : testing::Test {
  World& world = World::Get();
  Ref<Main> main;

  explicit GameTest(const char* gameType = "TestApplication") {
    notes.clear();
    main = Boot(gameType);
  }
  Main* Boot(const char* gameType) {
    // Created inactive, because gameType must be set before activation starts the game.
    Object* boot = world.Create("boot", nullptr, false);
    Main* made = boot->Add<QVMain>();
    made->gameType = gameType;
    boot->SetActive(true);
    return made;
  }
  std::string Frame(double seconds = 0.02) {
    notes.clear();
    world.Step(seconds);
    return notes;
  }
};
struct DIZeveTest : GameTest {
  DIZeveTest() : GameTest("DIZeve") {}
};

TEST_F(GameTest, DrivesItsSubsystemsInOrder) {
  // Time reaches the subsystems cut to whole milliseconds: 20.5 ms arrives as 20000 and 16.9 ms as
  // 16000, not 17000. The second frame is too short to bring another fixed step.
  EXPECT_EQ(Frame(0.0205), "a-init b-init b-fix a-20000 b-late ");
  EXPECT_EQ(Frame(0.0169), "a-16000 b-late ");
  notes.clear();
  world.Pause(true);
  EXPECT_TRUE(Game::Get()->IsPause());
  world.Pause(false);
  EXPECT_EQ(notes, "a-pause b-pause a-resume b-resume ");
  notes.clear();
  // B throws here, yet the world is reset and the game is gone afterwards.
  ResetWorld();
  EXPECT_EQ(notes, "a-end b-end ");
  EXPECT_EQ(Game::Get(), nullptr);
}

TEST_F(GameTest, SubsystemsComeAndGoBetweenFrames) {
  Frame();
  Game& game = *Game::Get();
  // A type can be present once; adding a second A gives null.
  EXPECT_EQ(game.addObject(std::make_unique<A>(), {}), nullptr);
  notes.clear();
  game.addObjToCreateList(std::make_unique<C>(), {.init = true, .update = true});
  game.removeObject<A>();
  game.removeObject<A>();
  // Init and shutdown run at once, and the second removal adds no second "a-end". What findObject
  // returns changes only with the next frame.
  EXPECT_EQ(notes, "c-init a-end ");
  EXPECT_NE(game.findObject<A>(), nullptr);
  EXPECT_EQ(game.findObject<C>(), nullptr);
  EXPECT_EQ(Frame(), "b-fix c-20000 b-late ");
  EXPECT_EQ(game.findObject<A>(), nullptr);
  EXPECT_EQ(game.findObject<Noisy>()->name, "b-");  // the first object of a derived class
}

TEST_F(GameTest, HandlesOneNativeMessageAFrame) {
  std::string paid;
  Game::Get()->registerNativeCallProcess("pay", [&](const std::string& para) { paid += para; });
  for (const char* message : {"pay:ok", "pay:ok:1", "pay", "other:1", "pay:!"})
    main->ReceiveNativeSendMessage(message);
  std::string seen;
  // One message is taken a frame, and the handler runs only for its own name with exactly one
  // parameter. So "pay:ok" counts in frame 1, the next three messages change nothing, and "pay:!"
  // makes it "ok!" in frame 5.
  for (int i = 0; i < 6; ++i) {
    Frame();
    seen += paid + " ";
  }
  EXPECT_EQ(seen, "ok ok ok ok ok! ok! ");
}

TEST_F(GameTest, ASecondBootComponentRemovesItself) {
  const Ref<Main> second = Boot("Game");
  // The Ref is already empty when Boot returns, so the second component went during its
  // activation.
  EXPECT_FALSE(second);
  EXPECT_EQ(Main::Get(), main.get());
  world.Step(0.02);
  EXPECT_NE(dynamic_cast<TestApplication*>(Game::Get()), nullptr);
}

TEST_F(DIZeveTest, StartsUp) {
  EXPECT_TRUE(Game::Get()->HasCommand("STARTUP"));
  Frame();
  // The start command is there from the boot until the first frame has run.
  EXPECT_FALSE(Game::Get()->HasCommand("STARTUP"));
  EXPECT_EQ(Game::Get()->findObject<TaskSystem>(), TaskSystem::Get());
  EXPECT_FALSE(Game::Get()->isReady());

  // Added without options, it still hears the reset that the notification sets off.
  Game::Get()->addObject(std::make_unique<A>(), {});
  notes.clear();
  Game::Get()->SendNotification(QVEventType::BACK_TO_LOGIN);
  EXPECT_EQ(notes, "a-reset ");
}

TEST_F(GameTest, NotificationsReachTheGameLogic) {
  struct Answering : State_C {
    // The returned text names the next state, so the message "Login" moves the machine to that
    // state.
    std::string postEvent(const FSMEvent_C& e) override { return e.msg; }
  };
  struct Logic : GameLogic {
    void init() override {
      GameLogic::init();
      fsm_->addState("Game", std::make_shared<Answering>());
      fsm_->addState("Login", std::make_shared<State_C>(), "Game");
      fsm_->init("Game");
    }
    bool AtLogin() const { return fsm_->myGetCurrState("Login"); }
  };
  Game& game = *Game::Get();
  game.RegisterCommand<SendMsgToGameLogicCommand>(QVEventType::SEND_MSG_TO_GAME_LOGIC);
  game.SendNotification(QVEventType::SEND_MSG_TO_GAME_LOGIC, "Login");  // there is no receiver yet
  Logic* logic = game.addObject(std::make_unique<Logic>(), {});
  // Nothing in the empty options asks for init, so the test calls it to build the states before
  // the message is sent again.
  logic->init();
  game.SendNotification(QVEventType::SEND_MSG_TO_GAME_LOGIC, "Login");
  EXPECT_TRUE(logic->AtLogin());
}

TEST_F(GameTest, ScenesOnTheirOwnHaveASmallApplication) {
  GameFolders folders;
  folders.PutList("data");
  // The fixture's boot component has to go first, or the new one would remove itself.
  World::Get().DestroyNow(&main->object());
  Boot("SceneDemoGame");
  for (int i = 0; i < 5; ++i) Frame();
  auto& game = dynamic_cast<SceneDemoGame&>(*Game::Get());
  EXPECT_EQ(game.findObject<GameLogic>(), nullptr);
  EXPECT_FALSE(TaskSystem::haveInstance());
  EXPECT_TRUE(game.isReady());
}
