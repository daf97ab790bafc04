// Items, recipes and trade. Text columns with several ids are parsed by the code that uses them.
#pragma once

#include "data/tables/row.h"

// All items. The first of the tables below that also has the id decides an item's kind. Translations are found by the
// text itself: no code reads a LanguageKey, here or in other tables.
TABLE(ItemTable, Text(name), UInt(choosable), Int(priceType), Int(price), Text(describe), Text(iconName),
      UInt(LanguageKey))

// snack 1: the partner can eat it, and gets the buff.
TABLE(FoodTable, UInt(buffId), UInt(snack), UInt(use))
TABLE(MaterialTable, UInt(itemId), UInt(exchageable))

// itemValue is the effect of using it. carriable 1: the hero can put it into a pocket slot.
TABLE(ConsumeTable, Float(itemValue), UInt(level), Int(carriable), Int(incense))
TABLE(TreasureTable, UInt(level))

// weaponMode 2 is a weapon to refit. describeJS is for players with a pad, describeKB for the others.
TABLE(EquipTable, UInt(weaponType), UInt(weaponMode), Int(ownerId), Text(attackMode), Float(attackBuff),
      Float(det), Float(critRate), Float(critDamage), Text(describeJS), Text(describeKB), UInt(LanguageKey))

// cookingIdName lists the ingredients; the other columns describe the result.
TABLE(RecipeTable, Text(name), Int(cookingStyle), Text(cookingIdName), Int(cookingNum), UInt(itemId),
      UInt(itemType))

// mobDie and bossDie: an enemy with less than that share of its life dies at once.
TABLE(OrnamentTable, Float(attackBuff), Float(hpRate), Int(invincibleTime), Float(missRate), Int(ke),
      Float(mobDie), Float(bossDie), Text(position))

// costIdName lists the ingredients. Known from its chapter on.
TABLE(AlchemyTable, Text(name), UInt(alchemyId), UInt(itemType), Int(chapter), Int(level), Text(costIdName),
      Int(alchemyNum))

// A strengthening step of the weapon belongsId.
TABLE(EquipStrengthenTable, Int(level), Text(name), Text(describe), UInt(belongsId), UInt(needsID1),
      UInt(needsNum1), UInt(needsID2), UInt(needsNum2), UInt(needsID3), UInt(needsNum3), UInt(needsID4),
      UInt(needsNum4), UInt(needsID5), UInt(needsNum5), UInt(goldCost), Int(nodeType, type), Int(pre),
      UInt(weaponType), Float(attackInterval), Float(XuliTime), Float(bulletSpeed), Float(bulletRefreshTime),
      UInt(bulletFullNum), UInt(bulletAutoLoad), UInt(bulletConsume), Float(bulletConsumeRate),
      Float(harmRate), Float(diruAttackBuff), Float(maxEnergy), Float(chargeBuff), Float(swordBuff),
      Float(attackDamage), Float(attackSpeed), Float(criteRate), Float(criteDamage), UInt(LanguageKey))

// What a trader offers.
TABLE(DealTable, Text(itemIdNum), Int(money), Text(uniqueItem))
