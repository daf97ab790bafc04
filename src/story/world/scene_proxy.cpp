/*
 * Keeps the save of the running game together with its story data, and applies the rules for
 * changing them. SetSaveData installs a deep copy and imports flows and missions for its chapter;
 * CopySave gathers tasks, missions and the room back into the save and returns another copy.
 * Played seconds add up in AddTimePeriod until CheckTimePeriod turns day into night or back and
 * lets missions and flows react. Without a save, questions get neutral answers and changes are
 * ignored, so most callers need no test of their own.
 */
#include "story/world/scene_proxy.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/characters/character_config.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/game.h"
#include "data/enums/maps.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/story/mission_data.h"
#include "data/tables/table_service.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/missions/track_mission.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

// Returns the time of day that the next room begins with.
static ETimePeriod ComingTimePeriod(const SceneProxy& scene) {
  const ETimePeriod now = scene.CurrentTimePeriod();
  if (!scene.IsTimePeriodChangable()) return now;
  // Whatever isn't 白天 is followed by 白天, None included. CheckTimePeriod and GetAllNpcPos both ask
  // here, so people stand where the coming period wants them even if they are placed before the
  // change.
  return now == ETimePeriod::白天 ? ETimePeriod::夜晚 : ETimePeriod::白天;
}

// Starts with empty story data, so that both pointers can be used before a save is installed.
SceneProxy::SceneProxy()
    : Proxy(NAME), flowData(std::make_shared<FlowData>()), missionData(std::make_shared<MissionData>()) {}

SceneProxy* SceneProxy::Get() { return Game::Get() ? Game::Get()->RetrieveProxy<SceneProxy>(NAME) : nullptr; }

SaveData* SceneProxy::CurrentSave() {
  const SceneProxy* scene = Get();
  return scene ? scene->saveData.get() : nullptr;
}

void SceneProxy::SetSaveData(const std::shared_ptr<SaveData>& save) {
  // A deep copy, so that playing on doesn't alter the save in the player's list.
  saveData = QVHelper::DepthClone(save);
  SaveService::saveTimeCount = 0;  // the automatic save may be another game's: the player can still go back to it
  for (const auto& [id, one] : saveData->playerData.infoDic)
    if (one) one->attr.HP = std::max(one->attr.HP, 1);  // older versions could save a dead character
  QVConfig::InitGameData();
  // Builds the names of story files: "flow" gives "flowOverture" for chapter 0 and "flowChapter2"
  // for chapter 2.
  const auto file = [](const std::string& kind, int chapter) {
    return kind + (chapter == 0 ? "Overture" : "Chapter" + std::to_string(chapter));
  };
  // Read after saveData was replaced, so this is the chapter of the new save.
  const int chapter = static_cast<int>(CurrentChapter());
  missionData = TrackMgr::ImportMission("missionGlobal");
  flowData = TrackMgr::ImportFlow("flowGlobal");
  flowData->Concat(*TrackMgr::ImportFlow(file("flow", chapter)));
  // Missions of earlier chapters are kept, flows are not: a save in chapter 2 gets the mission
  // files of chapters 0, 1 and 2, but only the flow file of chapter 2, each beside the global one.
  for (int reached = 0; reached <= chapter; ++reached)
    missionData->Concat(*TrackMgr::ImportMission(file("mission", reached)));
  saveData->InitAdditionalInfo();
  QVConfig::InitSecondMapData();
}

// Returns why the game can't be saved now; empty when it can.
static std::string WhyNotSaved() {
  // Has to stay first: the later checks and CopySave use the other managers without testing them.
  if (!GameFacade::GetMapMgr()) return "GameFacade环境尚未完成";
  if (!MapMgr::MapIsValid) return "场景尚未加载完成";
  const Hero* hero = PlayerService::Instance()->Hero.get();
  if (!hero) return "主角不在场景中";
  // A hero without attributes passes; only a known HP of 0 or less counts as dead.
  if (const RoleAttribute* life = hero->GetAttribute(); life && life->HP <= 0) return "主角已死亡";
  // A script or talk can begin behind the open diary. The saved game would go on without the rest of it.
  if (UIService::IsDialogOpen) return "对话还没结束";
  const EventMgr& events = *GameFacade::GetEventMgr();
  // Both are needed: one asks about a script that runs, the other about entries still waiting.
  return events.IsRun() || events.HasMore() ? "剧情还没说完" : "";
}

