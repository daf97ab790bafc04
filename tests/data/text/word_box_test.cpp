/*
 * Builds a text box with a small grid, shows marked-up texts in it and checks the labels it
 * creates: their characters, colours, places and alpha. The tests share one harness, which removes
 * old letters before a new text and moves time on in fixed frames of 0.02 s. Checks made right
 * after Show see the layout before any fading. Checks on writing, skipping and fading need frames
 * first, because the box works through routines that the world steps. The end of a text is seen
 * through a counter that the finish callback raises.
 */
#include "data/text/word_box.h"

#include "data/enums/story.h"
#include "engine/core/world.h"

using namespace QV;

namespace {

constexpr double kFrame = 0.02;

// Word only selects which component name goes into the letter template, so it has to suit the Box
// it is paired with.
template <class Box, class Word>
struct Desk {
  Box* box = NewObject("box")->Add<Box>();
  int finished = 0;

  Desk() {
    Font::SetDefault(nullptr);  // without a font, letters stay in the cells of the grid
    box->boxGrid = box->object().template Add<Grid>();
    box->boxGrid->maxPerLine = 2;
    const std::string word = std::is_same_v<Word, LabelWord> ? "LabelWord" : "TextWord";
    // Text() relies on this shape: the label and "Blur" are siblings, so a letter's blur is found
    // through its parent.
    box->txtTemplate = Template::Parse("Letter", R"({"children": [{"name": "text", "Label": {}, ")" + word +
                                                     R"(": {}}, {"name": "Blur", "active": false}]})");
    box->finishAction = [this] { ++finished; };
  }
  void Show(const std::string& text) {
    // The loop runs over a copy of the child list, so destroying letters cannot disturb the
    // iteration.
    for (Object* letter : std::vector(box->object().children())) Destroy(letter);
    box->Show(text, 0);
  }
  std::vector<Label*> Letters() const { return box->object().template InChildren<Label>(); }
  // Blurred letters in brackets.
  std::string Text() const {
    std::string text;
    for (Label* letter : Letters()) {
      const bool blurred = letter->object().parent()->Child("Blur")->activeSelf();
      text += blurred ? "[" + letter->text + "]" : letter->text;
    }
    return text;
  }
  int Visible() const {
    int count = 0;
    // A letter counts only at full alpha. One that is still fading in does not.
    for (Label* letter : Letters()) count += letter->color.a == 1;
    return count;
  }
  void Frames(int count) {
    while (count-- > 0) World::Get().Step(kFrame);
  }
};
using Speech = Desk<PortraitBox, LabelWord>;
using Screen = Desk<TextBox, TextWord>;

}  // namespace

TEST(WordBox, ReadsMarks) {
  // A colour mark takes six hex digits and then its text, so "<c#FF0000red>" leaves "red". A blur
  // mark drops the three characters after "<b", so "<byyyzz>" blurs only "zz" and gets a space on
  // both sides. Marks that are cut off, such as "a<c#FF", must not leave their characters in the
  // text.
  const std::pair<const char*, const char*> kCases[] = {
      {"", ""},
      {"AB<r>CDE", "AB CDE"},
      {"<c#FF0000red> and", "red and"},
      {"x<byyyzz>w", "x [z][z] w"},
      {"a<b", "a "},
      {"a<c#FF", "a"},
      {"a<C#FF0000bc", "abc"},
      {"me@home", "me@home"},
      {"1<r>2<R>3<r>4<r>5<r>6<r>7<r>8<r>9<r>0<r>1<r>2<r", "123456789012 "},
      {"<", " "},
      {"😀好", "😀好"},
  };
  Speech desk;
  for (const auto& [text, result] : kCases) {
    desk.Show(text);
    EXPECT_EQ(desk.Text(), result) << text;
  }
  EXPECT_EQ(desk.Letters().size(), 3u);  // the emoji counts as two
  desk.Show("a<bxxxb>c<r>d");            // marks in one row do not shift the next
  // The letters are a, space, b, space, c, d, so index 5 is the d after the row break.
  EXPECT_EQ(desk.Letters()[5]->object().position().y, -100);
}

