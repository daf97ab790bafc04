#include "demo/story.h"

#include "data/enums/languages.h"
#include "data/text/language_manager.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "engine/ui/pointer.h"

namespace demo {

REGISTER(LanguageButton, Storyteller)

using QV::ELauguage;
using QV::LocalizationService;

namespace {
bool InEnglish() { return LocalizationService::language == ELauguage::英语; }
}  // namespace

void LanguageButton::OnCreate() {
  object().GetOrAdd<PointerTarget>()->On(PointerEvent::Click).Add([] {
    const ELauguage other = InEnglish() ? ELauguage::中文 : ELauguage::英语;
    LocalizationService::Instance()->SetupLanguage(other);
    QVFw::LanguageManager::SetLanguage(LocalizationService::languageStr[static_cast<std::size_t>(other)]);
  });
}

void Storyteller::OnStart() {
  listening_ = LocalizationService::onLanguageChanged.Add([this] { Tell(); });
  Tell();
}

void Storyteller::Tell() {
  auto* box = object().Get<QV::WordBox>();
  for (Object* letter : std::vector(object().children())) Destroy(letter);
  box->Show(LocalizationService::Instance()->GetLanguage(key), 0.3f);
}

}  // namespace demo
