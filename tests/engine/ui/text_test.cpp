#include "engine/ui/text.h"

#include "tests/engine/ui/stage.h"

using namespace engine;

namespace {

// The text after line breaking, with "/" between lines.
std::string Lines(std::string_view text, float width) {
  TextStyle style{.font = Font::Default(), .size = 10, .width = width, .wraps = true};
  std::string lines;
  float y = 0;
  for (const Letter& letter : SetText(text, style).letters) {
    if (y != 0 && letter.pen.y != y) lines += '/';
    y = letter.pen.y;
    if (letter.code < 0x80)
      lines += static_cast<char>(letter.code);
    else
      for (const int shift : {12, 6, 0})
        lines +=
            static_cast<char>(shift == 12 ? 0xE0 | letter.code >> 12 : 0x80 | (letter.code >> shift & 0x3F));
  }
  return lines;
}

// Each letter after its marks: "*" for bold, "_" for underlined, "r" or "k" for red or black.
std::string Marked(std::string_view text) {
  std::string all;
  for (const Letter& letter : ReadMarks(text)) {
    if (letter.bold) all += '*';
    if (letter.underlined) all += '_';
    if (letter.color) all += letter.color->r > 0.5f ? "r" : "k";
    all += letter.code < 0x80 ? static_cast<char>(letter.code) : '?';
  }
  return all;
}

}  // namespace

TEST(Text, BreaksLinesWhereChineseAndLatinMay) {
  const Stage stage;
  const struct {
    const char *text, *lines;
  } cases[] = {
      {"一二三四五六七八", "一二三四五六/七八"},
      {"一二三四五六。七", "一二三四五/六。七"},            // no full stop at the beginning
      {"一二三四五（六）", "一二三四五/（六）"},            // no bracket left at the end
      {"一二三四seven六", "一二三四/seven六"},              // no break in a word
      {"one two three four", "one two/three four"},         // a space at a line break is dropped
      {"一二\r\n三\n\n四", "一二/三/四"},                   // empty lines are kept
      {"incomprehensibilities", "incomprehe/nsibilities"},  // a word longer than the line is broken
  };
  for (const auto& c : cases) EXPECT_EQ(Lines(c.text, 60), c.lines);
  EXPECT_EQ(Lines("一二", 1), "一/二");
}

TEST(Text, ReadsMarksAndLeavesTheRest) {
  const struct {
    const char *text, *letters;
  } cases[] = {
      {"a[b]b[/b]c", "a*bc"},
      {"[u]a[b]b[/u]c", "_a*_b*c"},
      {"[FF0000]a[000000]b[-]c[-]d[-]e", "rakbrcde"},
      {"[x] [GG0000] [FF00] [", "[x] [GG0000] [FF00] ["},
      {"[b", "[b"},
      {"[FF0000", "[FF0000"},
      {"a\xE4\xBD", "a?"},  // an incomplete character
      {"\x80\xFF"
       "b\xC3(",
       "??b?("},  // never UTF-8
  };
  for (const auto& c : cases) EXPECT_EQ(Marked(c.text), c.letters) << c.text;
}

TEST(Text, NamesKeysAsThePlayersKeyboardPrintsThem) {
  Stage stage;
  auto* label = stage.Add<Label>("label", {});
  label->text = "[W] [A] [S] [D]";
  EXPECT_EQ(Marked(label->text + "[WA][w]"), "W A S D[WA][w]");
  const float width = label->Width();
  input::Send({.kind = InputEvent::Kind::Keyboard, .name = "ABCIEFGHIJKLMNOPQRUTUVÉXYZ"});
  stage.Frame();
  EXPECT_EQ(Marked(label->text), "? A U I");
  EXPECT_EQ(ReadMarks("[W]")[0].code, U'É');
  EXPECT_LT(label->Width(), width) << "its letters are placed anew";
}

TEST(Text, LabelsKnowTheirSizeAtOnce) {
  Stage stage;
  auto* label = stage.Add<Label>("label", {});
  label->fontSize = 20;
  label->text = "一二三[b]四[/b]";
  EXPECT_FLOAT_EQ(label->Width(), 80);
  const float line = label->Height();
  EXPECT_FLOAT_EQ(label->End().x, 40);
  label->fit = TextFit::Wrapped;
  label->SetWidth(50);
  EXPECT_FLOAT_EQ(label->Width(), 50);
  EXPECT_FLOAT_EQ(label->Height(), 2 * line);
  label->text.clear();
  EXPECT_FLOAT_EQ(label->Height(), line);
  label->text = "一二三";
  label->align = TextAlign::Justified;
  EXPECT_FLOAT_EQ(label->End().x, -25 + 20);
}
