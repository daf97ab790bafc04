// Stand-in until the save's records are there.
#pragma once
#include "data/enums/characters.h"
#include "data/enums/game.h"
#include "data/enums/maps.h"
#include "engine/core/type.h"
namespace QV {
NAMED_ENUM(ESavetype, 自动存档 = 0, 手动存档)
struct SaveFileInfo : engine::Record {
  std::uint32_t id = 0;
  engine::DateTime time;
  std::string name;
  ESavetype savetype = ESavetype::自动存档;
  EGameMap mapId = EGameMap::None;
  std::string packageName;
  RECORD(SaveFileInfo, id, time, name, savetype, mapId, packageName)
};
struct TempMapData : engine::Record {
  EGameMap mapId = EGameMap::None;
  RECORD(TempMapData, mapId)
};
NAMED_ENUM(EChapter, 序章 = 0, 第一章, 第二章, 第三章)
struct SaveData : engine::Record {
  EChapter currentChapter = EChapter::序章;
  std::shared_ptr<SaveFileInfo> saveInfo;
  std::shared_ptr<TempMapData> originMapData;
  engine::OrderedSet<std::uint32_t> dialogAppeared;
  RECORD(SaveData, currentChapter, saveInfo, originMapData, dialogAppeared)
  static std::shared_ptr<SaveData> Create();
  void OpenCharacter(int) {}
  void InitAdditionalInfo() {}
  bool CheckValid() const { return originMapData != nullptr; }
};
struct GameSave : engine::Record {
  engine::Dictionary<std::uint32_t, std::shared_ptr<SaveData>> saveDic;
  std::shared_ptr<SaveData> defaultSave;
  EConfirmStyle confirmStyle = EConfirmStyle::A确认B取消;
  RECORD(GameSave, saveDic, defaultSave, confirmStyle)
  static std::shared_ptr<GameSave> Create();
};
}  // namespace QV
