// What scripts reach of texts.
#include "data/text/every_word.h"
#include "data/text/language_manager.h"
#include "data/text/localization_label.h"
#include "data/text/localization_service.h"
#include "data/text/word_box.h"
#include "engine/core/reachable.h"

namespace QV {

REACHABLE(LocalizationService, languageStr, language, onLanguageChanged)
REACHABLE(WordBox, finishAction, showFinished, everyWords, hasIntervalTime, tellsEnd)
REACHABLE(LanguageManager, loadFunction, onLocalize, localizationHasBeenSet, mLanguages, mOldDictionary,
          mDictionary, mReplacement, mLanguageIndex, mLanguage, mMerging)
REACHABLE(LocalizationGroupLabel, lk, rightkeys)

}  // namespace QV
