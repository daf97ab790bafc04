#include "menus/settings/language_button.h"

#include "data/enums/languages.h"
#include "data/text/language_manager.h"
#include "data/text/localization_service.h"
#include "engine/ui/pointer.h"

namespace QV {

void LanguageButton::OnCreate() {
  object().GetOrAdd<PointerTarget>()->On(PointerEvent::Click).Add([] {
    const bool inEnglish = LocalizationService::language == ELauguage::英语;
    const ELauguage other = inEnglish ? ELauguage::中文 : ELauguage::英语;
    LocalizationService::Instance()->SetupLanguage(other);
    LanguageManager::SetLanguage(LocalizationService::languageStr[static_cast<std::size_t>(other)]);
  });
}

}  // namespace QV
