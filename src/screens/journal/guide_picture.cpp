#include "screens/journal/guide_picture.h"

#include "app/input/input_sources.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/text/localization_service.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"

namespace QV {

// Of the lesson 0; the others follow. Where the devices differ, "|" parts what is for keys and mouse, for a pad, and for
// fingers.
constexpr std::uint32_t kFirstWords = 313100;

bool ShowGuide(Object& picture, EGameGuide guide) {
  const std::string path = QVConfig::GetGuideTexturePath(guide);
  const auto texture = path.empty() ? nullptr : TextureService::Instance()->LoadTextureFullPath(path);
  if (auto* widget = picture.Get<TextureWidget>()) widget->texture = texture;
  if (auto* words = QVHelper::FindChildNodeComponent<Label>(&picture, "words")) {
    const std::string text = LocalizationService::Instance()->GetUIText(kFirstWords + static_cast<std::uint32_t>(guide));
    const auto ways = Split(text, '|');
    const std::size_t device = QVConfig::IsTouchMode() ? 2 : QVConfig::handlerActive ? 1 : 0;
    words->text = texture ? HandleInput::NameButtons(std::string(ways[std::min(device, ways.size() - 1)])) : "";
  }
  return texture != nullptr;
}

}  // namespace QV
