// Boxes that write a text letter by letter. Every letter is a widget of its own, as wide as it is; the box's grid says how
// wide and high the lines are, and lines break between words and where Chinese may. Columns keep to the grid's cells.
//
//   <c#FF8000…>  coloured        <r>  the next row        <bxxx…>  blurred; whatever three letters xxx are
//
// A mark's letter may be a capital. A run that nothing closes goes on to the end of the text. Blurred runs have a
// blank before and behind them.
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
  std::string c = " ";  // one letter; those that count double are followed by an empty one
  Color color;
  bool isBlur = false;
};

class WordBox : public Component {
 public:
  using OnFinish = std::function<void()>;

  std::shared_ptr<Template> txtTemplate;  // of a letter: has an EveryWord on its label "text"
  Ref<Grid> boxGrid;                      // on the same object
  float wordInterval = 0;                 // seconds from letter to letter; 0: a frame
  bool autoDie = true;                    // for those who own the box
  int wordSize = 1;
  ELabelArrange wordArrange = {};
  ETextShowType wordShowType = {};
  Vec2 wordSpace;
  Color wordColor;  // where no mark says otherwise
  TextEffect wordEffect = TextEffect::None;
  float wordEffectSize = 0;
  Color wordEffectColor;
  RECORD(WordBox, txtTemplate, boxGrid, wordInterval, autoDie, wordSize, wordArrange, wordShowType, wordSpace,
         wordColor, wordEffect, wordEffectSize, wordEffectColor)

  OnFinish finishAction;  // the last letter is all there; never for an empty text
  bool showFinished = false;

  // Writes another text, after a while. The letters of the one before are the caller's to remove.
  virtual void Show(const std::string& str, float waitTime);
  void SkipDialog();  // the rest of the letters at once
  // Writes no further, fades the letters out, and calls back a moment later.
  Routine OnDie(float dieTime, std::function<void()> callBack);
  Vec3 GetLastWordPos();  // in the world; the box's own while there are no letters
  void SetFinished();     // called by the last letter

 protected:
  virtual void LoadWords(const std::string& str);       // fills sinWordList
  virtual EveryWord* InitWord(const SinWord& sinWord);  // makes its widget; null, logged, when it cannot
  virtual Routine CreateBox();                          // lets the letters appear

  std::vector<SinWord> sinWordList;
  std::vector<Ref<EveryWord>> everyWords;
  bool hasIntervalTime = true;
  bool tellsEnd = true;  // calls finishAction

 private:
  void SetRightColor();
  void SetBlur();
  void SetRightRow();
  void Typeset();

  float waitTime_ = 0;
  std::optional<int> lineLength_;  // of the grid, as the scene has it
  std::size_t rowLength_ = 0;      // where marks end the lines, in letters; 0: they break by themselves
  RoutineSlot writing_;
};

// Texts on the screen, in square cells. It never calls finishAction.
class TextBox : public WordBox {
 public:
  TextBox();
  RECORD(TextBox)

 protected:
  void LoadWords(const std::string& str) override;
  EveryWord* InitWord(const SinWord& sinWord) override;
};

// What somebody says, in grey.
class PortraitBox : public WordBox {
 public:
  RECORD(PortraitBox)
  void Show(const std::string& str, float waitTime) override;
};

}  // namespace QV
