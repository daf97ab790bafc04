#include "menus/start_game.h"

#include "app/audio/audio_system.h"
#include "app/scenes/scene_state.h"
#include "enemies/enemy_service.h"
#include "fx/flip_service.h"
#include "ui/screen/ui_service.h"
#include "world/mini_map.h"

namespace QVFw {

using namespace QV;

void StartGame(std::function<void()> prepare) {
  AudioSystem::Get()->StopAllBgm();
  constexpr bool kShowsProgress = true;
  FlipService::Instance()->FadeScreenColorIn(
      [prepare = std::move(prepare)] {
        if (prepare) prepare();
        OpenGameScreens();
      },
      kShowsProgress);
}

void OpenGameScreens() {
  UIService* screens = UIService::Instance();
  screens->OpenUI(UIName::UIGame, std::make_shared<GameScene>());
  screens->OpenUI(UIName::UIMiniMap, {MiniMap::Create()});
}

void OpenTitle() {
  EnemyService::Instance()->ClearEnemyCache();
  UIService* screens = UIService::Instance();
  for (const UIName shown : {UIName::UIBoss, UIName::UIMiniMap, UIName::UIDialog}) screens->CloseUI(shown);
  constexpr bool kAsksForAnyKey = false;
  screens->OpenUI(UIName::UIMain, std::make_shared<MainScene>(), {kAsksForAnyKey});
}

}  // namespace QVFw
