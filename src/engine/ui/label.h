// A text on a screen.
#pragma once

#include "engine/ui/text.h"
#include "engine/ui/widget.h"

namespace engine {

NAMED_ENUM(TextEffect, None = 0, Shadow = 1, Outline = 2, Outline8 = 3)
NAMED_ENUM(TextFit,
           Free,     // the size follows the text
           Wrapped,  // lines break at the width; the height follows the text
           Boxed)    // lines break at the width; both sizes stay

class Label : public Widget {
 public:
  std::string text;            // with marks, see text.h
  std::shared_ptr<Font> font;  // null: Font::Default()
  float fontSize = 30;
  TextFit fit = TextFit::Free;
  TextAlign align = TextAlign::Auto;  // Auto: from the pivot
  float spacing = 0, lineSpacing = 0;
  bool hasMarks = true;  // false: brackets are plain text
  Ref<Object> grows;     // an animated parent; letters are drawn for its full size, a scale of 1
  TextEffect effect = TextEffect::None;
  Color effectColor{0, 0, 0, 1};
  Vec2 effectDistance{1, 1};
  RECORD(Label, text, font, fontSize, fit, align, spacing, lineSpacing, hasMarks, effect, effectColor,
         effectDistance)

  Vec2 Size() const override;
  // Where the next letter would stand, on the base line, in the label's own space.
  Vec2 End() const;

 protected:
  void Paint(const Canvas& canvas) override;

 private:
  const TextLayout& Layout() const;
  Vec2 Corner() const;  // upper left corner of the text
  int GlyphPixels(float wanted);
  void PaintLetters(const Canvas& canvas, Vec2 corner, int pixels, const Color* all) const;

  mutable std::string laidText_;
  mutable TextStyle laidStyle_;
  mutable TextLayout layout_;
  int glyphPixels_ = 0;
  // Largest size needed by any camera, in this frame and in the last.
  int wanted_ = 0, lastWanted_ = 0;
  std::uint64_t frame_ = 0;
};

}  // namespace engine
