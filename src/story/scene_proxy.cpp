/*
 * Keeps the save of the running game and applies the rules for installing it, copying it and
 * moving its time on. SetSaveData takes in a deep copy and CopySave gives out another, so later
 * play can't change what a caller holds. CopySave and CurrentChapter cope with a missing save. The
 * functions for time and characters use saveData untested, so SetSaveData has to come first.
 */
#include "story/scene_proxy.h"

#include "app/config/qv_config.h"
#include "app/host/game.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"

namespace QV {

SceneProxy::SceneProxy() : Proxy(NAME) { PATCHABLE_NEW(SceneProxy); }

SceneProxy* SceneProxy::Get() {
  PATCHABLE_STATIC(SceneProxy::Get);
  return Game::Get() ? Game::Get()->RetrieveProxy<SceneProxy>(NAME) : nullptr;
}

void SceneProxy::SetSaveData(const std::shared_ptr<SaveData>& save) {
  PATCHABLE(SceneProxy::SetSaveData, save);
  saveData = QVHelper::DepthClone(save);
  QVConfig::InitGameData();
  NotBuilt("TrackMgr::ImportMission, ImportFlow");
  saveData->InitAdditionalInfo();
  QVConfig::InitSecondMapData();
}

std::shared_ptr<SaveData> SceneProxy::CopySave() {
  PATCHABLE(SceneProxy::CopySave);
  if (!saveData) return nullptr;
  NotBuilt("MapMgr::MapIsValid");
  NotBuilt("TrackFlow::tasks, TrackMission");  // into taskIdSet and missionInfo
  NotBuilt("MapMgr::SaveMapData");             // into originMapData
  // A save that fails its own check is withheld, so callers have to expect null.
  return saveData->CheckValid() ? QVHelper::DepthClone(saveData) : nullptr;
}

EChapter SceneProxy::CurrentChapter() const {
  PATCHABLE(SceneProxy::CurrentChapter);
  return saveData ? saveData->currentChapter : EChapter::序章;
}

void SceneProxy::SetTimePeriod(ETimePeriod period) {
  PATCHABLE(SceneProxy::SetTimePeriod, period);
  if (period == ETimePeriod::None) return;
  // Reset even when the period stays the same, which makes it last its full time again.
  saveData->timePeriodCount = 0;
  if (period == saveData->currentTimePeriod) return;
  // A day begins with 白天: going from 夜晚 to 白天 turns day 3 into day 4, while the change to 夜晚 keeps
  // the number.
  if (period == ETimePeriod::白天) ++saveData->currentDay;
  saveData->currentTimePeriod = period;
  NotBuilt("TrackMission::CheckAllMissionTrigger");
}

void SceneProxy::StopTimePeriod() {
  PATCHABLE(SceneProxy::StopTimePeriod);
  saveData->timePeriodStopFlag = true;
}

void SceneProxy::CheckAndOpenCharacter(int characterId) {
  PATCHABLE(SceneProxy::CheckAndOpenCharacter, characterId);
  if (!saveData->openData.CheckCharacterOpen(characterId)) {
    saveData->OpenCharacter(characterId);
    if (QVHelper::IsNpc(characterId)) saveData->InitNpcPos(characterId);
  }
  constexpr int kPartner = 2;
  // Sent on each call for this character, also when it was open before.
  if (characterId == kPartner) Game::Get()->SendNotification(QVEventType::CV_VODEZIZ_UI_REFRESH);
}

}  // namespace QV
