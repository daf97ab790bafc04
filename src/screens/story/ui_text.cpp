#include "screens/story/ui_text.h"

#include <unordered_map>

#include "data/enums/story.h"
#include "engine/core/log.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kFadeSeconds = 0.4f;
// Last position of lines and columns, in layout units from the middle.
constexpr float kLineEnd = 900, kColumnEnd = -500;
constexpr float kLineGap = 0.3f;  // share of a letter's size, when the script gives none

// Reads "#FFCC00", "#FC0" or a name; anything else is white.
Color TextColor(const std::string& text) {
  static const std::unordered_map<std::string, const char*> kColors{
      {"red", "FF0000"},    {"cyan", "00FFFF"},      {"aqua", "00FFFF"},    {"blue", "0000FF"},
      {"black", "000000"},  {"darkblue", "0000A0"},  {"purple", "800080"},  {"yellow", "FFFF00"},
      {"lime", "00FF00"},   {"lightblue", "ADD8E6"}, {"fuchsia", "FF00FF"}, {"magenta", "FF00FF"},
      {"silver", "C0C0C0"}, {"grey", "808080"},      {"orange", "FFA500"},  {"brown", "A52A2A"},
      {"maroon", "800000"}, {"green", "008000"},     {"olive", "808000"},   {"navy", "000080"},
      {"teal", "008080"}};
  if (const auto name = kColors.find(text); name != kColors.end()) return Color::Hex(name->second);
  const bool isShort = text.starts_with('#') && (text.size() == 4 || text.size() == 5);
  if (!isShort) return Color::Hex(text);
  std::string digits;
  for (const char digit : text.substr(1)) digits.append(2, digit);
  return Color::Hex(digits);
}

}  // namespace

void UIText::Init(const Value::List& data) {
  CurMediator = std::make_shared<Mediator>(MediatorName("UITextMediator_"), this);
  UIBase::Init(data);
  const auto text = data.empty() ? nullptr : data[0].As<std::shared_ptr<TextParam>>();
  if (text) return TXTShow(*text);
  LogError("屏幕文字没有内容");
  UIService::Instance()->CloseUI(this);
}

void UIText::TXTShow(const TextParam& text) {
  textBox->object().SetLocalPosition(text.offset);
  textBox->wordArrange = text.wordArrange;
  textBox->wordShowType = text.wordShowType;
  textBox->wordInterval = text.wordShowInterval;
  textBox->wordSize = text.wordSize;
  textBox->wordSpace = text.wordSpace;
  textBox->wordColor = TextColor(text.wordColorStr);
  textBox->wordEffect = text.wordEffect;
  textBox->wordEffectSize = text.effectSize;
  textBox->wordEffectColor = TextColor(text.effectColorStr);
  if (Grid* grid = textBox->boxGrid.get()) {
    const bool columns = text.wordArrange == ELabelArrange::竖排;
    if (!columns && text.wordSpace.y == 0)
      textBox->wordSpace.y = kLineGap * static_cast<float>(text.wordSize);
    const float letter = static_cast<float>(text.wordSize) + (columns ? text.wordSpace.y : text.wordSpace.x);
    grid->maxPerLine =
        std::max(1, static_cast<int>((columns ? text.offset.y - kColumnEnd : kLineEnd - text.offset.x) /
                                     std::max(letter, 1.0f)));
  }
  textBox->Show(text.content, 0);
  if (text.wordCloseType == ETextCloseType::自动关闭) Run(CloseAuto(text.closeTime));
}

Routine UIText::CloseAuto(float seconds) {
  co_await Seconds{seconds};
  co_await textBox->OnDie(kFadeSeconds, nullptr);
  UIService::Instance()->CloseUI(this);
}

}  // namespace QV
