// The letters of text boxes: each fades in and out on the label of its object.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace engine {
class Label;
}

namespace QV {

class WordBox;

class EveryWord : public Component {
 public:
  float animaTime = 0.2f;  // to appear in; game time
  RECORD(EveryWord, animaTime)

  virtual void Init(WordBox* wordBox, bool isBlur);  // invisible from here on
  virtual void SetRow(int row);                      // the line it stands in
  virtual Routine OnCreated(bool isLast);            // appears; the last one tells the box
  virtual Routine OnDie(float timeMax);              // disappears, from how it looks now
  void SkipAnimation();                              // it is all there with its next step

 private:
  void SetAlpha(float alpha);
  bool dies_ = false;
  Ref<WordBox> box_;
  Ref<Label> label_;
};

class TextWord : public EveryWord {
 public:
  RECORD(TextWord)
};

// Its rows are staggered. A blurred letter shows "Blur" beside it.
class LabelWord : public EveryWord {
 public:
  RECORD(LabelWord)
  void Init(WordBox* wordBox, bool isBlur) override;
  void SetRow(int row) override;
};

}  // namespace QV
