#include "screens/misc/ui_game_over.h"

#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "data/enums/rooms.h"
#include "data/text/localization_label.h"
#include "engine/input/input.h"
#include "engine/ui/label.h"
#include "fx/flip_service.h"
#include "menus/start_game.h"
#include "world/map_mgr.h"

namespace QV {

constexpr std::uint32_t kTapScreen = 39;  // in touch mode, in place of "Press any key"

void UIGameOver::Init(const Value::List& data) {
  UIBase::Init(data);
  MapMgr::MapIsValid = false;
  const auto info = data.empty() ? GameOverInfo{"", 0} : data[0].As<GameOverInfo>();
  alphaTime = info.alphaTime;
  useAlpha = alphaTime > 0;
  if (auto* title = object().Find<Label>("Info")) {
    title->text = info.title;
    title->fontSize = info.titleFontSize;
    title->align = info.titleAlignment;
  }
  auto* content = object().Find<Label>("Content");
  if (content && !info.content.empty()) {
    content->text = info.content;
    content->fontSize = info.contentFontSize;
  }
  auto* prompt = object().Find<LocalizationLabel>("anyKey");
  if (prompt && QVConfig::IsTouchMode()) prompt->ShowText(kTapScreen);
  AudioSystem::Get()->StopAllBgm();
  if (MapMgr* map = GameFacade::GetMapMgr()) map->DestroyMap(EGameMap::None);
}

void UIGameOver::OnUpdate() {
  if (CanBeAnswered() && input::AnyPressed() && !std::exchange(clickFlag, true)) BackHome();
}

void UIGameOver::BackHome() {
  constexpr bool kWithProgress = true;
  FlipService::Instance()->FadeScreenColorIn(OpenTitle, kWithProgress);
}

}  // namespace QV
