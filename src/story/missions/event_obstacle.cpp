#include "story/missions/event_obstacle.h"

#include <algorithm>

#include "app/resources/resource_mgr.h"
#include "data/enums/number_ranges.h"
#include "data/enums/story.h"
#include "engine/core/world.h"
#include "engine/physics/collider.h"
#include "player/hero/hero_of.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr int kLeaveGuildMission = 10010;

void Play(const std::string& movie) { GameFacade::GetEventMgr()->PlayMovie("序章-演出/" + movie); }

}  // namespace

// --- EventObstacle

void EventObstacle::OnCreate() { object().SetActive(false); }

bool EventObstacle::CheckActive() const {
  const SceneProxy& state = *SceneProxy::Get();
  const TrackMission& missions = *GameFacade::GetTrackMgr()->trackMission;
  const std::string& name = object().name;
  const int first = missionIds.empty() ? 0 : missionIds.front();
  if (name == "凯夏初见") {
    if (state.saveData->openData.meetkaiXia || !missions.CheckNowTask(first)) return false;
    Play("序章-战斗1完成后创建凯夏");
    return true;
  }
  if (name == "第三章阻挡石碓") return !state.CheckMissionFinished(first);
  if (name == "下水道血迹" || name == "初始房间血迹" || name == "城镇血迹") {
    const bool washedOff = missionIds.size() > 1 && state.CheckMissionFinished(missionIds[1]);
    return state.CheckMissionFinished(first) && !washedOff;
  }
  return std::any_of(missionIds.begin(), missionIds.end(), [&](int id) { return missions.CheckNowTask(id); });
}

void EventObstacle::Init() {
  const bool here = CheckActive();
  object().SetActive(here);
  if (!here) return;
  if (std::find(missionIds.begin(), missionIds.end(), kLeaveGuildMission) != missionIds.end())
    Play("序章-离开鬣狗工会");
  if (!createMissionIcon || icon_ || missionIds.empty()) return;
  icon_ = ResourceMgr::Make("Animation\\地图\\图标\\任务", &object(), {}, 2);
  if (!icon_) return;
  const auto group =
      SceneProxy::Get()->missionData->GetGroup(missionIds.front() / StoryRanges::missionIdRang);
  Object* mark = group ? icon_->Child(nameOf(group->missionType)) : nullptr;
  if (mark) mark->SetActive(true);
}

// --- LieGouStairs

void LieGouStairs::OnTriggerEnter(Collider& other) {
  if (!IsHeroTrigger(other)) return;
  GameFacade::GetDialogueMgr()->HitMurmurCondition(EMurmurOpenType::鬣狗公会一楼瓦德上楼触发);
  Play("序章-鬣狗工会迪鲁站边上");
}

void LieGouStairs::OnTriggerExit(Collider& other) {
  if (IsHeroTrigger(other)) Play("序章-鬣狗工会迪鲁跟随");
}

}  // namespace QV
