// Spoken and written texts, in Chinese. Translations are found by the text itself: see localization_service.h.
#pragma once

#include "data/tables/row.h"

// One line of a dialogue. Other records refer to its index.
TABLE(DialogTable, UInt(index), UInt(characterId), UInt(dialogType), UInt(characterExpression),
      Text(smallExpression), Text(dubName), Text(attributeBuff), Text(text), Int(nextOperationType),
      Text(movie), UInt(missionCharacter))

// One answer to choose.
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

// Texts that belong to a LanguageKey, in each language.
TABLE(zh_CN_Auto, Text(Index), Text(Content))
TABLE(en_US_Auto, Text(Index), Text(Content))
TABLE(ja_JP_Auto, Text(Index), Text(Content))
