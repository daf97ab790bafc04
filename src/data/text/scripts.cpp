// What scripts reach of texts.
#include "data/text/every_word.h"
#include "data/text/localization_service.h"
#include "data/text/word_box.h"
#include "engine/core/reachable.h"

namespace QV {

REACHABLE(LocalizationService, languageStr, language, onLanguageChanged)
REACHABLE(WordBox, finishAction, showFinished, everyWords, hasIntervalTime, tellsEnd)

}  // namespace QV
