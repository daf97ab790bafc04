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
  float animaTime = 0.2f;  // seconds of game time to fade in
  RECORD(EveryWord, animaTime)

  virtual void Init(WordBox* wordBox, bool isBlur);  // makes the letter invisible
  virtual void SetRow(int row);                      // index of the letter's line
  virtual Routine OnCreated(bool isLast);            // fades in; the last letter calls WordBox::SetFinished
  virtual Routine OnDie(float timeMax);              // fades out in `timeMax` seconds
  void SkipAnimation();                              // fully visible from the next frame on

 private:
  void SetAlpha(float alpha);
  bool isFadingOut_ = false;
  Ref<WordBox> box_;
  Ref<Label> label_;
};

class TextWord : public EveryWord {
 public:
  RECORD(TextWord)
};

// Even and odd lines are shifted differently. A blurred letter shows the object "Blur" beside it.
class LabelWord : public EveryWord {
 public:
  RECORD(LabelWord)
  void Init(WordBox* wordBox, bool isBlur) override;
  void SetRow(int row) override;
};

}  // namespace QV
