// Boxes that write a text letter by letter. Each letter is a widget of its own width. The box's grid sets the width and
// height of the lines; they break between words, and where Chinese allows it. Vertical text uses the grid's cells.
//
//   <c#FF8000…>  coloured        <r>  the next row        <bxxx…>  blurred; xxx: any three letters
//
// The letter of a mark may be upper case. A mark without ">" applies to the rest of the text. Blurred text has a blank
// before and after it.
#pragma once

#include <functional>
#include <optional>

#include "data/enums/names.h"
#include "data/text/every_word.h"
#include "engine/assets/template.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"

namespace QV {

struct SinWord {
  std::string c = " ";  // one letter; after a letter of two UTF-16 units follows an empty one
  Color color;
  bool isBlur = false;
};

class WordBox : public Component {
 public:
  using OnFinish = std::function<void()>;

  std::shared_ptr<Template> txtTemplate;  // of a letter: has an EveryWord on its label "text"
  Ref<Grid> boxGrid;                      // on the same object
  float wordInterval = 0;                 // seconds between letters; 0: one letter a frame
  bool autoDie = true;                    // used by the box's owner
  int wordSize = 1;
  ELabelArrange wordArrange = {};
  ETextShowType wordShowType = {};
  Vec2 wordSpace;
  Color wordColor;  // for letters without a colour mark
  TextEffect wordEffect = TextEffect::None;
  float wordEffectSize = 0;
  Color wordEffectColor;
  RECORD(WordBox, txtTemplate, boxGrid, wordInterval, autoDie, wordSize, wordArrange, wordShowType, wordSpace,
         wordColor, wordEffect, wordEffectSize, wordEffectColor)

  OnFinish finishAction;  // called when the last letter is fully visible; never for an empty text
  bool showFinished = false;

  // Writes a text after `waitTime` seconds. The caller removes the letters of the previous one.
  virtual void Show(const std::string& str, float waitTime);
  void SkipDialog();  // shows the remaining letters at once
  // Stops writing, fades the letters out in `dieTime` seconds, and calls back a moment later.
  Routine OnDie(float dieTime, std::function<void()> callBack);
  Vec3 GetLastWordPos();  // in the world; the box's own position without letters
  void SetFinished();     // called by the last letter

 protected:
  virtual void LoadWords(const std::string& str);  // fills sinWordList
  // Creates the letter's widget; null, logged, when that fails.
  virtual EveryWord* InitWord(const SinWord& sinWord);
  virtual Routine CreateBox();  // fades the letters in, one after the other

  std::vector<SinWord> sinWordList;
  std::vector<Ref<EveryWord>> everyWords;
  bool hasIntervalTime = true;
  bool callsFinishAction = true;  // whether finishAction is called

 private:
  void SetRightColor();
  void SetBlur();
  void SetRightRow();
  void Typeset();

  float waitTime_ = 0;
  std::optional<int> lineLength_;  // the grid's original maxPerLine
  std::size_t rowLength_ = 0;      // letters in each line when marks break the lines; 0: automatic breaks
  RoutineSlot writing_;
};

// Screen texts in square cells. Never calls finishAction.
class TextBox : public WordBox {
 public:
  TextBox();
  RECORD(TextBox)

 protected:
  void LoadWords(const std::string& str) override;
  EveryWord* InitWord(const SinWord& sinWord) override;
};

// A character's speech, in grey.
class PortraitBox : public WordBox {
 public:
  RECORD(PortraitBox)
  void Show(const std::string& str, float waitTime) override;
};

}  // namespace QV
