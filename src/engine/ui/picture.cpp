#include "engine/ui/picture.h"

#include "engine/core/world.h"

namespace engine {

REGISTER(SpriteWidget, TextureWidget, MeshWidget, FrameAnimation)

namespace {

Rect Part(Rect whole, Fill kind, float fill) {
  const Vec2 rest{whole.width * (1 - fill), whole.height * (1 - fill)};
  if (kind == Fill::Right || kind == Fill::Left) whole.width -= rest.x;
  if (kind == Fill::Up || kind == Fill::Down) whole.height -= rest.y;
  if (kind == Fill::Left) whole.x += rest.x;
  if (kind == Fill::Down) whole.y += rest.y;
  return whole;
}

float Units(const Sprite& sprite) { return 100 / sprite.pixelsPerUnit; }  // of layout space, for a pixel

// Corners keep their size, or shrink together when there is no room; edges and middle are stretched.
void PaintSliced(const Canvas& canvas, const Sprite& sprite, const Rect& box, const Color& color) {
  const Rect uv = sprite.Uv();
  const float wide = sprite.left + sprite.right, high = sprite.bottom + sprite.top;
  const float unit =
      std::min({Units(sprite), wide > 0 ? box.width / wide : 1e9f, high > 0 ? box.height / high : 1e9f});
  struct Cut {
    float at, uv;
  };
  const auto cuts = [unit](float start, float length, float uvStart, float uvLength, float low, float high,
                           float pixels) {
    return std::array<Cut, 4>{{{start, uvStart},
                               {start + low * unit, uvStart + uvLength * low / pixels},
                               {start + length - high * unit, uvStart + uvLength * (1 - high / pixels)},
                               {start + length, uvStart + uvLength}}};
  };
  const auto x = cuts(box.x, box.width, uv.x, uv.width, sprite.left, sprite.right, sprite.area.width);
  const auto y = cuts(box.y, box.height, uv.y, uv.height, sprite.bottom, sprite.top, sprite.area.height);
  for (int j = 0; j < 3; ++j)
    for (int i = 0; i < 3; ++i) {
      const Rect part{x[i].at, y[j].at, x[i + 1].at - x[i].at, y[j + 1].at - y[j].at};
      if (part.width <= 0 || part.height <= 0) continue;
      canvas.Quad(sprite.texture, part, {x[i].uv, y[j].uv, x[i + 1].uv - x[i].uv, y[j + 1].uv - y[j].uv},
                  color);
    }
}

void PaintTurned(const Canvas& canvas, const std::shared_ptr<Texture>& texture, const Rect& box,
                 const Rect& uv, bool clockwise, float fill, const Color& color) {
  std::vector<Vertex> fan;
  const auto add = [&](Vec2 at) {  // -1..1 from the middle
    const Vec2 part{(clockwise ? at.x : -at.x) / 2 + 0.5f, at.y / 2 + 0.5f};
    fan.push_back({Vec2{box.x, box.y} + part * Vec2{box.width, box.height},
                   Vec2{uv.x, uv.y} + part * Vec2{uv.width, uv.height}, color.Packed()});
  };
  const float end = 360 * fill;
  const auto addAtAngle = [&](float degrees) {
    const Vec2 way{std::sin(degrees * kDegrees), std::cos(degrees * kDegrees)};
    add(way / std::max(std::abs(way.x), std::abs(way.y)));
  };
  add({});
  addAtAngle(0);
  for (float corner = 45; corner < end; corner += 90) addAtAngle(corner);
  addAtAngle(end);
  std::vector<std::uint16_t> triangles;
  for (std::uint16_t i = 2; i < fan.size(); ++i)
    triangles.insert(triangles.end(), {0, static_cast<std::uint16_t>(i - 1), i});
  canvas.Triangles(texture, std::move(fan), triangles);
}

}  // namespace

// --- Sprites

const Sprite* SpriteWidget::Shown() const {
  if (spriteName.empty()) return sprite.get();
  const auto found = atlas ? atlas->Find(spriteName) : nullptr;
  if (!found) LogOnce("There is no sprite \"" + spriteName + "\" for " + object().name + ".");
  return found.get();
}

void SpriteWidget::SetNaturalSize() {
  if (const Sprite* shown = Shown())
    SetSize(shown->area.width * Units(*shown), shown->area.height * Units(*shown));
}

void SpriteWidget::Paint(const Canvas& canvas) {
  const Sprite* shown = Shown();
  const float part = std::clamp(fill, 0.0f, 1.0f);
  if (part <= 0 || (!shown && !spriteName.empty())) return;
  const auto& texture = shown ? shown->texture : nullptr;
  const Rect uv = shown ? shown->Uv() : Rect{0, 0, 1, 1};
  if (part < 1 && fillKind >= Fill::Clockwise)
    PaintTurned(canvas, texture, Box(), uv, fillKind == Fill::Clockwise, part, color);
  else if (shown && shown->left + shown->right + shown->bottom + shown->top > 0)
    PaintSliced(canvas, *shown, Part(Box(), fillKind, part), color);
  else
    canvas.Quad(texture, Part(Box(), fillKind, part), Part(uv, fillKind, part), color);
}

// --- Textures and meshes

void TextureWidget::SetNaturalSize() {
  if (texture) SetSize(static_cast<float>(texture->width()), static_cast<float>(texture->height()));
}

void TextureWidget::Paint(const Canvas& canvas) {
  if (texture) canvas.Quad(texture, Box(), uv, color);
}

void MeshWidget::Paint(const Canvas& canvas) { canvas.Triangles(texture, vertices, triangles); }

// --- Frames

void FrameAnimation::Play(int fromFrame) {
  time_ = static_cast<float>(fromFrame) / framesPerSecond;
  playing_ = true;
  Show();
}

void FrameAnimation::OnUpdate() {
  if (!playing_) return;
  time_ += World::Get().RealFrameTime();
  Show();
}

void FrameAnimation::Show() {
  const int count = static_cast<int>(std::max(sprites.size(), textures.size()));
  if (count == 0) return;
  if (!loops && frame() >= count - 1) playing_ = false;
  const int shown = loops ? frame() % count : std::min(frame(), count - 1);
  if (auto* widget = object().Get<SpriteWidget>(); widget && !sprites.empty())
    widget->spriteName = sprites[shown];
  if (auto* widget = object().Get<TextureWidget>(); widget && !textures.empty())
    widget->texture = textures[shown];
}

}  // namespace engine
