/*
 * Decides when the start-up moves on: update returns the name of the next state, or an empty text
 * to stay. Start polls the Game, Load reads the tables and then lets its update name Login, and
 * Login names no successor.
 */
#include "app/startup/start_states.h"

#include <chrono>

#include "app/host/game.h"
#include "app/resources/bundle_system.h"
#include "app/scenes/scene_state.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "data/tables/config_collect.h"
#include "data/tables/config_data.h"
#include "engine/core/log.h"
#include "framework/logger.h"
#include "fx/flip_service.h"
#include "ui/screen/ui_service.h"

namespace QV {

// Empty steps, which scripts can replace.
void DIZeveState::start() {}
void DIZeveState::over() {}
void QVStartState::start() {}
void QVStartState::over() {}
std::string QVStartState::postEvent(const FSMEvent_C& evt) { return {}; }
void QVInitState::start() {}
void QVInitState::over() {}
std::string QVInitState::postEvent(const FSMEvent_C& evt) { return {}; }
void QVInit_LoadState::over() {}
std::string QVInit_LoadState::postEvent(const FSMEvent_C& evt) { return {}; }
void QVLoginState::over() {}
std::string QVLoginState::postEvent(const FSMEvent_C& evt) { return {}; }

std::string QVStartState::update(float d) {
  if (!Game::Get() || !Game::Get()->isReady()) return {};
  // Without hot patching the update state is skipped, and the tables are loaded next.
  return QVConfig::setupConfig->openHotfix ? DIZeveStateNames::Init_UpdateRes : DIZeveStateNames::Init_Load;
}

// Init itself never names a successor; its child states do.
std::string QVInitState::update(float d) { return {}; }

std::string QVInit_LoadState::update(float d) { return allowNextState ? DIZeveStateNames::Login : ""; }

void QVInit_LoadState::start() {
  using Clock = std::chrono::steady_clock;  // the world's clock does not advance within a frame
  const auto begin = Clock::now();
  for (const RecordType* table : ConfigCollect::CONFIG_ARRAY) LoadConfig(table).load();
  const std::chrono::duration<float> cost = Clock::now() - begin;
  QVLogger::Log("load All Config Complete!cost time = " + Value(cost.count()).ToText());
  // Set after the loop, so update cannot name Login before the tables have been gone through.
  allowNextState = true;
}

std::string QVLoginState::update(float d) { return {}; }

void QVLoginState::start() {
  QVConfig::InitRoleData();
  // Handed to the fade instead of being called here, so the swap from the update screen to the
  // title is left to the fade's timing. It captures nothing and so does not depend on this state's
  // lifetime.
  const auto openTitle = [] {
    UIService::Instance()->CloseUI(UIName::UIUpdateResource);
    constexpr bool kWithKeyPrompt = true;
    // A title that cannot be opened is treated as a sign of damaged bundles.
    if (!UIService::Instance()->OpenUI(UIName::UIMain, std::make_shared<MainScene>(), {kWithKeyPrompt}))
      AssetBundleSystem::EndDamaged();
  };
  FlipService::Instance()->FadeScreenColorIn(openTitle, false, Color{1, 1, 1, 1});
}

}  // namespace QV
