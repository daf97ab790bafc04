/*
 * Turns a UTF-8 text with marks into placed letters. SetText runs the steps in a fixed order:
 * ReadMarks decodes the letters and their style, the font gives each its advance, Break divides
 * them into lines, and a last loop sets the pens. A Line holds indices into the letters, so
 * nothing may be inserted or removed between Break and the placing. y points up, so pens further
 * down are more negative.
 */
#include "engine/ui/text.h"

namespace engine {

// The lead byte tells the length, and each following byte adds six bits. E4 B8 AD has length 3:
// the mask 0x7F >> 3 keeps 4, then 0x38 and 0x2D make 0x4E2D.
char32_t NextCharacter(std::string_view& text) {
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned char lead = byte(0);
  // Length 0 stands for a byte that cannot begin a character. One byte is still read, so it
  // differs from the length and gives U+FFFD.
  const std::size_t length = lead < 0x80       ? 1
                             : lead >> 5 == 6  ? 2
                             : lead >> 4 == 14 ? 3
                             : lead >> 3 == 30 ? 4
                                               : 0;
  char32_t code = length == 1 ? lead : lead & (0x7F >> length);
  std::size_t read = 1;
  // Stops before a byte that does not continue the character, so a cut sequence does not swallow
  // the letter after it.
  while (read < length && read < text.size() && byte(read) >> 6 == 2)
    code = code << 6 | (byte(read++) & 0x3F);
  // At least one byte goes, even for invalid input, so that loops over the text come to an end.
  text.remove_prefix(read);
  return read == length ? code : U'\uFFFD';
}

namespace {

constexpr float kLineHeight = 1.25f;  // of the font size
constexpr float kBaseLine = 1.0f;     // below the upper edge of the line

// --- Reading

struct Marks {
  // A stack: [-] returns to the colour that was set before. Bold and underlined are plain
  // switches, so one [/b] ends several [b].
  std::vector<Color> colors;
  bool bold = false, underlined = false;

