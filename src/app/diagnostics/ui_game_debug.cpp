/*
 * Draws an immediate-mode debug window whose buttons act in the same frame in which they are
 * pressed. Many of the buttons are rows of constant tables, a label with a function, which Show
 * walks; a further cheat of that kind needs only a new row. OnUpdate counts frames and turns them
 * into a rate, which OnGui prints above the areas. OnGui then draws a single area: doors, screens
 * or attributes if one of them is open, otherwise the world area with the form for sending items.
 * The cheats work directly on the live save data, the bag and the services.
 */
#include "app/diagnostics/ui_game_debug.h"

#include <cstdio>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "data/items/strengthening.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "data/world/map_data.h"
#include "data/world/second_map_data.h"
#include "enemies/enemy_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/ui/gui.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {
namespace {

// A longer span gives a steadier figure that follows changes more slowly.
constexpr double kMeasureSeconds = 0.5;

// A plain function pointer lets the tables be constexpr, so a lambda used in them must not capture
// anything.
struct Entry {
  const char* label;
  void (*press)();
};

// The arguments are template parameters, so that each instantiation is a function without
// parameters and fits Entry::press. Open<UIName::UIDeal, 102> passes the list {102}; without
// numbers the list is empty.
template <UIName name, int... data>
void Open() {
  UIService::Instance()->OpenUI(name, Value::List{data...});
}

// The map data is requested on each press, before it is read. If there is still none afterwards,
// no screen opens.
template <ESecondMapType type>
void OpenIslands() {
  QVConfig::InitSecondMapData();
  if (!QVConfig::secondMapData) return;
  UIService::Instance()->OpenUI(UIName::UISecondMap, Value::List{QVConfig::secondMapData->GetConfig(type)});
}

// Precondition: the scene proxy holds save data, since the pointer is dereferenced unchecked.
SaveData& Save() { return *SceneProxy::Get()->saveData; }

// The time is given in seconds: 600 / 60 = 10 minutes.
void AddTenMinutes() {
  SceneProxy::Get()->AddTimePeriod(600);
  UIService::Instance()->ShowGlobalTip("调试提示", "成功增加10分钟", nullptr);
}

// Characters that are not time souls, or that have no skill record, are passed over.
void AddSkillPoints() {
  for (const auto& [id, player] : Save().playerData.infoDic)
    if (QVHelper::IsTimeSoul(static_cast<int>(id)) && player->skill) player->skill->AddPoint(10);
}

// Levels count from 1, and level 5 is included.
void OpenElevators() {
  for (std::uint32_t level = 1; level <= 5; ++level) Save().openData.OpenElevator(level);
}

// Changes the partner's style to 浮叶.
void UseFuYe() {
  // The character is opened before the party changes to it.
  SceneProxy::Get()->CheckAndOpenCharacter(static_cast<int>(EPlayerId::浮叶));
  Party::Replace(EPlayerId::浮叶);
}

// UIDeal serves six of these rows, which differ only in the number passed to the screen.
constexpr Entry kScreens[] = {
    {"打开存档UI", Open<UIName::UISave, 0>},       {"打开强化UI", Open<UIName::UIEquipStrenthen>},
    {"打开烹饪UI", Open<UIName::UICooking>},       {"打开炼金UI", Open<UIName::UIAlchemy>},
    {"打开重铸UI", Open<UIName::UIAccessoryPro>},  {"打开凯夏UI", Open<UIName::UIDeal, 102>},
    {"打开伊露UI", Open<UIName::UIDeal, 105>},     {"打开黑市商人UI", Open<UIName::UIDeal, 104>},
    {"打开蔬果商贩UI", Open<UIName::UIDeal, 133>}, {"打开生鲜商贩UI", Open<UIName::UIDeal, 134>},
    {"打开香料商贩UI", Open<UIName::UIDeal, 135>},
};

// Gold and experience are not told apart by an item id: the id is 0, the type selects them and the
// count is the amount. GiveStrengthening and SendItem follow the same convention.
template <EItemType type, int count>
void Give() {
  GameFacade::GetBagMgr()->IncreaseItemInBag(0, count, type);
}

// The weapon is added only when the bag lacks it, so repeated presses do not pile up copies.
// Without a hero only the bag changes.
template <EItemId Weapon>
void Refit() {
  constexpr auto kWeapon = static_cast<std::uint32_t>(Weapon);
  BagMgr* bag = GameFacade::GetBagMgr();
  if (!bag->HasItem(kWeapon, 0)) bag->IncreaseItemInBag(kWeapon, 1, EItemType::装备);
  if (Hero* hero = PlayerService::Instance()->Hero.get()) hero->ChangeRefitWeapon(kWeapon);
}

// Gives what every strengthening step of every weapon costs.
void GiveStrengthening() {
  // Steps already taken are not subtracted, and another press gives the whole amount again.
  BagMgr* bag = GameFacade::GetBagMgr();
  for (const auto& [player, weapons] : Save().weaponData.infoDic) {
    for (const auto& [id, weapon] : weapons->data) {
      // Weapons without a strengthening tree have no costs and are skipped.
      const auto tree = QVConfig::strengthenData->GetConfig(id);
      if (!tree) continue;
      for (const auto& step : tree->list) {
        // Costs are multiplied by the step's count: a material with number 3 in a step with
        // totalCount 5 gives 15. Gold below is treated alike.
        for (const MaterialItem& material : step->material)
          bag->IncreaseItemInBag(material.id, material.number * step->totalCount, EItemType::材料);
        if (step->gold > 0) bag->IncreaseItemInBag(0, step->gold * step->totalCount, EItemType::金币);
      }
    }
  }
}

// Gives one ornament to each of the two current characters and puts it on in slot 0. The party is
// told once, after both have been set.
void WearPair() {
  BagMgr* bag = GameFacade::GetBagMgr();
  const auto wear = [bag](EPlayerId who, EItemId item) {
    const auto id = static_cast<std::uint32_t>(item);
    if (!bag->HasItem(id, 0)) bag->IncreaseItemInBag(id, 1, EItemType::饰品);
    const auto* row = ConfigDataManager::GetDataById<OrnamentTable>(id);
    OrnamentInfo* worn = SceneProxy::Get()->GetPlayerOrnament(who);
    // If the table has no such ornament or the character has no ornament record, nothing is put
    // on, but the item stays in the bag.
    if (row && worn) worn->SetOrnament(0, *row);
  };
  wear(Save().currentVodEzizId, EItemId::形);
  wear(Save().currentHeroId, EItemId::影);
  Party::WornChanged();
}

constexpr Entry kCheats[] = {
    {"各属性+1",
     [] {
       constexpr int kShownPoint = 10;
       // Going through the enum's own members includes a newly added attribute without a change
       // here. The member with value 0 is left out.
       for (const auto& way : enumNames(EAttributeType()).Members())
         if (way.value != 0)
           SceneProxy::Get()->SetStyleAttribute(static_cast<EAttributeType>(way.value), kShownPoint);
     }},
    {"满刻", [] { PlayerService::Instance()->AddKe(static_cast<float>(PlayerService::Instance()->keMax)); }},
    {"时间+10分钟", AddTenMinutes},
    {"金币+1000", Give<EItemType::金币, 1000>},
    {"经验+300", Give<EItemType::经验, 300>},
    {"时灵技能点+10", AddSkillPoints},
    {"开放所有电梯", OpenElevators},
    {"发放所有强化材料", GiveStrengthening},
    {"装配形影", WearPair},
};

constexpr Entry kWorld[] = {
    {"陆珊瑚大地图", OpenIslands<ESecondMapType::陆珊瑚>},
    {"红杉林大地图", OpenIslands<ESecondMapType::红杉林>},
    {"沼泽大地图", OpenIslands<ESecondMapType::沼泽>},
    {"进入射击游戏",
     [] {
       // A shooting screen that is still open is closed before the event starts.
       UIService::Instance()->CloseUI(UIName::UIShootingGame);
       GameFacade::GetEventMgr()->PlayMovie("事件/射击小游戏");
     }},
    {"使用浮叶", UseFuYe},
    {"使用狙击改装", Refit<EItemId::狙击改装>},
    {"使用娃娃改装", Refit<EItemId::娃娃改装>},
    {"使用盾牌改装", Refit<EItemId::盾牌改装>},
    {"强制关闭对话", [] { UIService::Instance()->CloseUI(UIName::UIDialog); }},
    {"怪物全部死亡", [] { EnemyService::Instance()->DeadAll(); }},
};

// The array's length is deduced, so a table can grow freely. An entry runs while the window is
// still being drawn.
template <std::size_t N>
void Show(const Entry (&entries)[N]) {
  for (const Entry& entry : entries)
    if (gui::Button(entry.label)) entry.press();
}

// The label names what a press will do, not the present state: while heroUndead is true, the
// button reads "英雄正常死亡".
void SwitchButton(const char* on, const char* off, bool& value) {
  if (gui::Button(value ? off : on)) value = !value;
}

// Draws the button that opens and closes an area. Returns whether it is open.
bool AreaButton(const char* name, bool& open, const char* closedWord = "展示") {
  // The name becomes a std::string because two plain character pointers cannot be joined with +.
  // The flag flips before it is returned, so an area opens or closes in the frame of the press.
  if (gui::Button((open ? "隐藏" : closedWord) + std::string(name))) open = !open;
  return open;
}

}  // namespace

