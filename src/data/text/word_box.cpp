/*
 * Turns a text with marks into letter objects and makes them appear one after another. Show drives
 * this: LoadWords fills sinWordList and resolves the marks, InitWord makes an object for each
 * entry, Typeset places them, and CreateBox starts their fade-ins. sinWordList and everyWords must
 * match index by index, so Typeset does nothing when their lengths differ. SkipDialog and OnDie
 * step in while CreateBox may still be running.
 */
#include "data/text/word_box.h"

#include "data/enums/story.h"
#include "engine/core/world.h"
#include "framework/helper/text.h"

namespace QV {

namespace {

using Words = std::vector<SinWord>;

bool IsMark(const Words& words, std::size_t at, std::string_view letter, std::string_view capital) {
  return words[at].c == "<" && at + 1 < words.size() &&
         (words[at + 1].c == letter || words[at + 1].c == capital);
}

// Passes the letters up to the next ">" to `take`. Returns the index of the ">", or the end of the text.
template <class Take>
std::size_t TakeRun(const Words& words, std::size_t from, Take take) {
  for (; from < words.size() && words[from].c != ">"; ++from) take(words[from]);
  // A run that starts beyond the end is clamped to the size. Callers continue after the returned
  // index, which drops the ">"; without one, the run takes the rest of the text.
  return std::min(from, words.size());
}

// Moves the letters to their places in the lines. `begins` has the offset of each letter in the text.
void Place(const std::vector<Ref<EveryWord>>& words, const std::vector<std::size_t>& begins,
           const TextLayout& lines, Vec2 step, Vec2 pivot) {
  // Letters are placed by their centres. With pivot 0.5, a width of 100 and a step of 20, left is
  // -0.5 * 80 - 10 = -50, so five letters of width 20 have centres from -40 to 40.
  const float left = -pivot.x * (lines.size.x - step.x) - step.x / 2;
  float line = lines.letters.front().pen.y;
  int row = 0;
  std::vector<std::pair<float, int>> places;
  for (const Letter& one : lines.letters) {
    if (one.pen.y != line) ++row;
    line = one.pen.y;
    // Blanks at a line break get the position of the next letter.
    while (places.size() < begins.size() && begins[places.size()] <= one.from)
      places.emplace_back(left + one.pen.x + one.advance / 2, row);
  }
  // Letters after the last one laid out share its place. places is not empty here, since begins
  // starts with 0 and the first laid-out letter fills at least one entry.
  places.resize(begins.size(), places.back());
  // row is now the index of the last line. Three lines with a step of 30 and pivot 0.5 give top =
  // 0.5 * 2 * 30 = 30, so they lie at 30, 0 and -30.
  const float top = (1 - pivot.y) * static_cast<float>(row) * step.y;
  for (std::size_t i = 0; i < places.size(); ++i) {
    Object& cell = *words[i]->object().parent();
    cell.SetLocalPosition(
        {places[i].first, top - static_cast<float>(places[i].second) * step.y, cell.localPosition().z});
    words[i]->SetRow(places[i].second);
  }
}

}  // namespace

// --- Marks

void WordBox::LoadWords(const std::string& str) {
  const std::u16string units = Utf16(str);
  for (std::size_t i = 0; i < units.size(); ++i) {
    // True for the first half of a surrogate pair, 0xD800 to 0xDBFF. The pair becomes one letter
    // followed by an empty entry, which keeps one entry per UTF-16 unit.
    const bool isDouble = units[i] >> 10 == 0x36;
    sinWordList.push_back({Utf8(units.substr(i, isDouble ? 2 : 1)), wordColor});
    if (isDouble && ++i < units.size()) sinWordList.push_back({"", wordColor});
  }
  // The order matters: SetBlur turns each "<" except that of a row mark into a blank, so colour
  // marks must be gone by then. SetRightRow comes last because it measures the final rows.
  SetRightColor();
  SetBlur();
  SetRightRow();
}

void WordBox::SetRightColor() {
  constexpr std::size_t kColor = 2, kText = 9;  // offsets in the mark
  const Words words = std::exchange(sinWordList, {});
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (!IsMark(words, i, "c", "C")) {
      sinWordList.push_back(words[i]);
      continue;
    }
    std::string name;
    // Counted from the "<", offsets 2 to 8 hold the seven characters of the colour and the text
    // begins at 9. A mark cut off by the end of the text gives a shorter name.
    for (std::size_t k = i + kColor; k < std::min(i + kText, words.size()); ++k) name += words[k].c;
    const Color color = Color::Hex(name);
    i = TakeRun(words, i + kText, [&](const SinWord& word) { sinWordList.push_back({word.c, color}); });
  }
}

