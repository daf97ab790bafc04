/*
 * Registers the save records and builds new ones, so that a fresh GameSave has an automatic save
 * with its saveInfo set.
 */
#include "data/save/game_save.h"
namespace QV {
REGISTER(SaveFileInfo, TempMapData, SaveData, GameSave)
std::shared_ptr<SaveData> SaveData::Create() {
  auto s = std::make_shared<SaveData>();
  s->saveInfo = std::make_shared<SaveFileInfo>();
  return s;
}
std::shared_ptr<GameSave> GameSave::Create() {
  auto s = std::make_shared<GameSave>();
  s->defaultSave = SaveData::Create();
  return s;
}
}  // namespace QV
