/*
 * Puts a rectangle over the whole clip space for each enabled fade that is not fully transparent,
 * and leaves the picture untouched when there is none.
 */
#include "engine/graphics/fade.h"

#include "engine/graphics/device.h"
#include "engine/graphics/shapes.h"

namespace engine {

void DrawFades(const Texture& picture) {
  DrawList list;
  for (const Fade* fade : Fade::Enabled()) {
    if (fade->color.a <= 0) continue;
    AddRect(list, {.serial = fade->Serial()}, nullptr, nullptr, {}, {-1, -1, 2, 2}, {}, fade->color);
  }
  if (list.Empty()) return;
  device::DrawInto(picture, picture.Area());
  device::Draw(list, Mat4{});
}

}  // namespace engine
