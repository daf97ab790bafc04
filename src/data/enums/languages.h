// Languages, and the first translation key of each table column.
#pragma once

#include "data/enums/names.h"

namespace QV {

MEMBERS_OF(ELauguage, 中文 = 0, 英语, 日语)

// Table and column. Scripts add a row's LanguageKey to find its translation; the game searches for the text itself.
MEMBERS_OF(ELanguage, 一般UI = 0, CharacterTable_characterName = 100000, DialogOptionTable_text = 110000,
           ElevatorTable_name = 120000, EquipStrengthenTable_name = 130000,
           EquipStrengthenTable_describe = 140000, EquipTable_describeJS = 150000,
           EquipTable_describeKB = 160000, ItemTable_name = 170000, ItemTable_describe = 180000,
           MapTable_mapName = 190000, MurmurConditionTable_content = 200000,
           MurmurFixedTable_content = 210000, MurmurRandomTable_content = 220000,
           NpcDialogTable_content = 230000, VodEzizAttributeTable_describe = 240000,
           VodEzizSkillTable_describe = 250000, TextTable_text = 260000)

}  // namespace QV
