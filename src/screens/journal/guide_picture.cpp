#include "screens/journal/guide_picture.h"

#include "app/input/input_sources.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "engine/ui/picture.h"
#include "framework/helper/text.h"
#include "ui/screen/widgets.h"

namespace QV {

// Text id of lesson 0; the others follow. Where devices differ, "|" separates the texts for keys and mouse, for a pad,
// and for touch.
constexpr std::uint32_t kFirstText = 313100;

bool ShowGuide(Object& picture, EGameGuide guide) {
  std::string path = QVConfig::GetGuideTexturePath(guide);
  constexpr std::string_view kPad = "-手柄";  // shows the buttons of an Xbox pad
  if (const std::size_t at = path.find(kPad); HandleInput::isPS4 && at != std::string::npos)
    path.replace(at, kPad.size(), "-PS4");
  const auto texture = path.empty() ? nullptr : TextureService::Instance()->LoadTextureFullPath(path);
  if (auto* widget = picture.Get<TextureWidget>()) widget->texture = texture;
  if (const Object* keys = picture.Find("keys"))
    for (Object* letters : keys->children())
      letters->SetActive(path.find("\\" + letters->name + ".") != path.npos);
  const std::string text = Say(kFirstText + static_cast<std::uint32_t>(guide));
  const auto ways = Split(text, '|');
  const std::size_t device = QVConfig::IsTouchMode() ? 2 : QVConfig::handlerActive ? 1 : 0;
  SetText(&picture, "words",
          texture ? HandleInput::NameButtons(std::string(ways[std::min(device, ways.size() - 1)])) : "");
  return texture != nullptr;
}

}  // namespace QV
