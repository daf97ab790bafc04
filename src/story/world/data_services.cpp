// The parts of data services that need the running game.
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"

namespace QV {

namespace {

bool tellsFailure = true;  // only the first failure is shown to the player
const PerRun perRun(tellsFailure);

void TellNotWritten() {
  constexpr std::uint32_t kFailure = 81, kNotWritten = 313017;  // texts
  // exchange reads the flag and clears it in one step: the first failure shows the message, the
  // next ones find false. SaveDefault sets it again after a success, so a later failure is told
  // once more.
  if (std::exchange(tellsFailure, false)) UIService::Instance()->ShowMessage(kFailure, kNotWritten);
}

}  // namespace

void SaveService::SaveDefault() {
  const EventMgr* events = GameFacade::GetEventMgr();
  // The timed save tries again later; one on entering a dungeon is left out.
  if (events && events->HasMore()) return;
  // Reset before the checks below, so an attempt that fails there waits for a whole interval. The
  // return above leaves the count alone, which is why the timed save can try again soon.
  saveTimeCount = 0;
  SceneProxy* proxy = SceneProxy::Get();
  const auto save = proxy ? proxy->CopySave() : nullptr;
  const std::string mission = TrackMgr::MainMissionTip();
  // The main mission becomes the title of the save, so without one nothing is saved.
  if (!save || mission.empty()) return;
  const EGameMap map = save->originMapData->mapId;
  SaveFileInfo& info = save->saveInfo;
  info.id = 0;
  info.time = gameData->TimeOfNewSave(0);
  info.mapId = map;
  info.savetype = ESavetype::自动存档;
  info.packageName = QVConfig::setupConfig->GetPackageName();
  info.name = mission;
  SetDefaultSave(save);
  exportFlag = true;
  if (!SaveGameData()) return TellNotWritten();
  tellsFailure = true;
  UIService::Instance()->OpenUI(UIName::UIAnimationSave);
  LogWarning("默认存档成功，" + nameOf(map));
}

bool SaveService::SaveFixed(const std::shared_ptr<SaveData>& save) {
  const std::uint32_t id = save->saveInfo.id;
  // The old save in this slot goes first, so the new one takes its place however insert treats a
  // key that exists. If writing fails, the new one still stays in saveDic.
  gameData->saveDic.erase(id);
  gameData->saveDic.insert(id, save);
  exportFlag = true;
  if (!SaveGameData()) return false;
  UIService::Instance()->OpenUI(UIName::UIAnimationSave);
  Log("手动游戏存档成功");
  return true;
}

std::vector<const AlchemyTable*> TableService::GetAlchemyTablesByLevel(int type) {
  const SceneProxy* proxy = SceneProxy::Get();
  // Without a game the chapter counts as 0.
  const int chapter = proxy ? static_cast<int>(proxy->CurrentChapter()) : 0;
  auto rows = ConfigDataManager::GetDataArrByName<AlchemyTable>();
  // Keeps rows whose level equals type and whose chapter has been reached: in chapter 2, rows of
  // chapters 0 to 2 stay and those of 3 go.
  std::erase_if(rows, [=](const AlchemyTable* row) { return row->level != type || row->chapter > chapter; });
  return rows;
}

}  // namespace QV