// Fills the shorter rows with blanks, so that each begins a line of the grid.
void WordBox::SetRightRow() {
  constexpr std::size_t kMarkLength = 3;
  std::vector<Words> rows(1);
  for (std::size_t i = 0; i < sinWordList.size(); ++i) {
    if (IsMark(sinWordList, i, "r", "R")) {
      rows.emplace_back();
      // Together with the loop's own step this passes the three entries of the mark.
      i += kMarkLength - 1;
    } else {
      rows.back().push_back(sinWordList[i]);
    }
  }
  std::size_t widest = 0;
  for (const Words& row : rows) widest = std::max(widest, row.size());
  sinWordList.clear();
  for (Words& row : rows) {
    // The rows "ab" and "c" become a, b, c and a blank, with rowLength_ 2.
    row.resize(widest);
    sinWordList.insert(sinWordList.end(), row.begin(), row.end());
  }

  // 0 means that the text has no row marks and Typeset may wrap it.
  rowLength_ = rows.size() > 1 ? widest : 0;
  if (!boxGrid) return;
  // Saved once, before the first overwrite, so that a later text without row marks gets the grid's
  // own line length back.
  if (!lineLength_) lineLength_ = boxGrid->maxPerLine;
  boxGrid->maxPerLine = rows.size() > 1 ? static_cast<int>(widest) : *lineLength_;
}

void WordBox::SetBlur() {
  constexpr std::size_t kText = 5;
  const Words words = std::exchange(sinWordList, {});
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (words[i].c != "<" || IsMark(words, i, "r", "R")) {
      sinWordList.push_back(words[i]);
      continue;
    }
    // A blank replaces the "<", whether or not it begins a blur mark. A blurred run gets a second
    // blank in place of its ">", but none when it is not closed.
    sinWordList.emplace_back();
    if (!IsMark(words, i, "b", "B")) continue;
    i = TakeRun(words, i + kText, [&](const SinWord& word) {
      sinWordList.push_back({word.c, word.color, true});
    });
    if (i < words.size()) sinWordList.emplace_back();
  }
}

// --- Writing

void WordBox::Show(const std::string& str, float waitTime) {
  sinWordList.clear();
  everyWords.clear();
  waitTime_ = waitTime;
  // Undoes a SkipDialog of the previous text. This comes before LoadWords, where TextBox may
  // switch the intervals off again.
  showFinished = false;
  hasIntervalTime = true;
  LoadWords(str);
  for (const SinWord& word : sinWordList)
    if (EveryWord* made = InitWord(word)) everyWords.emplace_back(made);
  // Comes before Typeset, whose line positions it would otherwise overwrite with those of the
  // cells.
  if (boxGrid) boxGrid->Reposition();
  Typeset();
  writing_.Run(this, CreateBox());
}

// Breaks the text into lines as wide as the grid.
void WordBox::Typeset() {
  if (!boxGrid || boxGrid->vertical || everyWords.empty() || everyWords.size() != sinWordList.size()) return;
  const Vec2 step = Vec2{boxGrid->cellWidth, boxGrid->cellHeight} + boxGrid->spacing;
  const auto* letter = everyWords.front()->object().Get<Label>();
  TextStyle style;
  style.font = letter->font ? letter->font : Font::Default();
  style.size = letter->fontSize;
  // Makes a letter as wide as the font size advance by one cell: a step of 36 and font size 30
  // leave 6.
  style.spacing = step.x - letter->fontSize;
  style.hasMarks = false;
  style.wraps = rowLength_ == 0 && boxGrid->maxPerLine > 0;
  if (style.wraps) style.width = step.x * static_cast<float>(boxGrid->maxPerLine);
  std::string text;
  std::vector<std::size_t> begins;  // offset of each letter in the text
  for (std::size_t i = 0; i < sinWordList.size(); ++i) {
    // Each full row ends in a line feed that belongs to no letter. With rowLength_ 2, four letters
    // give "ab\ncd" and the offsets 0, 1, 3, 4.
    if (rowLength_ && i && i % rowLength_ == 0) text += '\n';
    begins.push_back(text.size());
    text += sinWordList[i].c;
  }
  const TextLayout lines = style.font ? SetText(text, style) : TextLayout{};
  if (!lines.letters.empty()) return Place(everyWords, begins, lines, step, boxGrid->pivot);
  // Without a layout, letters stay in the grid's cells.
  const auto perRow = static_cast<std::size_t>(std::max(boxGrid->maxPerLine, 0));
  for (std::size_t i = 0; i < everyWords.size(); ++i)
    everyWords[i]->SetRow(perRow ? static_cast<int>(i / perRow) : 0);
}

EveryWord* WordBox::InitWord(const SinWord& sinWord) {
  Object* made = txtTemplate ? txtTemplate->Make(&object()) : nullptr;
  auto* label = made ? made->Find<Label>("text") : nullptr;
  auto* word = label ? label->object().Get<EveryWord>() : nullptr;
  if (!word) {
    LogOnce("The letters of " + object().name + " have no EveryWord on a label \"text\".");
    if (made) Destroy(made);
    return nullptr;
  }
  made->SetLocalScale({1, 1, 1});
  label->text = sinWord.c;
  label->hasMarks = false;
  label->color = sinWord.color;
  // Comes after the colour is set, because Init makes the letter invisible through that colour's
  // alpha.
  word->Init(this, sinWord.isBlur);
  return word;
}

