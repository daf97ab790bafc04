#include "story/flow/story_deeds.h"

#include <unordered_map>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/world/second_map_data.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "fx/flip_service.h"
#include "player/bag/bag_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"
#include "ui/tips/tip_records.h"
#include "world/map_mgr.h"

namespace QVFw {

using namespace QV;

namespace {

OpenData& Opened() { return SceneProxy::Get()->saveData->openData; }

// --- The star shrimp, which lures to the beach

void Tell(const char* text) { UIService::Instance()->ShowMessage("放置提示", text); }

StoryDeed PlaceShrimp() {
  constexpr auto kShrimp = static_cast<std::uint32_t>(EItemId::星辰虾);
  if (Opened().openFightingBeach) {
    Tell("已放置星辰虾！");
  } else if (!GameFacade::GetBagMgr()->HasItem(kShrimp, 1)) {
    Tell("星辰虾数量不足！");
  } else {
    const auto place = [] {
      if (!GameFacade::GetBagMgr()->DecreaseItemInBag(kShrimp, 1, EItemType::None)) return;
      Opened().openFightingBeach = true;
      Notify(QVEventType::CV_GAME_INFOCENTER, TextInfo{Say("成功放置星辰虾！")});
    };
    UIService::Instance()->ShowGlobalTip(
        Say("放置确认"), Say("是否放置星辰虾？"), place, [] { Log("星辰虾取消放置"); }, true);
  }
  return StoryDeed::Done;
}

// --- The first boss's room: how strong he is, and which of his stories begins

StoryDeed EnterBossRoom(float hpRatio, const std::string& message, StoryDeed deed = StoryDeed::Done) {
  GameFacade::GetMapMgr()->boss1HpRatio = hpRatio;
  Log(message);
  if (QVConfig::showDebug) UIService::Instance()->ShowFloatText(message, 0);
  return deed;
}

StoryDeed EnterBossRoom1() {
  constexpr int kDebtMissions[] = {1023003, 1023004};
  const SceneProxy& state = *SceneProxy::Get();
  if (!state.CheckMissionFinished(kDebtMissions[0]) && !state.CheckMissionFinished(kDebtMissions[1]))
    return EnterBossRoom(1, "进入Boss支线5", StoryDeed::InPlaceOfMovie);
  Opened().openBossLine12 = true;
  return EnterBossRoom(1, "进入Boss支线1");
}

StoryDeed EnterBossRoom2() {
  Opened().openBossLine12 = true;
  return EnterBossRoom(0.7f, "进入Boss支线2");
}

StoryDeed EnterBossRoom3() {
  Opened().openBossLine3 = true;
  return EnterBossRoom(0.7f, "进入Boss支线3");
}

// From now on the swordsman uses all his attacks once his shield is broken.
StoryDeed ProvokeSwordsman() {
  Opened().openSwordManAttackPeriod2 = true;
  return StoryDeed::Done;
}

// --- Islands

// Leaves the room only when the island's map has opened.
StoryDeed Travel(ESecondMapType island, bool anew) {
  FlipService::Instance()->FadeScreenColorIn(
      [island, anew] {
        if (anew) {
          SceneProxy::Get()->saveData->secondMapDic.clear();
          QVConfig::InitSecondMapData();
          UIService::Instance()->ClosePop(UIName::UICustom);
        }
        const auto map = QVConfig::secondMapData ? QVConfig::secondMapData->GetConfig(island) : nullptr;
        if (map && UIService::Instance()->OpenUI(UIName::UISecondMap, {map}))
          return GameFacade::GetMapMgr()->DestroyMap(EGameMap::None);
        LogError("没有小岛地图：" + nameOf(island));
        FlipService::Instance()->FadeScreenColorOut();
      },
      true);
  return StoryDeed::Done;
}

StoryDeed UseShrine() {
  const bool again = std::exchange(Opened().shrineInteraction, true);
  GameFacade::GetEventMgr()->PlayMovie(again ? "事件/神龛互动-循环" : "事件/神龛互动");
  return StoryDeed::Done;
}

const std::unordered_map<std::string, StoryDeed (*)()> kDeeds{
    {"事件/星辰虾放置", PlaceShrimp},
    {"事件/进入Boss房间1情况1", EnterBossRoom1},
    {"事件/进入Boss房间1情况2", EnterBossRoom2},
    {"事件/进入Boss房间1情况3", EnterBossRoom3},
    {"事件/剑客不再留手", ProvokeSwordsman},
    {"事件/开启小岛地图", [] { return Travel(ESecondMapType::陆珊瑚, true); }},
    {"事件/陆珊瑚传送", [] { return Travel(ESecondMapType::陆珊瑚, false); }},
    {"事件/红杉林传送", [] { return Travel(ESecondMapType::红杉林, false); }},
    {"事件/沼泽传送", [] { return Travel(ESecondMapType::沼泽, false); }},
    {"事件/神龛互动", UseShrine},
};

}  // namespace

StoryDeed DoStoryDeed(const std::string& name) {
  const auto deed = kDeeds.find(name);
  return deed == kDeeds.end() ? StoryDeed::None : deed->second();
}

bool IsStoryDeed(const std::string& name) { return kDeeds.contains(name); }

}  // namespace QVFw
