// Text classes for scripts, which can also replace the texts of UILanguage:
//
//   QVFw.LanguageManager.ReplaceKey("Story", "A long night")
//   QVFw.LanguageManager.SelectLanguage(QVFw.LanguageManager.language())   -- shows it at once
#include "data/text/language_manager.h"
#include "data/text/localization_label.h"
#include "engine/core/makeable.h"

namespace QV {

static const Operation kOperations[] = {
#define OF_TEXTS(name) callable<&LanguageManager::name>("QVFw.LanguageManager." #name),
    FOR_EACH_FIELD(OF_TEXTS, Localize, Exists, ReplaceKey, ClearReplacements, language, SelectLanguage)
};

MAKEABLE(LanguageKeys)

}  // namespace QV