void UIGameDebug::OnUpdate() {
  const double now = World::Get().RealTime();
  if (!QVConfig::showDebug) {  // the first value comes after a whole interval
    f_LastInterval = now;
    i_Frames = 0;
    return;
  }
  ++i_Frames;
  if (now <= f_LastInterval + kMeasureSeconds) return;
  // Divides by the time really elapsed, which exceeds the half second by part of a frame: 18
  // frames in 0.6 s give 30, not 36.
  f_Fps = static_cast<float>(i_Frames / (now - f_LastInterval));
  i_Frames = 0;
  f_LastInterval = now;
}

void UIGameDebug::OnGui() {
  if (!QVConfig::showDebug) return;
  const Vec2 screen = ScreenSize();
  // The object lives until OnGui returns, so what the helpers draw falls inside the window. On a
  // screen of 1000 x 600 it measures 320 x 580, with 10 left free above and below.
  const gui::Window window("调试", {0, 10}, {screen.x * 0.32f, screen.y - 20});
  char speed[64];
  // Shows the measured rate, the current frame's time and the fixed step. snprintf cuts a text
  // that is too long for the buffer.
  std::snprintf(speed, sizeof speed, "帧率FPS:%.2f/%g/%g", static_cast<double>(f_Fps),
                static_cast<double>(FrameTime()), static_cast<double>(kFixedStep));
  gui::Text(speed, {1, 0, 0, 1});
  gui::Text("当前地图:" + nameOf(MapMgr::nowMapId));
  // An open area returns here, so the buttons after it are not drawn. It must be closed before the
  // later areas can be reached.
  if (AreaButton("可跳转门口", showDoor)) return ShowDoors();
  if (AreaButton("UI功能入口", showUI)) return Show(kScreens);
  if (AreaButton("修改属性区域", showAttribute)) return ShowAttributes();
  ShowWorld();
}

