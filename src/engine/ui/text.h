// Text layout: reads marks, breaks lines by the rules of Chinese and Latin, and places every letter.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/input/input.h"
#include "engine/ui/font.h"

namespace engine {

NAMED_ENUM(TextAlign, Auto, Left, Center, Right, Justified)

struct Letter {
  char32_t code = 0;
  std::size_t from = 0;        // its byte offset in the text
  std::optional<Color> color;  // none: the label's own
  bool bold = false, underlined = false;
  Vec2 pen;  // on the base line; 0, 0 is the upper left corner of the text
  float advance = 0;
};

struct TextStyle {
  std::shared_ptr<Font> font;
  float size = 30;        // height of a Chinese letter
  float spacing = 0;      // added between letters
  float lineSpacing = 0;  // added between lines
  float width = 0;        // of the box; 0: as wide as the longest line
  bool wraps = false;     // at the width
  TextAlign align = TextAlign::Left;
  bool hasMarks = true;
  int keyboard = input::KeyboardChanges();  // texts may show what it prints on its keys
  bool operator==(const TextStyle&) const = default;
};

struct TextLayout {
  std::vector<Letter> letters;  // without marks, line feeds and blanks at the ends of wrapped lines
  Vec2 size;
  Vec2 end;  // where the next letter would stand
};

// The marks: [b] bold [/b], [u] underlined [/u], [RRGGBB] coloured [-]. [W] shows what the player's keyboard prints on
// the key W. Any other brackets are plain text. Invalid UTF-8 gives U+FFFD.
std::vector<Letter> ReadMarks(std::string_view text, bool hasMarks = true);

// Removes the first character from a UTF-8 text and returns it. The text must not be empty.
char32_t NextCharacter(std::string_view& text);

TextLayout SetText(std::string_view text, const TextStyle& style);

}  // namespace engine
