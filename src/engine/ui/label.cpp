#include "engine/ui/label.h"

#include "engine/core/world.h"

namespace engine {

const TextLayout& Label::Layout() const {
  TextStyle style{font ? font : Font::Default(), fontSize, spacing, lineSpacing, 0, false, align, hasMarks};
  if (fit != TextFit::Free) {
    style.width = width_;
    style.wraps = true;
  }
  if (align == TextAlign::Auto)
    style.align = pivot.x < 0.25f ? TextAlign::Left : pivot.x > 0.75f ? TextAlign::Right : TextAlign::Center;
  if (style == laidStyle_ && text == laidText_) return layout_;
  layout_ = SetText(text, style);
  laidText_ = text;
  laidStyle_ = std::move(style);
  return layout_;
}

Vec2 Label::Size() const {
  if (fit == TextFit::Boxed) return {width_, height_};
  const Vec2 size = Layout().size;
  return {fit == TextFit::Free ? size.x : width_, size.y};
}

Vec2 Label::Corner() const {
  const Rect box = Box();
  const float free = box.height - Layout().size.y;  // only with TextFit::Boxed
  return {box.x, box.y + box.height - free * (1 - pivot.y)};
}

Vec2 Label::End() const { return Corner() + Layout().end; }

// The size in pixels in which letters are drawn. While the size of the label changes, they keep their last
// one and are stretched, instead of being drawn again in every frame. Of several cameras the one that sees
// the label largest counts.
int Label::GlyphPixels(float wanted) {
  const int now = std::clamp(static_cast<int>(std::lround(wanted)), 1, Font::kMaxSize);
  const std::uint64_t frame = World::Get().FrameCount(), last = std::exchange(frame_, frame);
  if (frame != last) lastWanted_ = std::exchange(wanted_, 0);
  if (frame > last + 1) glyphPixels_ = 0;  // it was not drawn in the last frame
  wanted_ = std::max(wanted_, now);
  if (glyphPixels_ == 0 || (now == wanted_ && now == lastWanted_)) glyphPixels_ = now;
  return glyphPixels_;
}

void Label::Paint(const Canvas& canvas) {
  if (Layout().letters.empty() || !laidStyle_.font) return;
  const Vec2 corner = Corner();
  const float grown = grows ? grows->localScale().y : 1;
  const int pixels = GlyphPixels(fontSize * canvas.PixelsPerUnit() / std::max(grown, 0.01f));
  // The offsets of the copies behind the text: a shadow uses the first, an outline the first four or all.
  constexpr Vec2 kCopyOffsets[] = {{1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  constexpr int kCopyCounts[] = {0, 1, 4, 8};
  const Color behind = effectColor.WithAlpha(effectColor.a * color.a);
  for (int i = 0; i < kCopyCounts[static_cast<int>(effect)]; ++i)
    PaintLetters(canvas, corner + kCopyOffsets[i] * effectDistance, pixels, &behind);
  PaintLetters(canvas, corner, pixels, nullptr);
}

void Label::PaintLetters(const Canvas& canvas, Vec2 corner, int pixels, const Color* all) const {
  const bool exact = pixels == std::lround(fontSize * canvas.PixelsPerUnit());
  const float unit = exact ? 1 / canvas.PixelsPerUnit() : fontSize / static_cast<float>(pixels);
  for (std::size_t i = 0; i < layout_.letters.size(); ++i) {
    const Letter& letter = layout_.letters[i];
    const Color tint = all ? *all : letter.color ? letter.color->WithAlpha(color.a) : color;
    const Vec2 pen = corner + letter.pen;
    if (letter.underlined) {
      const float thick = std::max(fontSize / 18, unit);
      const Letter* next = i + 1 < layout_.letters.size() ? &layout_.letters[i + 1] : nullptr;
      const bool goesOn = next && next->underlined && next->pen.y == letter.pen.y;
      const float length = goesOn ? next->pen.x - letter.pen.x : letter.advance;
      const Vec2 under = canvas.Snap(pen - Vec2{0, fontSize * 0.12f});
      canvas.Quad(nullptr, {pen.x, under.y, length, thick}, {0, 0, 1, 1}, tint);
    }
    const Font::Glyph& glyph = laidStyle_.font->GlyphOf(letter.code, pixels, letter.bold);
    if (!glyph.page) continue;
    const Vec2 at = canvas.Snap(pen);
    canvas.Quad(glyph.page,
                {at.x + glyph.box.x * unit, at.y + glyph.box.y * unit, glyph.box.width * unit,
                 glyph.box.height * unit},
                glyph.uv, tint);
  }
}

}  // namespace engine
