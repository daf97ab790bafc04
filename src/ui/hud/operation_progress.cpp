#include "ui/hud/operation_progress.h"

#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "engine/core/patch.h"
#include "engine/input/input.h"
#include "framework/helper/qv_helper.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(OperationProgress)

constexpr float kPlaceTouch = -200;   // above the thumbs
constexpr float kAboveLeaving = 130;  // layout units
// The same button closes menus: then it has to be let go first. And it aims: then leaving takes longer.
constexpr int kForMenu = -1, kSlower = 4;

void OperationProgress::OnCreate() {
  PATCHABLE(OperationProgress::OnCreate);
  opTip = QVHelper::FindChildNode(&object(), "操作提示");
  opBar = QVHelper::FindChildNodeComponent<Slider>(&object(), "Slider");
  allowLeavingGo = QVHelper::FindChildNode(&object(), "离开战斗");
  if (QVConfig::IsTouchMode()) object().SetLocalPosition({0, kPlaceTouch, 0});
}

void OperationProgress::DisplayOperationProgress(bool flag, EOPType opType) {
  PATCHABLE(OperationProgress::DisplayOperationProgress, flag, opType);
  object().SetActive(flag);
  if (!flag) return;
  const bool partner = opType == EOPType::迪鲁互动;  // while the other bar says how to leave
  if (partner) object().SetLocalPosition(object().localPosition() + Vec3{0, kAboveLeaving, 0});
  if (opTip)
    for (Object* hint : opTip->children()) {
      hint->SetActive(hint->name == nameOf(opType));
      if (auto* tip = hint->Get<AdapterTip>(); tip && hint->activeSelf()) tip->Init();
    }
  RefreshOperationProgress(0);
}

void OperationProgress::RefreshOperationProgress(float rate) {
  PATCHABLE(OperationProgress::RefreshOperationProgress, rate);
  if (!opBar) return;
  opBar->SetValue(rate);
  opBar->object().SetActive(rate != 0);
}

// --- Leaving a battle

void OperationProgress::ShowAllowLeaving() {
  PATCHABLE(OperationProgress::ShowAllowLeaving);
  DisplayOperationProgress(true, EOPType::None);
  allowLeaving = true;
  if (!allowLeavingGo) return;
  allowLeavingGo->SetActive(true);
  if (auto* tip = allowLeavingGo->Get<AdapterTip>()) tip->Init();
}

bool OperationProgress::CheckLeavingInput() {
  PATCHABLE(OperationProgress::CheckLeavingInput);
  if (QVConfig::IsTouchMode()) {
    const auto fingers = input::Touches();
    return !fingers.empty() && !UIService::CheckUIOver(fingers.front().position);
  }
  return QVConfig::handlerActive ? HandleInput::GetB() : KBMouseInput::GetMouseRight();
}

void OperationProgress::OnUpdate() {
  PATCHABLE(OperationProgress::OnUpdate);
  if (!allowLeaving) return;
  PlayerService& players = *PlayerService::Instance();
  const bool isFree = players.Hero && players.Hero->IsFree(), canLeave = players.CheckControllable();
  if (allowLeavingGo) allowLeavingGo->SetActive(canLeave);  // a talk comes first
  if (!CheckLeavingInput())
    held_ = bCount = 0;
  else if (held_ == kForMenu || !canLeave)
    held_ = kForMenu, bCount = 0;
  else if (++held_ % (isFree ? 1 : kSlower) == 0)
    ++bCount;
  RefreshOperationProgress(std::min(1.0f, bCount / static_cast<float>(bCountMax)));
  if (bCount > bCountMax && !std::exchange(leaveClicked, true)) Leave();
}

// Unless the story has something to say about it.
void OperationProgress::Leave() {
  PATCHABLE(OperationProgress::Leave);
  TrackMgr* track = GameFacade::GetTrackMgr();
  QVConfig::leavingClick = true;
  const bool told = track && track->CheckFlow();
  QVConfig::leavingClick = false;
  MapMgr* map = GameFacade::GetMapMgr();
  if (told || !map) return;
  map->RestoreMap(map->lastMapData, [] {
    if (TrackMgr* now = GameFacade::GetTrackMgr()) now->CheckFlow();
  });
}

}  // namespace QV
