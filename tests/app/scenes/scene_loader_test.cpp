/*
 * Tests the order of events when the game changes scenes. A small game with only the bundle system
 * and the scene loader is booted on three packed scenes. The scene states, a mediator and the
 * callbacks all append to one shared string, so a single comparison covers both what happened and
 * in which order. Loading takes several frames, so a test has to step the world before it looks at
 * the result.
 */
#include "app/scenes/scene_loader.h"

#include "app/host/main.h"
#include "app/resources/bundle_system.h"
#include "app/scenes/load_scene.h"
#include "app/scenes/scene_manager.h"
#include "framework/event_types.h"
#include "framework/timer_service.h"
#include "tests/support/game_folders.h"

using namespace QV;

namespace testscenes {

std::string notes;

struct Noted : ISceneState {
  explicit Noted(const std::string& name) : ISceneState(name) {}
  void Note(const char* what) { notes += SceneName + " " + what + ", "; }
  void OnReqEnter() override { Note("wanted"); }
  void OnEnter() override { Note("entered"); }
  // The note is written before the base version runs, so whatever the base sets off comes after
  // "loaded".
  void OnLoadEnd() override {
    Note("loaded");
    ISceneState::OnLoadEnd();
  }
  void OnExit() override { Note("left"); }
};

struct Listener : Mediator {
  std::vector<std::string> ListNotificationInterests() const override {
    return {QVEventType::SCENE_LOAD_END};
  }
  void HandleNotification(const Notification& n) override { notes += n.name + ", "; }
};

struct ScenesApplication : Game {
  RECORD(ScenesApplication)
  void addObjects() override {
    addObject(std::make_unique<AssetBundleSystem>(), {.init = true, .update = true});
    addObject(std::make_unique<SceneLoader>(), {.update = true});
  }
};
REGISTER(ScenesApplication)

struct SceneLoaderTest : testing::Test, GameFolders {
  Game* game = nullptr;
  SceneLoader* scenes = nullptr;

  // `notes` is global and would otherwise carry text over from the test before.
  SceneLoaderTest() {
    notes.clear();
    Put("Scenes/empty", ".scene", "{}");
    Put("Scenes/MainScene", ".scene",
        R"({"children": [{"name": "title", "GameManager": {"sceneType": "Main"}}]})");
    Put("Scenes/GameScene", ".scene",
        R"({"children": [{"name": "GoCache", "GameManager": {"sceneType": "Game"}}]})");
    PutList("data");
    Object* boot = World::Get().Create("boot", nullptr, false);
    boot->Add<QVMain>()->gameType = "ScenesApplication";
    boot->SetActive(true);
    for (int i = 0; i < 3; ++i) Frame();
    game = Game::Get();
    scenes = SceneLoader::Get();
    game->RegisterMediator(std::make_shared<Listener>());
  }
  void Frame() {
    assets::FinishLoading();
    World::Get().Step(0.25);
  }
  // Runs ten frames, which is enough to pass through the empty scene and reach the target. Taking
  // the notes also empties them, so each comparison covers one change alone.
  std::string Change(const std::string& scene) {
    scenes->ChangeScene(std::make_shared<Noted>(scene), [] { notes += "end, "; });
    for (int i = 0; i < 10; ++i) Frame();
    return std::exchange(notes, "");
  }
};

}  // namespace testscenes
using namespace testscenes;

TEST_F(SceneLoaderTest, ChangesByWayOfTheEmptyScene) {
  std::string log;
  Token token = LogWritten().Add([&](const LogEntry& entry) { log += entry.message + "\n"; });
  std::string loaded;
  Token heard = SceneLoaded().Add([&](const std::string& path) { loaded += path + " "; });
  EXPECT_EQ(Change("MainScene"), "MainScene entered, end, MainScene loaded, SCENE_LOAD_END, ");
  EXPECT_EQ(Change("GameScene"),
            "MainScene left, GameScene entered, end, GameScene loaded, SCENE_LOAD_END, ");
  EXPECT_EQ(loaded, "Scenes/empty Scenes/MainScene Scenes/empty Scenes/GameScene ");
  EXPECT_THAT(log, testing::ContainsRegex("资源加载时间：[0-9]+\n"));
  // The handlers write to strings local to this test, so they are detached once those have been
  // compared.
  token.Remove();
  heard.Remove();

  EXPECT_EQ(scenes->SceneList.size(), 2u);
  // No frame runs after this, so MainScene is only asked for and not yet entered. Going back takes
  // both entries off the list.
  scenes->BackLastScene();
  EXPECT_EQ(notes, "MainScene wanted, ");
  EXPECT_TRUE(scenes->SceneList.empty());
}

TEST_F(SceneLoaderTest, TheLastWishCounts) {
  // This change is overtaken while it loads. GameScene therefore leaves no note at all, not even
  // "left", since it was never entered.
  scenes->ChangeScene(std::make_shared<Noted>("GameScene"));
  Frame();  // its bundle is loading
  EXPECT_EQ(Change("MainScene"), "MainScene entered, end, MainScene loaded, SCENE_LOAD_END, ");
  EXPECT_EQ(Change("empty"), "MainScene left, empty entered, end, empty loaded, SCENE_LOAD_END, ");
}

TEST_F(SceneLoaderTest, AMissingSceneIsNeverEntered) {
  EXPECT_EQ(Change("Nowhere"), "");
  EXPECT_FALSE(scenes->CurrentScene);
  // There is no "left" here, as no scene was current, and the failed change doesn't block the next
  // one.
  EXPECT_EQ(Change("MainScene"), "MainScene entered, end, MainScene loaded, SCENE_LOAD_END, ");
}

TEST_F(SceneLoaderTest, EachSceneHasItsManager) {
  TimerService::Instance()->GamePause(true);
  Change("GameScene");
  const auto* inGame = game->RetrieveMediator<GameSceneManager>(SceneManager::NAME);
  ASSERT_TRUE(inGame);
  EXPECT_TRUE(inGame->goCacheParent);
  EXPECT_TRUE(TimerService::IsPause);
  Change("MainScene");
  EXPECT_TRUE(game->RetrieveMediator<MainSceneManager>(SceneManager::NAME));
  // The pause set at the start outlasted GameScene; entering MainScene ends it and brings the time
  // scale back to 1.
  EXPECT_FALSE(TimerService::IsPause);
  EXPECT_EQ(World::Get().timeScale(), 1);
  Change("empty");
  EXPECT_FALSE(game->RetrieveMediator(SceneManager::NAME));
}

TEST_F(SceneLoaderTest, TheOlderWay) {
  Object* kept = NewObject("loader");
  // Loading replaces the current scene, so the object that does it has to outlive that scene.
  kept->KeepAcrossScenes();
  auto* loader = kept->Add<QVFw::LoadScene>();
  QVFw::LoadScene::_loadingEndPreCallBack = [] { notes += "first, "; };
  QVFw::LoadScene::_loadingEndCallBack = [] { notes += "then"; };
  loader->load("Scenes\\GameScene");
  EXPECT_TRUE(loader->isLoading());
  for (int i = 0; i < 10; ++i) Frame();
  EXPECT_EQ(notes, "first, then");
  EXPECT_FALSE(loader->isLoading());
  EXPECT_EQ(QVFw::LoadScene::_loadingScene, "GameScene");
  EXPECT_TRUE(World::Get().Find("GoCache"));
}
