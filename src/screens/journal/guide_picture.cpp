#include "screens/journal/guide_picture.h"

#include "app/input/input_sources.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/text/localization_service.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/helper/qv_helper.h"

namespace QV {

constexpr std::uint32_t kFirstWords = 313100;  // of the lesson 0; the others follow

bool ShowGuide(Object& picture, EGameGuide guide) {
  const std::string path = QVConfig::GetGuideTexturePath(guide);
  const auto texture = path.empty() ? nullptr : TextureService::Instance()->LoadTextureFullPath(path);
  if (auto* widget = picture.Get<TextureWidget>()) widget->texture = texture;
  if (auto* words = QVHelper::FindChildNodeComponent<Label>(&picture, "words"))
    words->text = !texture ? ""
                           : HandleInput::NameButtons(LocalizationService::Instance()->GetUIText(
                                 kFirstWords + static_cast<std::uint32_t>(guide)));
  return texture != nullptr;
}

}  // namespace QV
