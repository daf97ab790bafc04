/*
 * Fades single letters in and out through the alpha of their labels. Init looks up the label once
 * and hides the letter, then OnCreated raises the alpha frame by frame. OnDie sets a flag that
 * ends a fade-in still running, so that the two routines do not both write the alpha.
 */
#include "data/text/every_word.h"

#include "data/text/word_box.h"
#include "engine/core/world.h"

namespace QV {

void EveryWord::Init(WordBox* wordBox, bool isBlur) {
  PATCHABLE(EveryWord::Init, wordBox, isBlur);
  box_ = wordBox;
  label_ = object().Get<Label>();
  SetAlpha(0);
}

void EveryWord::SetAlpha(float alpha) {
  if (label_) label_->color.a = alpha;
}

Routine EveryWord::OnCreated(bool isLast) {
  for (float t = 0; t < animaTime; t += FrameTime()) {
    SetAlpha(t / animaTime);
    co_await NextFrame{};
    if (isFadingOut_) co_return;
  }
  SetAlpha(1);
  if (isLast && box_) box_->SetFinished();
}

Routine EveryWord::OnDie(float timeMax) {
  isFadingOut_ = true;
  // Starts from the current alpha: a letter caught at 0.5 fades from there, without a jump to 1.
  const float from = label_ ? label_->color.a : 0;
  for (float t = 0; t < timeMax; t += FrameTime()) {
    SetAlpha(from * (1 - t / timeMax));
    co_await NextFrame{};
  }
  SetAlpha(0);
}

// OnCreated reads animaTime again for each frame, so zero ends its loop before the next division
// by it.
void EveryWord::SkipAnimation() { animaTime = 0; }

void EveryWord::SetRow(int row) {}

void LabelWord::SetRow(int row) {
  constexpr float kEvenRowShift = 30, kOddRowShift = 40;
  object().SetLocalPosition(object().localPosition() + Vec3{row % 2 ? kOddRowShift : kEvenRowShift, 0});
}

void LabelWord::Init(WordBox* wordBox, bool isBlur) {
  PATCHABLE(LabelWord::Init, wordBox, isBlur);
  EveryWord::Init(wordBox, isBlur);
  const Object& cell = *object().parent();
  if (!isBlur) return;
  if (Object* blur = cell.Child("Blur"))
    blur->SetActive(true);
  else
    LogOnce("The letters of " + wordBox->object().name + " have nothing to blur them with.");
}

}  // namespace QV