std::shared_ptr<SaveData> SceneProxy::CopySave() {
  if (!saveData) return nullptr;
  if (const std::string reason = WhyNotSaved(); !reason.empty()) {
    LogWarning("获取存档数据失败，" + reason);
    return nullptr;
  }
  const TrackMgr& track = *GameFacade::GetTrackMgr();
  // These steps write into the running save itself, and the copy is made last so that it contains
  // them. They remain there even if CheckValid then refuses the copy.
  track.trackFlow->SaveTo(*saveData);
  track.trackMission->SaveTo(saveData->missionInfo);
  saveData->originMapData = GameFacade::GetMapMgr()->SaveMapData();
  return saveData->CheckValid() ? QVHelper::DepthClone(saveData) : nullptr;
}

EChapter SceneProxy::CurrentChapter() const { return saveData ? saveData->currentChapter : EChapter::序章; }

bool SceneProxy::CheckChapter(const std::string& chapters) const {
  constexpr int kAnyChapter = 9;
  const int now = static_cast<int>(CurrentChapter());
  // The whole text is compared with 9 before it is split. For "0,2" the parts are 0 and 2, so
  // chapter 2 matches and chapter 1 doesn't.
  if (ParseNumber<int>(chapters) == kAnyChapter) return true;
  const auto listed = Split(chapters, ',');
  return std::any_of(listed.begin(), listed.end(),
                     [now](std::string_view one) { return ParseNumber<int>(one) == now; });
}

// --- Day and night

ETimePeriod SceneProxy::CurrentTimePeriod() const {
  return saveData ? saveData->currentTimePeriod : ETimePeriod::None;
}

bool SceneProxy::IsNight() {
  const SceneProxy* scene = Get();
  return scene && scene->CurrentTimePeriod() == ETimePeriod::夜晚;
}

void SceneProxy::SetTimePeriod(ETimePeriod period) {
  if (!saveData || period == ETimePeriod::None) return;
  // Comes before the comparison, so setting 白天 again after 400 seconds of it starts the count
  // afresh.
  saveData->timePeriodCount = 0;
  if (saveData->currentTimePeriod == period) return;
  // Counted on the change to 白天 only, so one day covers a 白天 and the 夜晚 after it.
  if (period == ETimePeriod::白天) ++saveData->currentDay;
  saveData->currentTimePeriod = period;
  // Runs last, so that missions checking the time already see the new period.
  if (TrackMgr* track = GameFacade::GetTrackMgr()) track->CheckMission(EMissionCondition::时间切换, {period});
}

void SceneProxy::StopTimePeriod() {
  if (saveData) saveData->timePeriodStopFlag = true;
}

void SceneProxy::AddTimePeriod(float seconds) {
  // The flag holds back only the seconds added here. SetTimePeriod and scripts that add to
  // timePeriodCount themselves still take effect.
  if (saveData && !saveData->timePeriodStopFlag) saveData->timePeriodCount += seconds;
}

bool SceneProxy::IsTimePeriodChangable() const {
  // Reaching the range exactly is enough: 600 of 600 seconds counts, 599.5 doesn't.
  return saveData && saveData->timePeriodCount >= static_cast<float>(timePeriodRange);
}

bool SceneProxy::CheckTimePeriod() {
  if (!IsTimePeriodChangable()) return false;
  // The coming period is worked out before SetTimePeriod clears the count. With the count at 0, a
  // second call straight after returns false.
  SetTimePeriod(ComingTimePeriod(*this));
  if (MapMgr::currentMapType == EMapType::主城) UIService::Instance()->OpenUI(UIName::UIWeather);
  // Flows meant for the period that just ended are dropped after the change.
  if (TrackMgr* track = GameFacade::GetTrackMgr()) track->GiveUpLifeFlow(EPlayerEvtLifeRange::当前时间点);
  return true;
}

void SceneProxy::ContinueTimePeriod() {
  if (saveData) saveData->timePeriodStopFlag = false;
}

