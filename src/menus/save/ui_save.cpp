#include "menus/save/ui_save.h"

#include <algorithm>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/save/save_service.h"
#include "engine/core/log.h"
#include "engine/ui/scroll_view.h"
#include "framework/helper/text.h"
#include "menus/start_game.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr Vec3 kTopPlace{0, 320, -0.001f};

enum : std::uint32_t {
  kLoadTitle = 313002,
  kLoadText,
  kNoteTitle,
  kNothingText,
  kSaveTitle,
  kReplaceText,
  kSaveText,
  kCannotLoadText = 313016,
  kNotWrittenText,
  kNotNowText
};
constexpr std::uint32_t kFailureTitle = 81;

void ShowNote(std::uint32_t title, std::uint32_t text) { UIService::Instance()->ShowMessage(title, text); }

std::int64_t TimeOf(const std::shared_ptr<SaveData>& save) { return save ? save->saveInfo.time.ticks : 0; }

// Names the save after the main mission, or else after a branch mission. Without either, the name stays.
void NameAfterMission(SaveFileInfo& info) {
  const TrackMgr* track = GameFacade::GetTrackMgr();
  if (!track) return;
  const auto& branch = track->trackMission->nowBranchMission;
  const std::string main = TrackMgr::MainMissionTip();
  if (!main.empty())
    info.name = main;
  else if (branch)
    info.name = branch->tipSimple;
}

// Returns the player's own saves, the latest first.
std::vector<std::shared_ptr<SaveData>> ManualSaves() {
  std::vector<std::shared_ptr<SaveData>> saves;
  for (const auto& [id, save] : SaveService::Instance()->gameData->saveDic) {
    saves.push_back(save ? save : std::make_shared<SaveData>());  // null: the save is damaged
    saves.back()->saveInfo.id = id;
  }
  std::ranges::stable_sort(saves, std::ranges::greater(), TimeOf);
  return saves;
}

}  // namespace

void UISave::Init(const Value::List& data) {
  eSaveUIMode = data.empty() ? ESaveUIMode::存档 : data[0].As<ESaveUIMode>();
  frameName = eSaveUIMode == ESaveUIMode::存档 ? "保存游戏" : "读取游戏";
  UIFrame::Init(data);
  if (!QVConfig::mapData)
    QVConfig::mapData = QVConfig::ImportMapData();  // needed to detect damaged saves, whose maps do not exist
  CreateList();
}

// --- The list

void UISave::CreateList() {
  SaveService& service = *SaveService::Instance();
  const std::vector<Save> saves = ManualSaves();
  const Save automatic = service.DefaultSave();
  const bool hasAutomatic = automatic && !automatic->saveInfo.name.empty();

  Destroy(topSave.get());
  topSave = nullptr;
  currentSelection = nullptr;
  itemUIList.clear();
  if (eSaveUIMode == ESaveUIMode::存档 || hasAutomatic) CreateTop(automatic);
  const int firstRow = static_cast<int>(itemUIList.size());

  std::int64_t latest = hasAutomatic ? TimeOf(automatic) : 0;
  std::uint32_t latestId = 0;
  savebox->Clear();
  for (const Save& save : saves) {
    const std::uint32_t id = save->saveInfo.id;
    UIInteractive& cell = savebox->Add(std::to_string(id));
    cell.id = id;
    cell.y += firstRow;
    itemUIList.emplace_back(&cell);
    if (TimeOf(save) > latest) latest = TimeOf(save), latestId = id;
  }
  MakeRoom();
  savebox->Show([saves, latestId](Object& row, UIInteractive& cell) {
    const auto save = std::ranges::find(saves, cell.id, [](const Save& one) { return one->saveInfo.id; });
    auto* item = row.GetOrAdd<SaveItem>();
    (*save)->IsDamaged() ? item->ShowDamaged(cell.id) : item->Show(**save);
    if (cell.id == latestId) item->SetNew();
  });
  if (latestId == 0 && topSave && eSaveUIMode == ESaveUIMode::读档) topSave->Get<SaveItem>()->SetNew();
  const std::uint32_t focused = eSaveUIMode == ESaveUIMode::读档 ? latestId : savedId_;
  for (const auto& cell : itemUIList) cell->defaultFocus = cell->id == focused;
  none->SetActive(itemUIList.empty());
  InteractiveUIInit(itemUIList, !QVConfig::IsTouchMode());
}

