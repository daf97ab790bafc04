/*
 * Chooses a manager to suit the scene's type, registers it with the Game as a mediator, and lets
 * it prepare the shared services. GameManager drives this: OnStart creates, registers and
 * initialises the manager, and OnDestroy shuts it down. Both derived Init methods also run the
 * base Init, which resets the resource unloading.
 */
#include "app/scenes/scene_manager.h"

#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/resources/resource_mgr.h"
#include "data/tables/table_service.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "framework/timer_service.h"
#include "fx/flip_service.h"
#include "fx/go_cache_service.h"
#include "fx/screen_effects.h"
#include "story/interaction/player_event_listener.h"

namespace QV {

static constexpr std::uint32_t kTitleMusic = 16;

// --- SceneManager

SceneManager::SceneManager(Component* viewComponent) : Mediator(NAME, viewComponent) {}

std::vector<std::string> SceneManager::ListNotificationInterests() const { return {}; }

void SceneManager::HandleNotification(const Notification& notification) {}

void SceneManager::Init() { ResourceMgr::ResetUnloadRes(); }

// Removal goes by NAME, which the title's and the game's manager share, so this call cannot tell
// one from the other.
void SceneManager::ShutDown() { Game::Get()->RemoveMediator(NAME); }

// --- Subclasses

void MainSceneManager::Init() {
  SceneManager::Init();
  if (TimerService::IsPause) TimerService::Instance()->GamePause(false);  // a paused game may have led here
  TableService::Instance()->LoadValueTable();
  AudioSystem::Get()->StopAllBgm();
  AudioSystem::Get()->UpdateBgm(kTitleMusic, 0);
  // Counterpart of the white FadeScreenColorIn that QVLoginState::start begins.
  FlipService::Instance()->FadeScreenColorOut();
}

void GameSceneManager::Init() {
  goCacheParent = World::Get().Find("GoCache");
  SceneManager::Init();
  InputService::CreateInstance();
}

void GameSceneManager::ShutDown() {
  // Listeners and pooled effects are cleared first, while the mediator is still registered.
  PlayerEventListener::Clear();
  GoCacheService::Instance()->ClearAll();
  SceneManager::ShutDown();
}

std::shared_ptr<SceneManager> SceneManagerFactory::CreateSceneManager(SceneType sceneType) {
  if (sceneType == SceneType::Main) return std::make_shared<MainSceneManager>();
  if (sceneType == SceneType::Game) return std::make_shared<GameSceneManager>();
  return nullptr;
}

// --- GameManager

void GameManager::OnStart() {
  if (!Game::Get()) return;
  _sceneManger = SceneManagerFactory::CreateSceneManager(_sceneType);
  if (!_sceneManger) return;
  Game::Get()->RegisterMediator(_sceneManger);
  _sceneManger->Init();
  ExpectScreenShaders();
}

void GameManager::OnDestroy() {
  // Emptying the member first means that a second call finds null, so ShutDown runs at most once.
  // The local pointer keeps the manager alive until ShutDown returns, even if the Game drops its
  // own reference.
  const auto manager = std::exchange(_sceneManger, nullptr);
  if (manager && Game::Get()) manager->ShutDown();
}

}  // namespace QV
