#include "engine/graphics/fade.h"

#include "engine/graphics/device.h"

namespace engine {

REGISTER(Fade)

namespace {

std::vector<Fade*>& Fades() {
  static std::vector<Fade*> fades;
  return fades;
}

}  // namespace

void Fade::OnEnable() { Fades().push_back(this); }
void Fade::OnDisable() { std::erase(Fades(), this); }

void DrawFades(const Texture& picture) {
  DrawList list;
  for (const Fade* fade : Fades()) {
    if (fade->color.a <= 0) continue;
    const std::uint32_t color = fade->color.Packed();
    list.AddQuad({.serial = fade->Serial()}, nullptr, nullptr,
                 {{{-1, -1}, {}, color}, {{1, -1}, {}, color}, {{1, 1}, {}, color}, {{-1, 1}, {}, color}});
  }
  if (list.Empty()) return;
  device::DrawInto(picture,
                   {0, 0, static_cast<float>(picture.width()), static_cast<float>(picture.height())});
  device::Draw(list, Mat4{});
}

}  // namespace engine
