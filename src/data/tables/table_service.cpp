#include "data/tables/table_service.h"

#include <utility>

#include "data/enums/game.h"
#include "data/tables/config_data.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"

namespace QV {
namespace {

// The rows for which the test holds.
template <class T, class Test>
std::vector<const T*> Rows(Test test) {
  auto rows = ConfigDataManager::GetDataArrByName<T>();
  std::erase_if(rows, [&](const T* row) { return !test(*row); });
  return rows;
}

template <class T>
const T* RowOf(std::uint32_t id) {
  const auto* index = ConfigDataManager::GetDataDictionary(&T::description());
  const auto* row = index ? index->find(id) : nullptr;
  return row ? static_cast<const T*>(row->get()) : nullptr;
}

template <class T>
bool IsIn(std::uint32_t id) {
  return ConfigDataManager::GetDataById<T>(id);
}
// The first table that has an item decides its kind.
constexpr std::pair<EItemType, bool (*)(std::uint32_t)> kKinds[] = {
    {EItemType::料理, IsIn<FoodTable>},     {EItemType::材料, IsIn<MaterialTable>},
    {EItemType::消耗, IsIn<ConsumeTable>},  {EItemType::珍贵, IsIn<TreasureTable>},
    {EItemType::装备, IsIn<EquipTable>},    {EItemType::食谱, IsIn<RecipeTable>},
    {EItemType::饰品, IsIn<OrnamentTable>},
};

}  // namespace

// --- Tuning

void TableService::LoadValueTable() {
  if (valueDic) return;
  valueDic.emplace();
  for (const ValueTable* row : ConfigDataManager::GetDataArrByName<ValueTable>())
    if (!valueDic->insert(row->keyName, row->value)) LogError("ValueTable holds " + row->keyName + " twice");
}

template <class T>
T TableService::Tuning(const char* keyName) {
  const std::string* value = valueDic ? valueDic->find(keyName) : nullptr;
  if (!value)
    LogOnce(std::string("ValueTable holds no ") + keyName + (valueDic ? "" : ": it was not loaded"));
  return value ? ParseNumber<T>(*value).value_or(0) : 0;
}

#define TUNING(Type, Name)              \
  Type TableService::Get##Name() {      \
    PATCHABLE(TableService::Get##Name); \
    return Tuning<Type>(#Name);         \
  }
TUNING_VALUES(TUNING)
#undef TUNING

// --- Tables

std::string TableService::GetCharacterName(int characterId) {
  const auto* row = ConfigDataManager::GetDataById<CharacterTable>(static_cast<std::uint32_t>(characterId));
  return row ? row->characterName : QVHelper::GetCharacterName(characterId);
}

EItemType TableService::GetItemtypeByItemId(std::uint32_t itemId) {
  for (const auto& [kind, isIn] : kKinds)
    if (isIn(itemId)) return kind;
  return EItemType::None;
}

std::vector<const EquipTable*> TableService::GetRefitEquipTables() {
  return Rows<EquipTable>([](const EquipTable& row) { return row.weaponMode == 2; });
}

std::vector<const RecipeTable*> TableService::GetRecipeTablesByType(int type) {
  return Rows<RecipeTable>([type](const RecipeTable& row) { return row.cookingStyle == type; });
}

std::vector<const PlayerLevelTable*> TableService::GetPlayerLevelTable(int eId) {
  return Rows<PlayerLevelTable>(
      [eId](const PlayerLevelTable& row) { return std::cmp_equal(row.characterId, eId); });
}

const DialogTable* TableService::GetDialogTableByIndex(std::uint32_t idPossible, std::uint32_t index) {
  const auto* guess = ConfigDataManager::GetDataById<DialogTable>(idPossible);
  if (guess && guess->index == index) return guess;
  const auto rows = Rows<DialogTable>([index](const DialogTable& row) { return row.index == index; });
  return rows.empty() ? nullptr : rows.front();
}

const EnemyTable* TableService::GeteEnemyTable(int eId) {
  return eId < 0 ? nullptr : RowOf<EnemyTable>(static_cast<std::uint32_t>(eId));
}

const ItemTable* TableService::GetItemTable(std::uint32_t id) { return RowOf<ItemTable>(id); }

}  // namespace QV