  // Applies the mark at the beginning of the text and returns its length; 0 when there is none.
  std::size_t Read(std::string_view text) {
    constexpr std::string_view kHex = "0123456789abcdefABCDEF";
    const auto is = [&](std::string_view mark) { return text.starts_with(mark); };
    if (is("[b]")) return bold = true, 3;
    if (is("[/b]")) return bold = false, 4;
    if (is("[u]")) return underlined = true, 3;
    if (is("[/u]")) return underlined = false, 4;
    // Without an open colour the mark is still taken out of the text.
    if (is("[-]")) {
      if (!colors.empty()) colors.pop_back();
      return 3;
    }
    // The size is tested first because text[7] must exist.
    if (text.size() < 8 || text[7] != ']' || text.substr(1, 6).find_first_not_of(kHex) != text.npos) return 0;
    colors.push_back(Color::Hex(text.substr(1, 6)));
    return 8;
  }
};

bool BeginsWithKey(std::string_view text) {  // such as [W]
  // Only capitals are keys, so [b] and [u] stay marks.
  return text.size() >= 3 && text[0] == '[' && text[1] >= 'A' && text[1] <= 'Z' && text[2] == ']';
}

// Removes the key from the text and returns what is printed on it.
char32_t NextKey(std::string_view& text) {
  std::string_view printed = input::PrintedOn(text[1]);
  text.remove_prefix(3);
  return NextCharacter(printed);
}

// --- Breaking

bool IsWide(char32_t c) {  // letters without word spaces, and their punctuation
  return (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
         (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}
bool IsClosing(char32_t c) {  // never begins a line
  return std::u32string_view(U"，。、；：？！…—～·”’）】》〉」』〕％,.;:?!)]}%").find(c) !=
         std::u32string_view::npos;
}
bool IsOpening(char32_t c) {  // never ends a line
  return std::u32string_view(U"“‘（【《〈「『〔([{").find(c) != std::u32string_view::npos;
}
// The bans come first and win over wide letters. A blank stays with the word before it, so the
// place to break is after it.
bool CanBreakBetween(char32_t a, char32_t b) {
  if (b == ' ' || IsClosing(b) || IsOpening(a)) return false;
  return a == ' ' || a == '-' || IsWide(a) || IsWide(b);
}

struct Line {
  std::size_t first, end;  // without the line feed or the blanks it was broken at
  bool wrapped;
};

// Fills each line as far as it goes, then returns to the last place to break. With advances of 1,
// no spacing and width 4, "ab cd" overflows at d; place is 3, so the line is {0, 2} without its
// blank, and the next begins at c.
std::vector<Line> Break(const std::vector<Letter>& letters, const TextStyle& style) {
  std::vector<Line> lines;
  std::size_t first = 0, place = 0;  // place: where the line can be broken
  float width = 0;
  for (std::size_t i = 0; i < letters.size(); ++i) {
    const char32_t code = letters[i].code;
    if (code == '\n') {
      lines.push_back({first, i, false});
      first = place = i + 1;
      width = 0;
      continue;
    }
    // Within the line only: a break before its first letter would leave it empty.
    if (i > first && CanBreakBetween(letters[i - 1].code, code)) place = i;
    width += letters[i].advance;
    // Blanks may hang over the edge, as they are cut off there. The first letter always fits, or a
    // very narrow box would never get past it. The 0.01 absorbs rounding errors.
    if (!style.wraps || width <= style.width + 0.01f || code == ' ' || i == first) {
      width += style.spacing;
      continue;
    }
    if (place <= first) place = i;  // a word longer than the line
    std::size_t end = place;
    while (end > first && letters[end - 1].code == ' ') --end;
    lines.push_back({first, end, true});
    // Goes back to the break. The loop then steps past this letter, so its advance is counted
    // here.
    first = i = place;
    width = letters[i].advance + style.spacing;
  }
  // Added even when empty: an empty text has one line, and a final line feed opens another.
  lines.push_back({first, letters.size(), false});
  return lines;
}

// --- Placing

float WidthOf(const std::vector<Letter>& letters, const Line& line, float spacing) {
  float width = 0;
  for (std::size_t i = line.first; i < line.end; ++i) width += letters[i].advance + spacing;
  // The loop adds spacing after the last letter too. Three letters of 10 with spacing 2 sum to 36,
  // less 2 is 34.
  return std::max(width - spacing, 0.0f);
}

// The places in a justified line that can be widened.
std::vector<std::size_t> Gaps(const std::vector<Letter>& letters, const Line& line) {
  // Each gap is the index of the letter after it. They ascend, which the binary search in SetText
  // needs.
  std::vector<std::size_t> gaps;
  for (std::size_t i = line.first + 1; i < line.end; ++i)
    if (CanBreakBetween(letters[i - 1].code, letters[i].code)) gaps.push_back(i);
  return gaps;
}

}  // namespace

std::vector<Letter> ReadMarks(std::string_view text, bool hasMarks) {
  std::vector<Letter> letters;
  Marks marks;
  const char* const begin = text.data();
  while (!text.empty()) {
    if (const std::size_t length = hasMarks && text[0] == '[' ? marks.Read(text) : 0) {
      text.remove_prefix(length);
      continue;
    }
    // Taken before decoding moves the text on. For a key it is the offset of the bracket.
    const auto from = static_cast<std::size_t>(text.data() - begin);
    const char32_t code = hasMarks && BeginsWithKey(text) ? NextKey(text) : NextCharacter(text);
    // Dropped, so that CR LF counts as one line feed.
    if (code == '\r') continue;
    Letter& letter = letters.emplace_back();
    letter.from = from;
    letter.code = code == '\t' ? ' ' : code;
    letter.bold = marks.bold;
    letter.underlined = marks.underlined;
    if (!marks.colors.empty()) letter.color = marks.colors.back();
  }
  return letters;
}

TextLayout SetText(std::string_view text, const TextStyle& style) {
  std::vector<Letter> letters = ReadMarks(text, style.hasMarks);
  for (Letter& letter : letters)
    if (style.font && letter.code != '\n') letter.advance = style.font->Advance(letter.code) * style.size;
  const std::vector<Line> lines = Break(letters, style);

  TextLayout layout;
  const float step = style.size * kLineHeight + style.lineSpacing;
  // There is no line spacing below the last line.
  layout.size.y = static_cast<float>(lines.size()) * step - style.lineSpacing;
  for (const Line& line : lines)
    layout.size.x = std::max(layout.size.x, WidthOf(letters, line, style.spacing));
  // Never narrower than the longest line, so rest cannot be negative. With width 0, lines align to
  // the longest one.
  const float box = std::max(style.width, layout.size.x);

  float y = -style.size * kBaseLine;
  for (const Line& line : lines) {
    const float rest = box - WidthOf(letters, line, style.spacing);
    float x = style.align == TextAlign::Right ? rest : style.align == TextAlign::Center ? rest / 2 : 0;
    std::vector<std::size_t> gaps;
    // The last line of a paragraph is not wrapped and keeps its natural gaps.
    if (style.align == TextAlign::Justified && line.wrapped) gaps = Gaps(letters, line);
    for (std::size_t i = line.first; i < line.end; ++i) {
      // A rest of 12 over 3 gaps moves the letters after each gap by another 4.
      if (std::binary_search(gaps.begin(), gaps.end(), i)) x += rest / static_cast<float>(gaps.size());
      letters[i].pen = {x, y};
      layout.letters.push_back(letters[i]);
      x += letters[i].advance + style.spacing;
    }
    // Overwritten by each line, so the last one remains.
    layout.end = {x, y};
    y -= step;
  }
  return layout;
}

}  // namespace engine