void UIGameDebug::ShowDoors() {
  const gui::List doors("doors");
  // Lists the doors of every map in the data, whichever map is current. The index alone tells
  // RelocateDoor where to go.
  for (const auto& [id, map] : QVConfig::mapData->data)
    for (const auto& door : map->door.doorList)
      // What follows "##" is not shown, but tells doors of the same name apart.
      if (gui::Button(door->GetName() + "##" + std::to_string(door->index)))
        QVConfig::RelocateDoor(door->index);
}

void UIGameDebug::ShowAttributes() {
  // The first switch changes the configuration, the second the save data.
  SwitchButton("英雄永生", "英雄正常死亡", QVConfig::heroUndead);
  SwitchButton("开放锁链", "关闭锁链", Save().openData.openChain);
  Show(kCheats);
}

void UIGameDebug::ShowWorld() {
  Show(kWorld);
  // Stands before the input fields, so it goes by the text as it was before this frame's typing.
  // It is hidden while either field is empty.
  if (!itemTypeStr.empty() && !itemIdStr.empty() && gui::Button("发送物品")) SendItem();
  gui::Input("类型", itemTypeStr);
  gui::Input("ID", itemIdStr);
  if (!AreaButton("发送物品说明", showItemNote, "显示")) return;
  for (const auto& kind : enumNames(EItemType()).Members())
    if (kind.value != 0) gui::Text(kind.name + "=" + std::to_string(kind.value));
}

// Text that is not a number ends the call without a message.
void UIGameDebug::SendItem() {
  const auto kind = ParseNumber<std::uint32_t>(itemTypeStr), id = ParseNumber<std::uint32_t>(itemIdStr);
  if (!kind || !id) return;
  BagMgr* bag = GameFacade::GetBagMgr();
  const auto type = static_cast<EItemType>(*kind);
  // For these two types the ID field holds the amount: 500 there gives 500 of gold or experience.
  // For other types it is the item's id, and one piece is given.
  if (type == EItemType::金币 || type == EItemType::经验)
    return bag->IncreaseItemInBag(0, static_cast<int>(*id), type);
  bag->IncreaseItemInBag(*id, 1, type);
  // The lookup comes after the item was given and only chooses the message.
  const ItemTable* item = TableService::GetItemTable(*id);
  UIService::Instance()->ShowFloatText(item ? "已获得物品" + item->name : "失败，请检查配置信息", 0);
}

}  // namespace QV
