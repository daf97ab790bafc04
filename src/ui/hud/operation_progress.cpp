/*
 * Shows one of several hints with a progress bar, and measures how long the player holds the input
 * for leaving. ShowAllowLeaving turns on the counting in OnUpdate, which fills the bar and, once
 * the count passes bCountMax, calls Leave a single time.
 */
#include "ui/hud/operation_progress.h"

#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "engine/input/input.h"
#include "player/hero/hero.h"
#include "player/hero/hero_states.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/uihm_utils.h"
#include "world/map_mgr.h"

namespace QV {

constexpr float kTouchY = -200;        // above the thumbs
constexpr float kTalkBarHeight = 130;  // height above the hint on leaving
constexpr float kAimingCount = 0.25f;  // count per frame while the hero aims; a mouse has one button for both

static void Show(Object& hint, bool shown) {
  hint.SetActive(shown);
  // The tip is set up again at each showing, as the device may have changed while it was hidden.
  if (auto* tip = shown ? hint.Get<AdapterTip>() : nullptr) tip->Init();
}

void OperationProgress::OnCreate() {
  // Kept as the base for later moves, so that the extra height is not added twice.
  place_ = QVConfig::IsTouchMode() ? Vec3{0, kTouchY, 0} : object().localPosition();
}

void OperationProgress::DisplayOperationProgress(bool flag, EOPType opType) {
  object().SetActive(flag);
  if (!flag) return;
  const bool another = opType == EOPType::迪鲁互动 && MapMgr::AllowLeaving;  // another hint: how to leave
  object().SetLocalPosition(place_ + Vec3{0, another ? kTalkBarHeight : 0, 0});
  // Hints are found by name: a child must be called like its EOPType entry.
  for (Object* hint : opTip->children()) Show(*hint, hint->name == nameOf(opType));
  RefreshOperationProgress(0);
}

void OperationProgress::RefreshOperationProgress(float rate) {
  opBar->SetValue(rate);
  opBar->object().SetActive(rate != 0);
}

// --- Leaving a battle

void OperationProgress::ShowAllowLeaving() {
  DisplayOperationProgress(true, EOPType::None);
  // A button already held at this moment counts as another press, so leaving needs a release
  // first.
  allowLeaving = isOtherPress_ = true;
  Show(*allowLeavingGo, true);
}

bool OperationProgress::CheckLeavingInput() {
  if (QVConfig::IsTouchMode()) {
    const auto* finger = UIHMUtils::FreeFinger();
    return finger && finger->id == input::Touches().front().id;  // only the first one counts
  }
  return QVConfig::handlerActive ? HandleInput::GetB() : KBMouseInput::GetMouseRight();
}

void OperationProgress::OnUpdate() {
  if (!allowLeaving) return;
  PlayerService& players = *PlayerService::Instance();
  const ERoleState state = players.Hero ? players.Hero->sequentState : ERoleState::None;
  const bool aims = state == ERoleState::射击 || state == kGuardianOath;
  const bool canLeave = players.CheckControllable();
  allowLeavingGo->SetActive(canLeave);  // hidden while the player has no control
  const bool isHeld = CheckLeavingInput();
  const bool isTouch = QVConfig::IsTouchMode();
  const bool walks = isTouch && (InputService::GetMoveH() != 0 || InputService::GetMoveV() != 0);
  const bool isDown = isTouch ? !input::Touches().empty() : isHeld;
  // Once a press has served for walking or fell in a time without control, it stays excluded until
  // it is released, even if control returns meanwhile.
  isOtherPress_ = isDown && (isOtherPress_ || !canLeave || walks);
  // The count is in frames and starts again from 0 on release. While the hero aims, four frames
  // count as one, so leaving takes four times as long.
  bCount = !isHeld || isOtherPress_ ? 0 : bCount + (aims ? kAimingCount : 1);
  RefreshOperationProgress(std::min(1.0f, bCount / static_cast<float>(bCountMax)));
  // The exchange is reached only beyond the limit, and it keeps a button that is still held from
  // leaving again.
  if (bCount > bCountMax && !std::exchange(leaveClicked, true)) Leave();
}

// Returns to the last room, unless a task of the story answers first.
void OperationProgress::Leave() {
  TrackMgr* track = GameFacade::GetTrackMgr();
  // The flag is set only while CheckFlow runs, so that the story's checks can tell this click from
  // other calls.
  QVConfig::leavingClick = true;
  const bool told = track && track->CheckFlow();
  QVConfig::leavingClick = false;
  MapMgr* map = GameFacade::GetMapMgr();
  if (!told && map) map->ReturnToLastRoom();
}

}  // namespace QV