Routine WordBox::CreateBox() {
  constexpr double kRounding = 1e-6;
  if (waitTime_ > 0) co_await Seconds{waitTime_};
  const auto words = everyWords;  // finishAction may show another text
  double due = World::Get().GameTime();
  int left = 0;  // letters that this frame may still write without an interval
  for (const Ref<EveryWord>& word : words) {
    // Adding to the due time, instead of measuring anew from each frame, keeps the pace: at 0.01 s
    // per letter, a frame of 0.033 s writes three.
    due += wordInterval;  // several letters can be due in one frame
    // Without an interval, one letter is written per passed frame: if FramesPassed() gives 2, left
    // becomes 1, so this letter and the next go out before the routine waits again.
    if (hasIntervalTime && wordInterval <= 0 && left-- == 0) {
      co_await NextFrame{};
      left = FramesPassed() - 1;
    }
    // hasIntervalTime is read again after each frame, so SkipDialog releases all remaining letters
    // at once. The tolerance absorbs rounding errors in the summed times.
    while (hasIntervalTime && wordInterval > 0 && World::Get().GameTime() < due - kRounding)
      co_await NextFrame{};
    if (word) word->Run(word->OnCreated(callsFinishAction && word == words.back()));
  }
}

void WordBox::SkipDialog() {
  if (showFinished) return;
  // Ends the waits between letters in CreateBox, but not a start delay that is already running.
  hasIntervalTime = false;
  for (const Ref<EveryWord>& word : everyWords)
    if (word) word->SkipAnimation();
}

void WordBox::SetFinished() {
  showFinished = true;
  // Calls a copy, since the action may assign a new finishAction while it runs.
  if (const OnFinish finish = finishAction) finish();
}

Routine WordBox::OnDie(float dieTime, std::function<void()> callBack) {
  constexpr float kPauseSeconds = 0.1f;
  // Otherwise CreateBox would go on to fade in letters that are meant to disappear.
  writing_.Stop();
  for (const Ref<EveryWord>& word : everyWords)
    if (word) word->Run(word->OnDie(dieTime));
  // The extra 0.1 s lets the letters finish their last frame before callBack runs: a dieTime of
  // 0.5 waits 0.6 s.
  co_await Seconds{dieTime + kPauseSeconds};
  if (callBack) callBack();
}

Vec3 WordBox::GetLastWordPos() {
  // Without a last letter, the position of the box itself is returned.
  const bool hasWords = !everyWords.empty() && everyWords.back();
  return (hasWords ? everyWords.back()->object() : object()).position();
}

// --- TextBox

TextBox::TextBox() { callsFinishAction = false; }

void TextBox::LoadWords(const std::string& str) {
  if (boxGrid) {
    boxGrid->cellWidth = boxGrid->cellHeight = static_cast<float>(wordSize);
    boxGrid->spacing = wordSpace;
    boxGrid->vertical = wordArrange == ELabelArrange::竖排;
  }
  // Overrides the value that Show has just set. When false, CreateBox starts all letters in one
  // frame after the start delay.
  hasIntervalTime = wordShowType != ETextShowType::全部显示;
  WordBox::LoadWords(str);
}

EveryWord* TextBox::InitWord(const SinWord& sinWord) {
  constexpr float kShadowAlpha = 0.05f;
  EveryWord* word = WordBox::InitWord(sinWord);
  if (!word) return nullptr;
  const auto size = static_cast<float>(wordSize);
  auto* label = word->object().Get<Label>();
  // Typeset reads this size from the first letter. As the cells are equally wide, its letter
  // spacing comes out as wordSpace.x.
  label->fontSize = size;
  label->fit = TextFit::Boxed;
  label->SetSize(size, size);
  // wordEffect only lowers the alpha here; whether an outline is drawn depends on wordEffectSize
  // alone.
  if (wordEffect == TextEffect::Shadow) wordEffectColor.a = kShadowAlpha;
  label->effect = wordEffectSize > 0 ? TextEffect::Outline : TextEffect::None;
  label->effectDistance = {wordEffectSize, wordEffectSize};
  label->effectColor = wordEffectColor;
  return word;
}

// --- PortraitBox

void PortraitBox::Show(const std::string& str, float waitTime) {
  constexpr float kGrey = 0.2627451f;
  // Set before the text is loaded, because LoadWords copies wordColor into each entry; colour
  // marks still override it.
  wordColor = {kGrey, kGrey, kGrey, 1};
  WordBox::Show(str, waitTime);
}

}  // namespace QV
