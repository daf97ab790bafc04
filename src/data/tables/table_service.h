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

// The tuning values, with their types.
#define TUNING_VALUES(VALUE)          \
  VALUE(float, FollowDistance)        \
  VALUE(float, FollowDetectDistance)  \
  VALUE(float, MurMurInterval)        \
  VALUE(float, DiruDefendHpLine)      \
  VALUE(float, DiruRescueHpRate)      \
  VALUE(float, DiruAutoHpRate)        \
  VALUE(float, DiruAutoGasRate)       \
  VALUE(float, DiruAutoGasBuff)       \
  VALUE(float, DiruDefenseToRestTime) \
  VALUE(float, BossLine3TimeCount)    \
  VALUE(int, HPKeSplitUnit)           \
  VALUE(int, KeMax)                   \
  VALUE(float, KeSecond)              \
  VALUE(float, KeHpRate)              \
  VALUE(int, GroundThornHarm)         \
  VALUE(float, GroundThornInterval)   \
  VALUE(float, BombBarrelHiRange)     \
  VALUE(int, BombBarrelHarm)          \
  VALUE(float, ChiWenHiRange)         \
  VALUE(int, ChiWenHarm)              \
  VALUE(float, DollExplodeRemainTime) \
  VALUE(float, DollFrozenInterval)    \
  VALUE(int, LacerationHarm)          \
  VALUE(float, LacerationInterval)    \
  VALUE(int, MaxPlayerLevel)

class TableService : public SingletonComponent<TableService> {
 public:
  RECORD(TableService, valueDic)

  // Called once, after the tables are loaded and before a tuning value is needed.
  void LoadValueTable();

  // GetKeMax() returns the value of the row "KeMax"; 0 when it is missing or no number of that type.
#define TUNING(Type, Name) Type Get##Name();
  TUNING_VALUES(TUNING)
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
extern template class SingletonComponent<TableService>;

}  // namespace QV
