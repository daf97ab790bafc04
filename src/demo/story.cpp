#include "demo/story.h"

#include "data/text/localization_service.h"
#include "engine/core/world.h"

namespace demo {

void Storyteller::OnStart() {
  listening_ = QV::LocalizationService::onLanguageChanged.Add([this] { Tell(); });
  Tell();
}

void Storyteller::Tell() {
  auto* box = object().Get<QV::WordBox>();
  for (Object* letter : std::vector(object().children())) Destroy(letter);
  box->Show(QV::LocalizationService::Instance()->GetLanguage(key), 0.3f);
}

}  // namespace demo
