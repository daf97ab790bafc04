#include "screens/journal/ui_mission_info.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/enums/story.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"

namespace QV {

constexpr int kTouchRowHeight = 80;
constexpr float kUnscrolledY = -600;  // rows above this are visible without scrolling
constexpr float kScrollStep = -0.2f;
constexpr float kParagraphGap = 12;
constexpr std::uint32_t kClientText = 313040, kPinText = 313041, kUnpinText = 313042;  // texts

void UIMissionInfo::Init(UIBase& parent) {
  UITabChild::Init(parent);
  optionScrollView = optionParent->InParents<ScrollView>();
  logScrollView = logParent->InParents<ScrollView>();
  const TrackMgr* track = GameFacade::GetTrackMgr();
  trackMission = track ? track->trackMission.get() : nullptr;
  parent.RegisterMouseHover(tagBtn.get());
  tagBtn->GetOrAdd<PointerTarget>()->clicked = [this] {
    if (parentUI->CheckClickEffective()) OnYDown();
  };
}

void UIMissionInfo::InitMobile() { optionItemHeight = kTouchRowHeight; }

void UIMissionInfo::OpenUI() {
  UITabChild::OpenUI();
  CreateMission();
}

MissionInfo* UIMissionInfo::Saved() const {
  return parentUI->sceneProxy && parentUI->sceneProxy->saveData ? &parentUI->sceneProxy->saveData->missionInfo
                                                                : nullptr;
}

// --- The list

void UIMissionInfo::CreateMission() {
  itemUIList.clear();
  DestroyChildren(*optionParent);
  allGroupDic.clear();
  missionNumber = 0;
  optionPosY = 0;
  const MissionInfo* saved = Saved();
  const auto list = [&](const char* heading, EMissionType type) {
    InitMissionLabel(heading);
    if (!trackMission || !saved) return;
    for (const auto& [groupId, mission] : trackMission->groupMissionDic) {
      const auto group = parentUI->sceneProxy->missionData->GetGroup(groupId);
      if (group && group->missionType == type && saved->showableGroup.contains(groupId))
        InitMissionOption(*group);
    }
  };
  list("主线", EMissionType::主线);
  list("支线", EMissionType::支线);
  InitMissionLabel("已完成");
  if (trackMission)
    for (const auto& group : trackMission->finishedGroup) InitMissionOption(*group);
  if (optionScrollView) optionScrollView->ResetPosition();
  if (itemUIList.empty()) ShowDetail(nullptr);
  parentUI->InteractiveUIInit(itemUIList, true);
  RefreshGroupTag();
}

Object* UIMissionInfo::AddRow(const Object& pattern, const std::string& name) {
  optionPosY -= static_cast<float>(optionItemHeight);
  Object* row = CloneEntry(pattern, optionParent.get());
  row->name = name;
  row->SetLocalPosition({0, optionPosY, 0});
  return row;
}

void UIMissionInfo::InitMissionLabel(const std::string& groupName) {
  SetText(AddRow(*optionLabelTemplate, groupName), "name", QVHelper::BoldText(Say(groupName)));
}

void UIMissionInfo::InitMissionOption(const MissionGroupConfig& group) {
  Object* row = AddRow(*optionListTemplate, std::to_string(group.id));
  SetText(row, "name", Say(group.name));
  allGroupDic[group.id] = row;
  auto* cell = row->GetOrAdd<UIInteractive>();
  cell->y = missionNumber++;
  parentUI->RegisterAllEvent(cell);
  itemUIList.emplace_back(cell);
}

void UIMissionInfo::PickOn(Object* obj) {
  UITabChild::PickOn(obj);
  ShowDetail(obj);
  if (!parentUI->tabOpening) PlayUISound(kMoveSound);
}

// --- The group that has the focus

void UIMissionInfo::ShowDetail(Object* row) {
  focusGroupId = row ? ParseNumber<int>(row->name).value_or(0) : 0;
  const SceneProxy* story = parentUI->sceneProxy;
  const auto group = story && story->missionData ? story->missionData->GetGroup(focusGroupId) : nullptr;
  logGroup->text = group ? QVHelper::BoldText(Say(group->name)) : "";
  client->text = group ? Say(kClientText) + Say(group->client) : "";
  tagBtn->SetActive(CanBePinned(focusGroupId));
  SetTagBtn();
  ShowLog(focusGroupId);
  if (!row || !uiScrollBar_option->visible()) return;
  const float y = row->localPosition().y, end = optionPosY - static_cast<float>(optionItemHeight);
  uiScrollBar_option->SetValue(y > kUnscrolledY ? 0 : y / end);
}

void UIMissionInfo::ShowLog(int groupId) {
  DestroyChildren(*logParent);
  const MissionInfo* saved = Saved();
  const auto* lines = saved ? saved->GetLog(groupId) : nullptr;
  if (!lines) return;
  float height = 0;
  for (const std::string& line : *lines) {
    Object* paragraph = CloneEntry(*logTemplate, logParent.get());
    paragraph->name = line;
    auto* label = paragraph->Get<Label>();
    if (label) label->text = Say(line);
    StackRow(*paragraph, label ? label->Height() : 0, kParagraphGap, height);
  }
  if (logScrollView) logScrollView->ResetPosition();
}

void UIMissionInfo::OnScroll(float vr) {
  if (uiScrollBar_log->visible()) uiScrollBar_log->SetValue(uiScrollBar_log->value() + vr * kScrollStep);
}

// --- Pinning

bool UIMissionInfo::CanBePinned(int groupId) const {
  if (!trackMission || !Saved()) return false;
  const auto group = parentUI->sceneProxy->missionData->GetGroup(groupId);
  const auto& done = trackMission->finishedGroup;
  return group && group->missionType == EMissionType::支线 && !std::ranges::count(done, group);
}

void UIMissionInfo::RefreshGroupTag() {
  const MissionInfo* saved = Saved();
  for (const auto& [groupId, row] : allGroupDic)
    ShowPart(row.get(), "tag", saved && saved->groupIdTagged == groupId);
  SetTagBtn();
}

void UIMissionInfo::SetTagBtn() {
  const MissionInfo* saved = Saved();
  const bool pinned = saved && focusGroupId > 0 && saved->groupIdTagged == focusGroupId;
  SetText(tagBtn.get(), "word", QVHelper::BoldText(Say(pinned ? kUnpinText : kPinText)));
}

void UIMissionInfo::OnYDown() {
  parentUI->AnimaButton(tagBtn.get(), [this] { Pin(); });
}

void UIMissionInfo::Pin() {
  if (!CanBePinned(focusGroupId)) return;
  int& pinned = Saved()->groupIdTagged;
  if (pinned == focusGroupId) {
    pinned = 0;
  } else {
    pinned = focusGroupId;
    if (const auto* mission = trackMission->groupMissionDic.find(focusGroupId))
      trackMission->nowBranchMission = *mission;
    Notify(QVEventType::CV_MISSION_REFRESH);
  }
  RefreshGroupTag();
}

}  // namespace QV