std::string SceneProxy::GetTimePeriod() const {
  const int seconds = saveData ? static_cast<int>(saveData->timePeriodCount) : 0;
  // Fractions are cut off: 450.9 seconds become 450, which gives 7 minutes and 30 seconds.
  return std::to_string(seconds / 60) + "分" + std::to_string(seconds % 60) + "秒";
}

// --- Rooms

int SceneProxy::GetRoomArriveTime(EGameMap mapId) const {
  // Looks the room up without adding it; a room without an entry counts as 0 visits.
  const int* times = saveData ? saveData->roomArriveTimes.find(mapId) : nullptr;
  return times ? *times : 0;
}

// Must be asked before AddRoomArriveTime counts the present visit, or the first one already looks
// like a return.
bool SceneProxy::NeverEnterRoom(EGameMap mapId) const { return GetRoomArriveTime(mapId) == 0; }

void SceneProxy::AddRoomArriveTime(EGameMap mapId) {
  if (saveData) ++saveData->roomArriveTimes[mapId];
}

std::vector<std::shared_ptr<NpcPosition>> SceneProxy::GetAllNpcPos(EGameMap mapId) const {
  std::vector<std::shared_ptr<NpcPosition>> places;
  if (!saveData) return places;
  // People without a place in this room at the coming time are left out, so the list holds no
  // null.
  for (const auto& [id, person] : saveData->npcInfoDic)
    if (const auto place = person ? person->GetCurrentMapPos(mapId, ComingTimePeriod(*this)) : nullptr)
      places.push_back(place);
  return places;
}

std::shared_ptr<NpcInfo> SceneProxy::GetNpcInfo(int characterId) {
  return saveData ? saveData->GetNpcInfo(characterId) : nullptr;
}

std::shared_ptr<NpcPosition> SceneProxy::GetCurrentNpcPos(int characterId) {
  const auto person = GetNpcInfo(characterId);
  // Uses the present period, unlike GetAllNpcPos, which looks ahead to a change that is due.
  return person ? person->GetCurrentNpcPos(CurrentTimePeriod()) : nullptr;
}

std::string SceneProxy::KnownName(int characterId) const {
  // CurrentChapter also gives 序章 without a save, so her name stays hidden then too.
  const bool unknown = characterId == static_cast<int>(ENpcId::凯夏) && CurrentChapter() == EChapter::序章;
  return unknown ? "少女" : TableService::GetCharacterName(characterId);
}

// --- Once

void SceneProxy::CheckAndOpenGuide(EGameGuide guide) {
  if (!saveData || QVConfig::runningMode == ERunningMode::测试演出) return;
  // Returns before the lesson is recorded, so it can still appear later when the player isn't
  // using touch.
  if (guide == EGameGuide::移动交互 && QVConfig::IsTouchMode()) return;
  if (saveData->openData.CheckGuideOpened(guide)) return;
  // Recorded even if showGuide is off. Such a lesson won't open by itself later, though the
  // message below still announces it.
  saveData->openData.AddGuideOpened(guide);
  if (QVConfig::setupConfig->showGuide) UIService::Instance()->OpenUI(UIName::UIGuide, Value::List{guide});
  Notify(QVEventType::CV_TIPTEXT_SHOW, "解锁新教程");
}

void SceneProxy::CheckAndOpenCharacter(int characterId) {
  if (!saveData) return;
  // Opening and placing happen once. Repeating InitNpcPos on later calls could undo where the
  // story has moved the person since.
  if (!saveData->openData.CheckCharacterOpen(characterId)) {
    saveData->OpenCharacter(characterId);
    if (QVHelper::IsNpc(characterId)) saveData->InitNpcPos(characterId);
  }
  // Outside the test above, so the display is refreshed even if the partner was open already.
  if (characterId == kPartnerId) Notify(QVEventType::CV_VODEZIZ_UI_REFRESH);
}

void SceneProxy::CheckAndOpenIllustration(int characterId) {
  // A repeated call ends here, so the message appears once for each character.
  if (!saveData || saveData->openData.CheckIllustrationOpened(characterId)) return;
  saveData->openData.AddIllustrationOpened(characterId);
  Notify(QVEventType::CV_TIPTEXT_SHOW, "解锁新图鉴");
}

}  // namespace QV