// Creates the top row: for a new save, or with the automatic one.
void UISave::CreateTop(const Save& automatic) {
  topSave = CloneEntry(*saveBtnTemplate, saveBtnTemplate->parent());
  topSave->name = "top";
  topSave->SetLocalPosition(kTopPlace);
  auto* item = topSave->GetOrAdd<SaveItem>();
  auto* cell = topSave->GetOrAdd<UIInteractive>();
  if (eSaveUIMode == ESaveUIMode::存档) {
    item->SetHasNot();
    cell->id = static_cast<std::uint32_t>(SaveService::Instance()->gameData->GetNewSaveId());
  } else {
    automatic->IsDamaged() ? item->ShowDamaged(0) : item->Show(*automatic);
  }
  RegisterAllEvent(cell);
  itemUIList.emplace_back(cell);
}

// Without a top row, the list takes its place.
void UISave::MakeRoom() {
  auto* view = savebox->object().InParents<ScrollView>();
  auto* panel = view ? view->object().Get<Panel>() : nullptr;
  if (!panel) return;
  view->ResetPosition();
  if (listHeight_ == 0) listHeight_ = panel->clipSize.y;
  const float bottom = panel->clipCenter.y - panel->clipSize.y / 2;
  panel->clipSize.y = listHeight_ + (topSave ? 0 : savebox->cellHeight);
  panel->clipCenter.y = bottom + panel->clipSize.y / 2;
  const auto& bar = view->verticalBar;
  if (!bar) return;
  if (auto* track = bar->object().Get<Widget>()) track->SetHeight(panel->clipSize.y);
  bar->object().SetLocalPosition({bar->object().localPosition().x, panel->clipCenter.y, 0});
}

void UISave::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  const auto* item = obj ? obj->Get<SaveItem>() : nullptr;
  if (!item || !pickOn) return UIFrame::OnFocus(obj, isFocus, pickOn);
  FocusBg(obj, isFocus);
  FocusLabel(obj, isFocus, true);  // the pointer may have changed its colour
  FocusSprite(obj, isFocus, true);
  if (item->selected) item->selected->SetActive(isFocus);
  if (!isFocus) return;
  currentSelection = obj;
  PlayUISound(kMoveSound);
}

// --- Choosing

// A click that comes too early lights no row either: the player would take it for chosen.
void UISave::OnClick(Object* obj) {
  if (CanBeAnswered()) UIFrame::OnClick(obj);
}

void UISave::Trigger(Object* obj) {
  PATCHABLE(UISave::Trigger, obj);
  const auto* cell = obj ? obj->Get<UIInteractive>() : nullptr;
  const auto* item = obj ? obj->Get<SaveItem>() : nullptr;
  if (!cell || !item || !CanBeAnswered()) return;
  const bool saves = eSaveUIMode == ESaveUIMode::存档;
  if (saves && cell->id == 0) return;
  PlayUISound(kChooseSound);
  if (saves) return AskToSave(cell->id, item->CheckHas());
  item->CheckHas() ? AskToLoad(cell->id) : ShowNote(kNoteTitle, kNothingText);
}

void UISave::AskToLoad(std::uint32_t id) {
  const Save save = SaveService::Instance()->GetSave(static_cast<int>(id));
  if (!save || save->IsDamaged()) return ShowNote(kNoteTitle, kCannotLoadText);
  blocker->SetActive(true);
  UIService::Instance()->ShowGlobalTip(
      Say(kLoadTitle), FormatText(Say(kLoadText), {Say(save->saveInfo.name)}),
      WhileThere(this, [this, save] { Load(save); }),
      [blocker = blocker] {
        if (blocker) blocker->SetActive(false);
        Log("取消");
      },
      true);
}

void UISave::Load(const Save& save) {
  StartGame([self = Ref<UISave>(this), save] {
    QVConfig::runningMode = ERunningMode::正常运行;
    SceneProxy::Get()->SetSaveData(save);
    Log("读档 : " + save->saveInfo.name);
    if (self) self->Close(nullptr);
  });
}

void UISave::AskToSave(std::uint32_t id, bool replaces) {
  UIService::Instance()->ShowGlobalTip(
      Say(kSaveTitle), Say(replaces ? kReplaceText : kSaveText),
      WhileThere(this, [this, id] { SaveEntry(id); }), [] { Log("取消"); }, true);
}

void UISave::SaveEntry(std::uint32_t saveId) {
  const Save save = SceneProxy::Get()->CopySave();
  if (!save) {
    LogError("存档" + std::to_string(saveId) + "失败");
    return ShowNote(kFailureTitle, kNotNowText);
  }
  SaveFileInfo& info = save->saveInfo;
  info.id = saveId;
  info.savetype = ESavetype::手动存档;
  info.time = SaveService::Instance()->gameData->TimeOfNewSave(saveId);
  info.mapId = save->originMapData->mapId;
  info.packageName = QVConfig::setupConfig->GetPackageName();
  NameAfterMission(info);
  if (!SaveService::Instance()->SaveFixed(save)) ShowNote(kFailureTitle, kNotWrittenText);
  savedId_ = saveId;
  CreateList();
}

}  // namespace QV
