// The player's input for the partner: control during time stop, and a button that sends her to rest or, when held,
// starts a talk.
#include "actors/ai/behaviours.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/maps.h"
#include "data/enums/states.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/input/input.h"
#include "engine/math/rounded.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/interaction/scene_trigger_event.h"
#include "ui/hud/operation_progress.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr int kBarFrames = 15, kTalkFrames = 45;
constexpr Vec3 kBesideHero{0, 0.25f, 0};
constexpr float kTalkDistance = 1.5f;

}  // namespace

void VodEziz::OnUpdate() {
  if (!info) return;
  if (sequentState == ERoleState::被攻击 || sequentState == kCrouchDefend) return ForgetRestInput();
  if (MapMgr::currentMapType == EMapType::副本) {
    buffTimeCount += FrameTime();
    if (buffTimeCount >= buffTimeInterval) {
      buffTimeCount -= buffTimeInterval;
      CheckBuff();
    }
    if (!QVConfig::IsTouchMode() && InputService::CheckLBShiftDown())
      PlayerService::Instance()->StopTime(!StoppedTime::IsOn(), false);
    if (StoppedTime::IsOn()) {
      ForgetRestInput();
      return HandleTimeStopInput();
    }
  }
  if (InputService::DisablePlayerInput()) return ForgetRestInput();
  HandleRestInput();
}

void VodEziz::HandleTimeStopInput() {
  if (InputService::DisablePlayerInput()) return;
  if (!QVConfig::IsTouchMode() && (KBMouseInput::GetSpaceDown() || HandleInput::GetADown())) ReleaseDodge();
  if (InputService::CheckXDown() || (InputService::CheckX() && (xTime += FrameTime()) >= buffTimeInterval)) {
    xTime = 0;
    StopTimeX();
  }
  if (InputService::CheckYDown()) ReleaseYSkill();
}

void VodEziz::HandleRestInput() {
  if (InputService::CheckCrossYTop()) {
    crossYFlag = true;
    if ((crossYCount += FramesPassed()) <= kBarFrames || chatActive) return;
    if (!operationProgress) DisplayChatOP(true);
    if (operationProgress)
      operationProgress->RefreshOperationProgress(
          std::min(1.0f, crossYCount / static_cast<float>(kTalkFrames)));
    if (crossYCount > kTalkFrames) {
      crossYCount = 0;
      Run(MonitorChat());
    }
    return;
  }
  if (!std::exchange(crossYFlag, false)) return;
  crossYCount = 0;
  if (!std::exchange(chatActive, false) && !input::Cancelled()) {
    if (sequentState == kResting) {
      GetUp();
    } else if (MapMgr::currentMapType == EMapType::副本) {
      autoIdleOnRestEnd = false;
      HandleRest();
    }
  }
  if (operationProgress) DisplayChatOP(false);
}

// A button that is still held now must be released before it counts again.
void VodEziz::ForgetRestInput() {
  crossYFlag = false;
  crossYCount = 0;
  chatActive = InputService::CheckCrossYTop();
  if (operationProgress) DisplayChatOP(false);
}

void VodEziz::DisplayChatOP(bool flag) {
  if (flag) {
    Object* bar = GoCacheService::Instance()->GetOperationProgress();
    operationProgress = bar ? bar->Get<OperationProgress>() : nullptr;
  }
  if (operationProgress) operationProgress->DisplayOperationProgress(flag, EOPType::迪鲁互动);
  if (!flag) operationProgress = nullptr;
}

// --- Talk

bool VodEziz::CanChat() {
  PlayerService& players = *PlayerService::Instance();
  return !QVConfig::chatSign && !ATKTarget && IsMovable() && players.CheckControllable() && players.Hero &&
         !EnemyService::Instance()->FightGoesOn();
}

Routine VodEziz::MonitorChat() {
  auto* trigger = object().Get<SceneTriggerEvent>();
  const Ref<InteractiveEvent> talk = trigger && CanChat() ? trigger->CreateInteractiveIcon(false) : nullptr;
  if (!talk) co_return;
  QVConfig::chatSign = chatActive = true;
  SetAI(EAIBehaviour::静止);
  if (Hero* hero = PlayerService::Instance()->Hero.get(); hero->sequentState == ERoleState::奔跑)
    hero->StartIdle();
  co_await Seconds{0.1f};
  co_await Approach(talk);
  if (!UIService::IsDialogOpen) QVConfig::chatSign = false;  // no talk was opened
  if (talk) talk->Exit();
}

Routine VodEziz::Approach(Ref<InteractiveEvent> talk) {
  PlayerService& players = *PlayerService::Instance();
  Vec3 goal;
  while (QVConfig::chatSign && players.Hero && talk && IsMovable()) {
    const Vec3 place = object().position(), hero = players.Hero->object().position();
    const bool isNear = Distance(place, hero) < kTalkDistance;
    const bool isHeroBusy = InputService::DisablePlayerInput() && !UIService::IsDialogOpen && !AnyEventRuns();
    if (isNear && isHeroBusy) {
      StopMoving();  // she waits until he has closed what he opened meanwhile, for example an elevator's buttons
      co_await Seconds{0.1f};
      continue;
    }
    if (isNear) {
      StopMoving();
      FaceToRole(players.Hero.get());
      DisplayChatOP(false);
      if (!UIService::IsDialogOpen) talk->Trigger();  // the hero may have talked to her on her way
      PlayerEventListener::CheckDiruEventTip();
      co_await Seconds{2};
      co_return;
    }
    if (pathPoints.empty() || goal != hero) {
      goal = hero;
      const auto around = PathTo(*this, hero, true);
      StartRunning(around.empty() ? std::vector{place, hero} : around);
    }
    co_await Seconds{0.1f};
  }
  StopMoving();
}

// --- Rest

void VodEziz::GetUp() {
  PlayerService& players = *PlayerService::Instance();
  const Hero* hero = players.Hero.get();
  if (hero && QVGraphic::CheckMapRangeBlock(this, object().position(), hero->object().position()))
    SetSequentState(kSmokeShell, {ERoleState::闲置, hero->PlaceBeside(kBesideHero)});
  else
    SetSequentState(ERoleState::闲置);
  players.DiruDefaultATKTarget(nullptr);
  autoIdleOnRestEnd = false;
}

void VodEziz::HandleRest() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  if (hero) SetSequentState(kSmokeShell, {kResting, hero->RestPlaceFor(object().position())});
}

void VodEziz::CheckBuff() {
  bool healed = false;
  if (sequentState == kResting) {
    const auto chestnuts = info->GetBuff(EBuff::烤栗子);
    const float rate =
        TableService::Instance()->GetDiruAutoHpRate() * (chestnuts ? chestnuts->table.hpRate : 1);
    healed = AddHP(Rounded(rate * GetMaxHp() * buffTimeInterval), false);
  }
  ShowHealing(healed);
}

void VodEziz::ShowHealing(bool shown) {
  if (shown == static_cast<bool>(hpEffectGo)) return;
  if (!shown) return PutAway(hpEffectGo);
  hpEffectGo = ShowOn(GoCacheService::Instance()->GetHPIncreaseContinued(), modelParent.get());
}

}  // namespace QV
