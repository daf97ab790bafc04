#include "screens/story/ui_elevator.h"

#include <algorithm>

#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/rooms.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"
#include "engine/core/log.h"
#include "engine/ui/label.h"
#include "framework/helper/text.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/flow/movie_converter.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/interaction/interactive_event.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

constexpr float kRowGap = 60, kTouchRowGap = 70, kPanelMargin = 40;
constexpr std::uint32_t kGoToText = 161, kCloseText = 162, kPadKeysText = 165;  // texts
constexpr std::uint32_t kCloseEntry = 0;

void UIElevator::Init(const Value::List& data) {
  UIBase::Init(data);
  const auto* elevator = data.empty() ? nullptr : data[0].As<ObjectEvent*>();
  doorTask = elevator ? elevator->doorTask : nullptr;
  const auto map =
      static_cast<std::uint32_t>(doorTask && doorTask->evt ? doorTask->evt->map : EGameMap::None);
  for (const auto* stop : ConfigDataManager::GetDataArrByName<ElevatorTable>())
    (stop->mapId == map ? currentLevel : tableList.emplace_back()) = stop;
  if (!doorTask || tableList.empty()) {
    LogError(doorTask ? "电梯没有其他楼层" : "没有任务等待电梯");
    return UIService::Instance()->CloseUI(this);
  }
  std::ranges::sort(tableList, {}, &ElevatorTable::id);

  const OpenData& opened = sceneProxy->saveData->openData;
  const bool aConfirms = SaveService::Instance()->GetConfirmStyle() == EConfirmStyle::A确认B取消;
  SetText(&object(), "手柄", FormatText(Say(kPadKeysText), {aConfirms ? "A" : "B", aConfirms ? "B" : "A"}));
  for (const ElevatorTable* stop : tableList)
    CreateOption(FormatText(Say(kGoToText), {Say(stop->name)}), stop->id, opened.CheckElevatorOpen(stop->id));
  CreateOption(Say(kCloseText), kCloseEntry, true);
  panel->SetHeight(height_ + 2 * kPanelMargin);
}

void UIElevator::CreateOption(const std::string& text, std::uint32_t stop, bool enabled) {
  Object* row = CloneEntry(*optionTemplate, optionParent.get());
  row->name = std::to_string(stop);
  auto* label = row->Find<Label>("text");
  if (label) label->text = text;
  StackRow(*row, label ? label->Height() : 0, QVConfig::IsTouchMode() ? kTouchRowGap : kRowGap, height_);
  SetEntryLook(*row, enabled ? EntryLook::Normal : EntryLook::Disabled);
  if (!enabled) return;
  auto* cell = row->GetOrAdd<UIInteractive>();
  cell->id = stop;
  cell->y = static_cast<int>(optionParent->children().size());
}

// --- The player chooses

void UIElevator::Trigger(Object* obj) {
  PATCHABLE(UIElevator::Trigger, obj);
  if (IsClosed() || !alphaEnd) return;  // unseen, a second press of the key that opened the screen would ride
  const std::uint32_t id = obj->Get<UIInteractive>()->id;
  const auto stop = std::ranges::find(tableList, id, &ElevatorTable::id);
  Close(nullptr);  // before the ride, which takes control from the player
  if (stop != tableList.end()) Ride(**stop);
}

void UIElevator::Ride(const ElevatorTable& to) {
  TrackMgr* track = GameFacade::GetTrackMgr();
  const int next = doorTask->next.empty() ? 0 : doorTask->next.front();
  const auto* transfer = track && next != doorTask->tid ? track->trackFlow->taskDic.find(next) : nullptr;
  if (!transfer) return LogError("电梯任务没有后续传送：" + doorTask->tname);
  if (!QVConfig::mapData->GetDoor(to.doorIndex)) return LogError("电梯没有通向任何地方：" + to.name);
  QVConfig::elevatorFrom = currentLevel;
  QVConfig::elevatorTo = &to;
  if ((*transfer)->SpeMovs.empty()) (*transfer)->SpeMovs.emplace_back();
  (*transfer)->SpeMovs.front().movName = "事件/电梯传送";
  const std::string departure =
      currentLevel ? MovieConverter::ElevatorDeparture(currentLevel->id, to.id) : "";
  doorTask->fixedMov = departure.empty() ? nullptr : std::make_shared<FixedMovie>();
  if (doorTask->fixedMov) doorTask->fixedMov->eventName = departure;
  PlayUISound(kChooseSound);
  track->trackFlow->Achieve(doorTask, false);
  const RoleCharacter* partner = PlayerService::Instance()->VodEziz.get();
  if (partner && partner->headGrid) SetScale(partner->headGrid->object(), 0);
}

void UIElevator::OnHoverOver(Object* obj) { HandleUIInteractive(obj->Get<UIInteractive>()); }

void UIElevator::OnHoverOut(Object* obj) {}

void UIElevator::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  if (obj) SetEntryLook(*obj, isFocus ? EntryLook::Focus : EntryLook::Normal);
}

}  // namespace QV
