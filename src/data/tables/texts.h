// Spoken and written texts, in Chinese. Translations are found by the text itself: see localization_service.h.
#pragma once

#include "data/tables/row.h"

// One line of a dialogue. Other records refer to its index.
TABLE(DialogTable, UInt(index), UInt(characterId), UInt(dialogType), UInt(characterExpression),
      Text(smallExpression), Text(dubName), Text(attributeBuff), Text(text), Int(nextOperationType),
      Text(movie), UInt(missionCharacter))

// One answer to choose.
//   dialogIdPre         the lines that it answers: "103;105"
//   dialogIdNext        "104": the line that follows; "0": the end; "1,103": the answers to line 103; "2,105": trade
//                       with person 105; "3": weapon upgrades; "4": alchemy; "5": refit weapons,
//                       the partner's skills and ornaments
//   triggerCondition    when it is offered: "task,1002,1": mission 1002 is finished; with 0, it is not. "|" means and
//   attributeCondition  what choosing it requires: "1,20": level 2 of the hero's first attribute (EAttributeType);
//                       "7,150,3": three of item 150; "8,100": 100 coins. "|" means and, "#" or
//   attributeBuff       "1,10": raises that attribute by one level; "7,105,5": raises the favour of person 105 by 5.
//                       Only an answer after which the talk goes on does this
//   chapterCondition    "9": every chapter; "0,2": only these
TABLE(DialogOptionTable, Text(dialogIdPre), Text(dialogIdNext), Text(text), Text(triggerCondition),
      UInt(triggerTimePeriod), UInt(repeatable), Text(attributeBuff), Text(attributeCondition),
      UInt(missionIcon), Text(chapterCondition), UInt(LanguageKey))
TABLE(DialogMovieTable, UInt(dialogId), Text(movePath))
TABLE(NpcDialogTable, UInt(characterId), Text(content), UInt(triggerRule), UInt(condition), UInt(nextId),
      UInt(LanguageKey))

// Remarks of characters.
TABLE(MurmurConditionTable, UInt(characterId), UInt(characterExpression), Text(content), Text(triggerIn),
      UInt(weight), Float(probability), Float(delay), Text(triggerOut), Text(dubName), Text(chapter),
      UInt(LanguageKey))
TABLE(MurmurExpressionTable, Text(characterId), UInt(expressId), Text(triggerIn), UInt(weight),
      Float(probability), UInt(triggerOut), Float(time))
TABLE(MurmurFixedTable, UInt(characterId), UInt(characterExpression), Text(content), Float(delay),
      Text(dubName), UInt(LanguageKey))
TABLE(MurmurRandomTable, UInt(characterExpression), Text(content), UInt(weight), Text(condition),
      Text(dubName), UInt(timePeriod), Text(chapter), UInt(LanguageKey))

// A group of maps that murmurs refer to.
TABLE(MapCollectionTable, Text(mapIds))

TABLE(TextTable, Text(text), UInt(LanguageKey))
TABLE(TipTable, Text(content), Text(note))

// Texts of screens, by id.
TABLE(ZhCNTable, Text(index), Text(Content))
TABLE(EnUSTable, Text(index), Text(Content))
TABLE(UITextTable, Text(index), Text(Content))

// Texts that belong to a LanguageKey, in each language. The packer makes the first two from content/texts.json; nothing
// reads the third.
TABLE(zh_CN_Auto, Text(Index), Text(Content))
TABLE(en_US_Auto, Text(Index), Text(Content))
TABLE(ja_JP_Auto, Text(Index), Text(Content))
