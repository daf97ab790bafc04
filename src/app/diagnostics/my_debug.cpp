#include "app/diagnostics/my_debug.h"

namespace QV {

std::shared_ptr<PanelStyle> MyDebug::btn() {
  auto style = std::make_shared<PanelStyle>();
  style->name = "Button";
  style->fontSize = 24;
  return style;
}

void MyDebug::SetBtn(const std::shared_ptr<PanelStyle>& style) {}

Vec2 MyDebug::size() { return {300, 100}; }

void MyDebug::SetSize(Vec2 size) {}

}  // namespace QV
