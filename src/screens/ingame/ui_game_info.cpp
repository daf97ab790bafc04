#include "screens/ingame/ui_game_info.h"

#include <algorithm>

#include "data/enums/story.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "engine/ui/picture.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/looks.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"
#include "ui/tips/tip_records.h"

namespace QV {

namespace {

// Seconds
constexpr float kSlideSeconds = 0.5f;  // for a mission
constexpr float kFadeSeconds = 0.5f;   // for the line in the middle
constexpr float kStaySeconds = 2;      // between its fades
constexpr float kTipInterval = 0.3f;   // between two tips
constexpr float kTipFadeSeconds = 3;
// Layout units
constexpr float kSlideDistance = 300;
constexpr float kTouchMissionsX = -150;            // beside the menu's button
constexpr float kTipsY = 180, kTipsYInTalk = 320;  // above the middle of the screen
constexpr float kNewsY = 210;                      // from the upper edge: above the texts over people's heads
constexpr float kGreatNewsY = 305;                 // below the display of a boss
constexpr float kMaxLineWidth = 540;               // beside the missions
constexpr float kLineMargin = 100, kTipMargin = 60;  // extra width of the background
constexpr float kMissionMargin = 8, kMissionGap = 6;

constexpr float kTipGroundAlpha = 0.6f;

void SetAlpha(Object* part, float alpha) {
  SetPictureAlpha(part, alpha);
  SetTextAlpha(part, alpha);
}

void FillMission(Object& entry, const Mission& mission, const MissionGroupConfig& group) {
  Ref<Label> name, text;
  Ref<Widget> ground;
  Ref<Object> icon;
  const bool main = group.missionType == EMissionType::主线;
  BindChildren(entry, {{"taskName", name},
                       {"taskText", text},
                       {"Sprite", ground},
                       {main ? "taskIcon/主线任务" : "taskIcon/支线任务", icon}});
  if (!name || !text || !ground || !icon) return;
  icon->SetActive(true);
  name->text = QVHelper::BoldText(Say(group.name));
  text->text = QVHelper::WrapLine(Say(mission.tipSimple));
  const float top = name->object().localPosition().y;
  const float below = top - name->Height();
  text->object().SetLocalPosition({text->object().localPosition().x, below, 0});
  ground->SetHeight(kMissionMargin - below + text->Height());
}

}  // namespace

void UIGameInfo::OnCreate() {
  listening_ = LocalizationService::onLanguageChanged.Add([this] { ChangeLanguage(); });
}

void UIGameInfo::OnDestroy() { listening_.Remove(); }

void UIGameInfo::InitTouch() {
  if (auto* anchor = missionParent->Get<Anchor>()) anchor->offset.x = kTouchMissionsX;
}

// --- Missions

OverFight& UIGameInfo::Missions() const { return *missionParent->GetOrAdd<OverFight>(); }

void UIGameInfo::DisplayMissionNoAnima(bool show) { Missions().Show(show); }

void UIGameInfo::DisplayMissionWithAnima(bool show) {
  missionFlag = show;
  for (const Ref<Object>& entry : {lastMissionMain, lastMissionBranch}) {
    if (!entry) continue;
    if (show)
      Run(MissionAppear(entry, nullptr));
    else
      entry->SetActive(false);
  }
}

void UIGameInfo::RefreshMission() {
  const TrackMgr* track = GameFacade::GetTrackMgr();
  if (!track) return;
  const TrackMission& missions = *track->trackMission;
  ShowMission(missions.nowMainMission, missions.finishedGroup);
  ShowMission(missions.nowBranchMission, missions.finishedGroup);
}

void UIGameInfo::ShowMission(const std::shared_ptr<Mission>& mission,
                             const std::vector<std::shared_ptr<MissionGroupConfig>>& finished) {
  PATCHABLE(UIGameInfo::ShowMission, maybe(mission), finished);
  const auto group = mission ? SceneProxy::Get()->missionData->GetGroup(mission->groupId) : nullptr;
  if (!group) return;
  Ref<Object>& last = group->missionType == EMissionType::主线 ? lastMissionMain : lastMissionBranch;
  if (std::ranges::any_of(finished, [&](const auto& one) { return one->id == group->id; })) {
    Destroy(std::exchange(last, nullptr).get());
    return StackMissions();
  }
  const std::string name = std::to_string(mission->id);
  Object* parent = missionParent->Child(nameOf(group->missionType));
  if ((last && last->name == name) || !parent) return;
  Object* entry = CloneEntry(*missionGo, parent, false);
  entry->name = name;
  FillMission(*entry, *mission, *group);
  Run(MissionAppear(entry, std::exchange(last, entry)));
  StackMissions();
}

// The branch stands below the main mission, however long that is.
void UIGameInfo::StackMissions() {
  Object* branch = missionParent->Child(nameOf(EMissionType::支线));
  const auto* main = lastMissionMain ? lastMissionMain->Find<Widget>("Sprite") : nullptr;
  if (branch) branch->SetLocalPosition({0, main ? -main->Height() - kMissionGap : 0, 0});
}

void UIGameInfo::ChangeLanguage() {
  for (Ref<Object>* entry : {&lastMissionMain, &lastMissionBranch})
    Destroy(std::exchange(*entry, nullptr).get());
  RefreshMission();
}

// The new mission slides in from the right; the old one slides out there, and fades.
Routine UIGameInfo::MissionAppear(Ref<Object> current, Ref<Object> last) {
  if (missionFlag && current) current->SetActive(true);
  co_await Animate(Clock::Game, kSlideSeconds, [current, last](float k) {
    if (current) current->SetLocalPosition({kSlideDistance * (1 - k), 0, 0});
    if (!last) return;
    last->SetLocalPosition({kSlideDistance * k, 0, 0});
    SetAlpha(last.get(), 1 - k);
  });
  Destroy(last.get());
}

// --- The line in the middle

void UIGameInfo::SetInfoCenter(const TextInfo& info) {
  if (info.text.empty()) return HideInfoCenter();
  Ref<Widget> follows, fixed;
  BindChildren(infoCenter->object(), {{"bg1", follows}, {"bg2", fixed}});
  if (!follows || !fixed) return;
  const bool plain = info.bgStyle != 1;
  infoCenter->text = QVHelper::BoldText(Say(info.text));
  infoCenter->fontSize = static_cast<float>(info.size);
  infoCenter->spacing = plain ? 0 : 10;
  if (const float width = infoCenter->Width(); width > kMaxLineWidth)
    infoCenter->fontSize *= kMaxLineWidth / width;
  follows->SetWidth(infoCenter->Width() + kLineMargin);
  if (auto* anchor = infoCenter->object().Get<Anchor>()) anchor->offset.y = -(plain ? kNewsY : kGreatNewsY);
  follows->object().SetActive(plain);
  fixed->object().SetActive(!plain);
  leftInfoTime = kStaySeconds;
  if (!infoCenter->object().activeSelf()) center_.Run(this, DisplayCenterInfo());
}

void UIGameInfo::HideInfoCenter() {
  center_.Stop();
  infoCenter->object().SetActive(false);
}

bool UIGameInfo::HasNews() const { return infoCenter->object().activeSelf(); }

// A text that is set while the line before fades out disappears with it.
Routine UIGameInfo::DisplayCenterInfo() {
  infoCenter->object().SetActive(true);
  co_await Animate(Clock::Real, kFadeSeconds, [this](float k) { SetAlpha(&infoCenter->object(), k); });
  for (; leftInfoTime > 0; leftInfoTime -= World::Get().RealFrameTime()) co_await NextFrame{};
  co_await Animate(Clock::Real, kFadeSeconds, [this](float k) { SetAlpha(&infoCenter->object(), 1 - k); });
  infoCenter->object().SetActive(false);
}

// --- Tips

void UIGameInfo::ShowTextTip(const std::string& text) { ShowTextTips({Say(text)}); }

void UIGameInfo::ShowTextTips(const std::vector<std::string>& texts) {
  if (auto* anchor = ItemTipParent->Get<Anchor>())
    anchor->offset.y = UIService::IsDialogOpen ? kTipsYInTalk : kTipsY;
  loadingTipTextDatas.insert(loadingTipTextDatas.end(), texts.begin(), texts.end());
  if (tips_.Done()) tips_ = Run(IEShowTextTips());
}

void UIGameInfo::AddItemTips(const Items& items) { ShowTextTips(GetItemTextList(items, true)); }

void UIGameInfo::RemoveItemTips(const Items& items) { ShowTextTips(GetItemTextList(items, false)); }

std::vector<std::string> UIGameInfo::GetItemTextList(const Items& items, bool added) const {
  std::vector<std::string> texts;
  const std::string format = Say(added ? "获得：{0}×{1}" : "消耗：{0}×{1}");
  for (const auto& item : items) texts.push_back(FormatText(format, {Say(item->GetItemName()), item->num}));
  return texts;
}

Routine UIGameInfo::IEShowTextTips() {
  while (!loadingTipTextDatas.empty()) {
    ShowTip(loadingTipTextDatas.front());
    loadingTipTextDatas.pop_front();
    co_await Seconds{kTipInterval};
  }
}

void UIGameInfo::ShowTip(const std::string& text) {
  const auto shown = ItemTipGrid->Cells();
  if (ItemTipGrid->maxPerLine > 0 && static_cast<int>(shown.size()) >= ItemTipGrid->maxPerLine)
    Destroy(shown.front());
  Object* tip = CloneEntry(*ItemTipTemplate, &ItemTipGrid->object());
  Ref<Label> label;
  Ref<Widget> ground;
  BindChildren(*tip, {{"ItemLabel", label}, {"ItemBg", ground}});
  if (label) label->text = text;
  if (label && ground) ground->SetWidth(label->Width() + kTipMargin);
  ItemTipGrid->Reposition();
  Run(TipItemAlpha(tip));
}

Routine UIGameInfo::TipItemAlpha(Ref<Object> tip) {
  co_await Animate(Clock::Game, kTipFadeSeconds, [tip](float k) {
    SetPictureAlpha(tip.get(), kTipGroundAlpha * (1 - k));
    SetTextAlpha(tip.get(), 1 - k);
  });
  Destroy(tip.get());
}

}  // namespace QV
