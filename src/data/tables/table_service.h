// The game's tuning values, by name, and common lookups in its tables.
#pragma once

#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/tables/characters.h"
#include "data/tables/items.h"
#include "data/tables/texts.h"
#include "data/tables/world.h"
#include "framework/singleton.h"

namespace QV {

class TableService : public SingletonComponent<TableService> {
 public:
  RECORD(TableService, valueDic)

  // Called once, after the tables are loaded and before a tuning value is needed.
  void LoadValueTable();

  // GetKeMax() returns the value of the row "KeMax"; 0 when it is missing or no number of that type.
#define TUNING(Type, Name)              \
  Type Get##Name() {                    \
    PATCHABLE(TableService::Get##Name); \
    return Tuning<Type>(#Name);         \
  }
  TUNING(float, FollowDistance)
  TUNING(float, FollowDetectDistance)
  TUNING(float, MurMurInterval)
  TUNING(float, DiruDefendHpLine)
  TUNING(float, DiruRescueHpRate)
  TUNING(float, DiruAutoHpRate)
  TUNING(float, DiruAutoGasRate)
  TUNING(float, DiruAutoGasBuff)
  TUNING(float, DiruDefenseToRestTime)
  TUNING(float, BossLine3TimeCount)
  TUNING(int, HPKeSplitUnit)
  TUNING(int, KeMax)
  TUNING(float, KeSecond)
  TUNING(float, KeHpRate)
  TUNING(int, GroundThornHarm)
  TUNING(float, GroundThornInterval)
  TUNING(float, BombBarrelHiRange)
  TUNING(int, BombBarrelHarm)
  TUNING(float, ChiWenHiRange)
  TUNING(int, ChiWenHarm)
  TUNING(float, DollExplodeRemainTime)
  TUNING(float, DollFrozenInterval)
  TUNING(int, LacerationHarm)
  TUNING(float, LacerationInterval)
  TUNING(int, MaxPlayerLevel)
#undef TUNING

  // Returns the name that players see, untranslated; for a character without a row, the name of its id.
  static std::string GetCharacterName(int characterId);
  // Returns the kind whose table has the item; None when no table has it.
  EItemType GetItemtypeByItemId(std::uint32_t itemId);

  // Rows in the order of their files.
  std::vector<const EquipTable*> GetRefitEquipTables();
  std::vector<const RecipeTable*> GetRecipeTablesByType(int type);
  std::vector<const AlchemyTable*> GetAlchemyTablesByLevel(int type);        // those known in this chapter
  static std::vector<const PlayerLevelTable*> GetPlayerLevelTable(int eId);  // from level 1

  // Returns the line with that index. `idPossible` is its probable id, which is tried first.
  const DialogTable* GetDialogTableByIndex(std::uint32_t idPossible, std::uint32_t index);

  // Like GetDataById, but nothing is logged when there is none.
  static const EnemyTable* GeteEnemyTable(int eId);
  static const ItemTable* GetItemTable(std::uint32_t id);

 private:
  template <class T>
  T Tuning(const char* keyName);
  std::optional<Dictionary<std::string, std::string>> valueDic;
};

}  // namespace QV