TEST(WordBox, ColoursAndRows) {
  Speech desk;
  desk.Show("<c#FF0000a>bc<r>d");
  const auto letters = desk.Letters();
  // No frame has run yet, so the colour is set while alpha is still 0.
  EXPECT_EQ(letters[0]->color, (Color{1, 0, 0, 0}));
  EXPECT_FLOAT_EQ(letters[1]->color.r, 0.2627451f);
  // <r> ends a row of three, although maxPerLine is 2. Rows are staggered.
  EXPECT_EQ(letters[3]->object().position().y, -100);
  // The two rows start 10 apart, which is the stagger.
  EXPECT_EQ(letters[0]->object().position().x, 30);
  EXPECT_EQ(letters[3]->object().position().x, 40);
  // Without a mark maxPerLine applies again, and the third letter opens the second row.
  desk.Show("abc");
  EXPECT_EQ(desk.Letters()[2]->object().position().y, -100);
}

TEST(WordBox, WritesLetterByLetter) {
  Speech desk;
  desk.box->wordInterval = 0.1f;
  desk.Show("abcd");
  desk.Frames(3);
  EXPECT_EQ(desk.Letters()[0]->color.a, 0);
  // 16 frames make 0.32 s. At 0.1 s per letter the first is done, the second is fading in and the
  // fourth has not begun.
  desk.Frames(13);
  EXPECT_EQ(desk.Visible(), 1);
  EXPECT_GT(desk.Letters()[1]->color.a, 0);
  EXPECT_EQ(desk.Letters()[3]->color.a, 0);
  // The first skip completes the text. The second one comes when all letters are visible, and the
  // end must still be reported just once.
  desk.box->SkipDialog();
  desk.Frames(6);
  EXPECT_EQ(desk.Visible(), 4);
  desk.box->SkipDialog();
  desk.Frames(30);
  EXPECT_EQ(desk.finished, 1);
  EXPECT_EQ(desk.box->GetLastWordPos(), desk.Letters()[3]->object().position());

  bool gone = false;
  desk.box->Run(desk.box->OnDie(0.1f, [&] { gone = true; }));
  // After 0.16 s the letters are gone but the callback has not run. It follows by 0.24 s.
  desk.Frames(8);
  EXPECT_EQ(desk.Letters()[0]->color.a, 0);
  EXPECT_FALSE(gone);
  desk.Frames(4);
  EXPECT_TRUE(gone);
}

// If a text disappears while it is being written, no more letters appear.
TEST(WordBox, StopsWriting) {
  Speech desk;
  desk.box->wordInterval = 0.1f;
  desk.Show("abcd");
  desk.Frames(16);
  desk.box->Run(desk.box->OnDie(0.5f, nullptr));
  // Checking each frame for 0.8 s covers the whole fade and the time at which the fourth letter
  // would have started.
  for (int i = 0; i < 40; ++i) {
    desk.Frames(1);
    EXPECT_EQ(desk.Letters()[3]->color.a, 0);
  }
}

// A text replaces another that is still being written. Only the new one is completed and reports its end.
TEST(WordBox, ChangesItsMind) {
  Speech desk;
  desk.Show("abcdefgh");
  desk.Frames(4);
  desk.Show("xy");
  desk.Frames(2);
  EXPECT_EQ(desk.finished, 0);
  desk.Frames(30);
  EXPECT_EQ(desk.Visible(), 2);
  EXPECT_EQ(desk.finished, 1);
  // An empty text does not report an end, so the counter stays at 1.
  desk.Show("");
  desk.Frames(5);
  EXPECT_EQ(desk.finished, 1);
}

TEST(TextBox, ShowsAllAtOnce) {
  Screen desk;
  desk.box->wordShowType = ETextShowType::全部显示;
  desk.box->wordArrange = ELabelArrange::竖排;
  desk.box->wordSize = 40;
  desk.box->wordEffect = TextEffect::Shadow;
  desk.box->wordEffectSize = 3;
  desk.Show("abcd");
  desk.Frames(13);
  EXPECT_EQ(desk.Visible(), 4);
  EXPECT_EQ(desk.finished, 0);
  const auto letters = desk.Letters();
  // In the vertical arrangement maxPerLine limits a column: b stands 40 below a, and c starts the
  // next column 40 to the right.
  EXPECT_EQ(letters[1]->object().position(), Vec3(0, -40));
  EXPECT_EQ(letters[2]->object().position(), Vec3(40, 0));
  EXPECT_EQ(letters[0]->Size(), Vec2(40, 40));
  EXPECT_EQ(letters[0]->effectColor.a, 0.05f);
}
