// Functions of saved records that need the game's tables and data.
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "data/story/npc_data.h"
#include "data/tables/characters.h"
#include "data/world/map_data.h"
#include "data/world/second_map_data.h"
#include "framework/helper/qv_helper.h"

namespace QV {

// --- Characters

void OpenData::OpenCharacter(int characterId) {
  characterOpen.insert(characterId);
  if (characterId == static_cast<int>(ENpcId::比陶) || QVHelper::IsTimeSoul(characterId))
    SetCharacterFollow(characterId, true);
}

static std::shared_ptr<PlayerPhysics> MagazineOf(int characterId, std::uint32_t weaponItemId) {
  const auto weapon = QVConfig::GetWeaponConfig(characterId, weaponItemId);
  return weapon ? weapon->GetMagazineAttack() : nullptr;
}

void SaveData::OpenCharacter(int characterId) {
  openData.OpenCharacter(characterId);
  const auto id = static_cast<EPlayerId>(characterId);
  if (!QVHelper::IsPlayer(characterId) || playerData.infoDic.contains(id)) return;
  const auto info = PlayerInfo::Create(id);
  PlayerAttribute& attr = info->attr;
  attr.InitLevelAttribute(1);
  attr.Gas = static_cast<float>(attr.GasBase);
  playerData.infoDic.insert(id, info);

  if (id == EPlayerId::瓦德) {
    info->weaponId = static_cast<std::uint32_t>(EItemId::钉枪);
    bagData.AddItem(*ItemData::Create(info->weaponId, 1, EItemType::装备));
    weaponData.InitWeapon(characterId, info->weaponId, MagazineOf(characterId, info->weaponId).get());
    currentHeroId = id;
  } else if (id == EPlayerId::红莲) {
    info->weaponId = static_cast<std::uint32_t>(EItemId::红莲刀);
    using enum RoleStateHongLian;
    info->skill = std::make_shared<SkillInfo>(ESkillStyle::红莲, ERoleState(疾风), ERoleState(飞燕));
    currentVodEzizId = id;
  } else if (id == EPlayerId::凯夏) {
    info->weaponId = static_cast<std::uint32_t>(EItemId::凯夏武器);
  } else if (id == EPlayerId::浮叶) {
    info->weaponId = static_cast<std::uint32_t>(EItemId::浮叶匕首);
    using enum RoleStateFuYe;
    info->skill = std::make_shared<SkillInfo>(ESkillStyle::浮叶, ERoleState(指令进攻), ERoleState(指令守护));
    attr.Knife = attr.KnifeBase;
    // She is the same person in another style, and keeps her level, experience and skill points.
    if (const auto* first = playerData.infoDic.find(EPlayerId::红莲)) {
      attr.NowExp = (*first)->attr.NowExp;
      attr.InitLevelAttribute((*first)->attr.Level);
      if ((*first)->skill) info->skill->AddPoint((*first)->skill->totalPoint);
    }
  }
  if (const auto* row = QVConfig::GetPlayerLevelTable(characterId, attr.Level)) attr.LevelExp = row->expNeed;
  attr.HP = attr.HPBase;
}

bool SaveData::IsDamaged() const {
  constexpr int kMostChapters = 100;  // loading reads the files of all chapters so far
  const int chapter = static_cast<int>(currentChapter);
  if (!CheckValid() || chapter < 0 || chapter >= kMostChapters) return true;
  if (!playerData.infoDic.contains(currentHeroId)) return true;
  if (!openData.CheckCharacterOpen(static_cast<int>(currentHeroId))) return true;  // no room would create him
  for (const auto& [id, info] : playerData.infoDic)
    if (!info) return true;
  for (const auto& [id, item] : bagData.items)
    if (!item) return true;
  return QVConfig::mapData && !QVConfig::mapData->data.contains(originMapData->mapId);
}

static std::shared_ptr<NpcConfig> NpcConfigOf(int characterId) {
  return QVConfig::npcData ? QVConfig::npcData->GetNpcConfig(characterId) : nullptr;
}

void SaveData::InitAdditionalInfo() {
  for (auto& [characterId, info] : npcInfoDic) {
    if (!info) info = std::make_shared<NpcInfo>(characterId);
    if (info->characterId == 0) info->characterId = characterId;
    info->npcConfig = NpcConfigOf(info->characterId);
  }
  for (const auto& [characterId, weapons] : weaponData.infoDic) {
    if (!weapons) continue;
    for (const auto& [weaponItemId, weapon] : weapons->data)
      if (weapon) weapon->RenewEquipAttribute(MagazineOf(characterId, weaponItemId).get());
  }
}

void SaveData::AddNpcInfo(int characterId) {
  if (npcInfoDic.contains(characterId)) return;
  auto info = std::make_shared<NpcInfo>(characterId);
  info->npcConfig = NpcConfigOf(characterId);
  npcInfoDic.insert(characterId, info);
}

std::shared_ptr<NpcInfo> SaveData::GetNpcInfo(int characterId) {
  AddNpcInfo(characterId);
  return *npcInfoDic.find(characterId);
}

void SaveData::InitNpcPos(int characterId) {
  const auto info = GetNpcInfo(characterId);
  if (info->npcConfig) info->InitDefaultPos();
}

// --- Island maps

static std::shared_ptr<SecondMapConfig> RegionOf(ESecondMapType type) {
  return QVConfig::secondMapData ? QVConfig::secondMapData->GetConfig(type) : nullptr;
}

std::shared_ptr<SecondMapNode> SaveData::GetSecondMapCurrentNode(ESecondMapType secondMapType) {
  const auto region = RegionOf(secondMapType);
  if (!region) return nullptr;
  const SecondMapInfo* info = secondMapDic.find(secondMapType);
  if (const auto node = info ? region->GetMapNode(info->currentNodeId) : nullptr) return node;
  const auto start = region->GetStartNode();
  if (start) SetSecondMapCurrentNodeByNode(secondMapType, start->id);
  return start;
}

void SaveData::SetSecondMapCurrentNodeByMap(EGameMap mapId) {
  const ESecondMapType type = QVHelper::IsLuShanHu(mapId)      ? ESecondMapType::陆珊瑚
                              : QVHelper::IsHongShanLin(mapId) ? ESecondMapType::红杉林
                              : QVHelper::IsSwamp(mapId)       ? ESecondMapType::沼泽
                                                               : ESecondMapType::None;
  if (type == ESecondMapType::None) return;
  SecondMapInfo& info = secondMapDic[type];
  const auto region = RegionOf(type);
  if (const auto node = region ? region->GetNodeOfMap(mapId) : nullptr) info.currentNodeId = node->id;
}

}  // namespace QV
