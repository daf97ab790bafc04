#include "menus/start_game.h"

#include "app/audio/audio_system.h"
#include "app/scenes/scene_state.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "enemies/enemy_service.h"
#include "framework/timer_service.h"
#include "fx/flip_service.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"
#include "world/mini_map.h"

namespace QVFw {

using namespace QV;

// Leaves the room of the game before, while that game's save is still installed.
static void LeaveRoom() {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map) return;
  EnemyService::Instance()->ClearEnemyCache();
  map->DestroyMap(EGameMap::None);
  // A test scene makes the hero immortal, but not for the next game.
  if (QVConfig::runningMode == ERunningMode::测试演出) QVConfig::heroUndead = false;
}

void StartGame(std::function<void()> prepare) {
  AudioSystem::Get()->StopAllBgm();
  constexpr bool kWithProgress = true;
  FlipService::Instance()->FadeScreenColorIn(
      [prepare = std::move(prepare)] {
        LeaveRoom();
        if (prepare) prepare();
        OpenGameScreens();
      },
      kWithProgress);
}

void OpenGameScreens() {
  UIService* screens = UIService::Instance();
  screens->OpenUI(UIName::UIGame, std::make_shared<GameScene>());
  screens->OpenUI(UIName::UIMiniMap, {MiniMap::Create()});
}

void OpenTestMovie(const std::string& movie) {
  constexpr float kDelaySeconds = 2;  // the game is open by then
  if (!movie.empty())
    TimerService::Instance()->RunDeday(kDelaySeconds, [movie] {
      if (EventMgr* events = GameFacade::GetEventMgr()) events->PlayMovie("测试/" + movie);
    });
  AudioSystem::Get()->StopAllBgm();
  QVConfig::runningMode = ERunningMode::测试演出;
  QVConfig::heroUndead = true;
  SaveService::Instance()->settingData->showHarm = true;
  SceneProxy* story = SceneProxy::Get();
  story->SetSaveData(SaveService::Instance()->GetSaveNew());
  story->CheckAndOpenCharacter(kPartnerId);
  story->saveData->openData.openTimeStop = true;
  story->saveData->currentTimePeriod = ETimePeriod::白天;
  OpenGameScreens();
}

void OpenTitle() {
  LeaveRoom();
  UIService* screens = UIService::Instance();
  screens->CloseAll();
  constexpr bool kWithKeyPrompt = false;
  screens->OpenUI(UIName::UIMain, std::make_shared<MainScene>(), {kWithKeyPrompt});
}

}  // namespace QVFw
