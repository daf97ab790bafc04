// The hero and his partner in a room, with the game's own tables and its screens for items and skills.
#pragma once

#include "data/characters/character_config.h"
#include "data/characters/weapons.h"
#include "data/enums/players.h"
#include "data/items/strengthening.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "engine/physics/body.h"
#include "player/bag/bag_mgr.h"
#include "player/bag/ornament_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/party.h"
#include "player/player_service.h"
#include "tests/world/rooms.h"

namespace QV {

struct ItemsTest : RoomsTest {
  Hero* hero = nullptr;
  VodEziz* partner = nullptr;

  ItemsTest() {
    for (const char* table : {"BuffTable",         "ConsumeTable",       "EquipTable",
                              "FoodTable",         "ItemTable",          "OrnamentTable",
                              "PlayerLevelTable",  "ValueTable",         "VodEzizAttributeTable",
                              "VodEzizSkillTable", "VodEzizTreeTable",   "DiruAttributeTable",
                              "DiruSkillTable",    "DiruSkillTreeTable", "CharacterTable",
                              "RecipeTable",       "AlchemyTable",       "DealTable",
                              "TreasureTable",     "MaterialTable"}) {
      const auto file = std::make_shared<TextAsset>();
      file->bytes = Packed(std::string("Config/ConfigData/") + table + ".bytes");
      LoadConfig(findType(table)).DataCallBackHandler(file);
    }
    TableService::Instance()->LoadValueTable();
    for (const std::string file : {"Data/role.gdata", "Data/equipStrengthen.gdata"})
      WriteFile(folder + "/" + file, Packed(file));
    QVConfig::characterData = QVConfig::ImportCharacterData();
    QVConfig::strengthenData = QVConfig::ImportEquipStrengthenData();
    QVConfig::setupConfig->showGuide = false;
    std::string drop;
    ReadFile("content/Animation/地图/物品/掉落物.template.json", drop);
    PutTemplate("Animation/地图/物品/掉落物", drop);

    std::string pot;
    ReadFile("content/Animation/cooking.rig.json", pot);
    PutTemplate("Animation/cooking", pot, ".rig");

    for (const char* part :
         {"UIFrame",      "UIGlobalTip",        "TipButton",   "TabButton",   "ScrollBar",
          "KeyHints",     "BackButton",         "ItemRow",     "SkillNode",   "RadarSmall",
          "RadarBig",     "RadarChart",         "UIBag",       "UIRole",      "UIEquipStrenthen",
          "UIRoleConfig", "OrnamentCollection", "ChooseNum",   "Slider",      "ScrollList",
          "MakingScreen", "UICooking",          "UIAlchemy",   "UIDeal",      "UIGame",
          "UIGameRole",   "UIGameItem",         "UIGameTouch", "UIGameSkill", "UIGameStopTime",
          "BuffItem"})
      PutContent(part);

    Begin();
    for (const EPlayerId id : {EPlayerId::瓦德, EPlayerId::红莲})
      state->saveData->OpenCharacter(static_cast<int>(id));
    PlayerService& players = *PlayerService::Instance();
    players.Hero = hero = Enter<Hero>(EPlayerId::瓦德);
    players.VodEziz = partner = Enter<VodEziz>(EPlayerId::红莲);
    Frame();
  }

  static std::string Packed(const std::string& file);  // a record file of the game, without its enemies
  template <class T>
  static T* Enter(EPlayerId id) {
    Object* object = World::Get().Create(nameOf(id), nullptr, false);
    object->tag = "Player";
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    T* player = object->Add<T>();
    player->playerId = id;
    object->SetActive(true);
    return player;
  }

  static BagMgr& Bag() { return *GameFacade::GetBagMgr(); }
  template <class T>
  static T* Open(UIName name, const Value::List& data = {}) {
    auto* screen = UIService::Instance()->Open<T>(name, data);
    Frame(2);
    return screen;
  }
  static void Give(std::initializer_list<std::uint32_t> ids, int count = 1) {
    for (const std::uint32_t id : ids)
      Bag().IncreaseItemInBag(id, count, TableService::Instance()->GetItemtypeByItemId(id));
  }
  static int Count(std::uint32_t id) { return Bag().HasItem(id, 0) ? Bag().GetItemData(id)->num : 0; }
  void Wear(const Player& who, EItemId item) {
    const auto* row = ConfigDataManager::GetDataById<OrnamentTable>(static_cast<std::uint32_t>(item));
    who.info->ornament.SetOrnament(0, *row);
    Party::WornChanged();
  }
  void Learn(EVodEzizAttribute attribute) {
    const int id = static_cast<int>(attribute);
    const auto* row = ConfigDataManager::GetDataById<VodEzizAttributeTable>(id);
    partner->info->skill->AddStrengthen(id, row->gain);
  }
};

}  // namespace QV
