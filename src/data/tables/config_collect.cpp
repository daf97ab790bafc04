#include "data/tables/config_collect.h"

#include "data/tables/characters.h"
#include "data/tables/items.h"
#include "data/tables/texts.h"
#include "data/tables/world.h"

#define LOADED_TABLES                                                                                        \
  AlchemyTable, AudioTable, BuffTable, CharacterTable, ConsumeTable, DealTable, DialogMovieTable,            \
      DialogOptionTable, DialogTable, DiruAttributeTable, DiruSkillTable, DiruSkillTreeTable, ElevatorTable, \
      EnemyLevelTable, EnemyTable, EnUSTable, EquipStrengthenTable, EquipTable, FoodTable, ItemTable,        \
      MapCollectionTable, MapTable, MaterialTable, MurmurConditionTable, MurmurExpressionTable,              \
      MurmurFixedTable, MurmurRandomTable, NpcDialogTable, NPCTable, OrnamentTable, PlayerLevelTable,        \
      RecipeTable, VodEzizAttributeTable, VodEzizSkillTable, VodEzizTreeTable, TextTable, TipTable,          \
      TreasureTable, UITextTable, ValueTable, ZhCNTable, zh_CN_Auto, en_US_Auto, ja_JP_Auto

REGISTER(IConfig, LOADED_TABLES)

namespace QV {

#define DESCRIPTION(Table) &Table::description(),
const std::vector<const engine::RecordType*> ConfigCollect::CONFIG_ARRAY{
    FOR_EACH_FIELD(DESCRIPTION, LOADED_TABLES)};

}  // namespace QV

// n is the number of levels above the first. It is unsigned: results wrap around.
EnemyTableFix::EnemyTableFix(const EnemyTable& enemyTable, const EnemyLevelTable& levelTable, int level)
    : level(level), id(enemyTable.id), fightingType(enemyTable.fightingType) {
  const std::uint32_t n = static_cast<std::uint32_t>(level) - 1;
  const auto grown = [n](auto first, auto added) { return first + added * n; };
  blood = grown(enemyTable.blood, levelTable.hpAdd);
  ke = grown(enemyTable.ke, levelTable.keAdd);
  attackDamage = grown(enemyTable.attackDamage, levelTable.atkAdd);
  moveSpeed = grown(enemyTable.moveSpeed, levelTable.moveSpeedAdd);
  resilient = grown(enemyTable.resilient, levelTable.resilientAdd);
  kePoint = grown(enemyTable.kePoint, levelTable.kePointAdd);
  damageReduce = grown(enemyTable.damageReduce, levelTable.detAdd);
  exp = grown(enemyTable.exp, levelTable.expAdd);
  keReturnInterval = grown(enemyTable.keReturnInterval, levelTable.keReturnIntervalReduce);
}
