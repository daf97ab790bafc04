#include "story/interaction/story_zones.h"

#include <algorithm>

#include "data/enums/characters.h"
#include "data/enums/items.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "enemies/enemy_service.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr int kMister = static_cast<int>(ENpcId::米斯特), kBister = static_cast<int>(ENpcId::比斯特);

// Each returns whether its zone acts now. A one-time zone is also marked as done.
using Condition = bool (*)(OpenData&, Hero&);

bool MeetKaixia(OpenData& open, Hero&) { return !std::exchange(open.meetkaiXia, true); }

bool BringMister(OpenData& open, Hero&) {
  const bool hasRing = GameFacade::GetBagMgr()->HasItem(static_cast<std::uint32_t>(EItemId::卡沙戒指), 0);
  if (!hasRing || open.CheckCharacterOpen(kMister)) return false;
  SceneProxy::Get()->CheckAndOpenCharacter(kMister);
  return true;
}

bool TalkToBister(OpenData& open, Hero& hero) {
  if (!open.CheckCharacterOpen(kBister) || std::exchange(open.biSiTeTalk, true)) return false;
  if (RoleCharacter* bister = GameFacade::GetMapMgr()->FoundRole(kBister)) bister->FaceToRole(&hero);
  return true;
}

bool MeetKiller(OpenData& open, Hero&) { return !std::exchange(open.meetKiller, true); }

struct Zone {
  const char* name;
  Condition condition;      // null: every time
  EMurmurOpenType murmur;   // said by somebody; 0: none
  const char* movie = "";   // script that is played; empty: none
  bool heroStands = false;  // the hero stops to talk; a fight or a script puts it off
};
constexpr Zone kZones[] = {
    {"凯夏初见", MeetKaixia, {}, "序章-对话/广场-凯夏中毒", true},
    {"凯夏自语", nullptr, EMurmurOpenType::凯夏入场进入玩家镜头},
    {"小台词114", nullptr, EMurmurOpenType::序章离开武器工坊后触发},
    {"米斯特触发", BringMister, {}, "试玩/米斯特出场", true},
    {"比斯特对话", TalkToBister, {}, "序章-对话/广场-比斯特对话", true},
    {"遇到杀手", MeetKiller, {}, "序章-演出/序章-遇到杀手"},
};

}  // namespace

void EnterStoryZone(const std::string& name, Hero& hero) {
  const auto zone = std::ranges::find(kZones, name, &Zone::name);
  if (zone == std::end(kZones)) return;
  const bool isFree =
      PlayerService::Instance()->CheckControllable() && !EnemyService::Instance()->FightGoesOn();
  if (zone->heroStands && !isFree) return;
  if (zone->condition && !zone->condition(SceneProxy::Get()->saveData->openData, hero)) return;
  if (zone->murmur != EMurmurOpenType{}) GameFacade::GetDialogueMgr()->HitMurmurCondition(zone->murmur);
  if (*zone->movie) GameFacade::GetEventMgr()->PlayMovie(zone->movie);
  if (zone->heroStands) hero.SetSequentState(ERoleState::闲置);
}

void StayInStoryZone(const std::string& name, Hero& hero) {
  const auto zone = std::ranges::find(kZones, name, &Zone::name);
  if (zone != std::end(kZones) && zone->heroStands) EnterStoryZone(name, hero);
}

}  // namespace QV
