#include "app/scenes/scene_loader.h"

#include <unistd.h>

#include <filesystem>

#include "app/host/game.h"
#include "app/scenes/load_scene.h"
#include "app/scenes/scene_manager.h"
#include "engine/assets/assets.h"
#include "framework/event_types.h"
#include "framework/timer_service.h"

using namespace QV;

namespace testscenes {

std::string notes;

struct Noted : ISceneState {
  explicit Noted(const std::string& name) : ISceneState(name) {}
  void Note(const char* what) { notes += SceneName + " " + what + ", "; }
  void OnReqEnter() override { Note("wanted"); }
  void OnEnter() override { Note("entered"); }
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

struct SceneLoaderTest : testing::Test {
  const std::string folder = "/tmp/scenes-test-" + std::to_string(getpid());
  Game game;
  SceneLoader* scenes = game.addObject(std::make_unique<SceneLoader>(), {.update = true});

  SceneLoaderTest() {
    notes.clear();
    assets::SetFolders(folder, folder);
    Put("empty", "{}");
    Put("MainScene", R"({"children": [{"name": "title", "GameManager": {"sceneType": "Main"}}]})");
    Put("GameScene", R"({"children": [{"name": "GoCache", "GameManager": {"sceneType": "Game"}}]})");
    game.RegisterMediator(std::make_shared<Listener>());
  }
  ~SceneLoaderTest() override {
    ResetWorld();
    std::filesystem::remove_all(folder);
  }

  void Put(const std::string& scene, const std::string& json) {
    const std::string path = "Scenes/" + scene;
    WriteFile(folder + "/AssetBundles/" + assets::BundleName(std::string(assets::kRoot) + path),
              Bundle::Encode({{path, ".scene", {}, json}}));
  }
  void Frame() {
    assets::FinishLoading();
    World::Get().Step(0.25);
    game.update();
  }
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
  EXPECT_THAT(log, testing::ContainsRegex("资源加载时间：[1-9][0-9]*\n"));
  token.Remove();
  heard.Remove();

  EXPECT_EQ(scenes->SceneList.size(), 2u);
  scenes->BackLastScene();
  EXPECT_EQ(notes, "MainScene wanted, ");
  EXPECT_TRUE(scenes->SceneList.empty());
}

TEST_F(SceneLoaderTest, TheLastWishCounts) {
  scenes->ChangeScene(std::make_shared<Noted>("GameScene"));
  Frame();  // its bundle is on the way
  EXPECT_EQ(Change("MainScene"), "MainScene entered, end, MainScene loaded, SCENE_LOAD_END, ");
  EXPECT_EQ(Change("empty"), "MainScene left, empty entered, end, empty loaded, SCENE_LOAD_END, ");
}

TEST_F(SceneLoaderTest, AMissingSceneIsNeverEntered) {
  EXPECT_EQ(Change("Nowhere"), "");
  EXPECT_FALSE(scenes->CurrentScene);
  EXPECT_EQ(Change("MainScene"), "MainScene entered, end, MainScene loaded, SCENE_LOAD_END, ");
}

TEST_F(SceneLoaderTest, EachSceneHasItsManager) {
  TimerService::Instance()->GamePause(true);
  Change("GameScene");
  const auto* inGame = game.RetrieveMediator<GameSceneManager>(SceneManager::NAME);
  ASSERT_TRUE(inGame);
  EXPECT_TRUE(inGame->goCacheParent);
  EXPECT_TRUE(TimerService::IsPause);
  Change("MainScene");
  EXPECT_TRUE(game.RetrieveMediator<MainSceneManager>(SceneManager::NAME));
  EXPECT_FALSE(TimerService::IsPause);
  EXPECT_EQ(World::Get().timeScale(), 1);
  Change("empty");
  EXPECT_FALSE(game.RetrieveMediator(SceneManager::NAME));
}

TEST_F(SceneLoaderTest, TheOlderWay) {
  Object* kept = NewObject("loader");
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
