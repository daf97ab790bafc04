// Covers the whole screen while something changes behind it, and uncovers it.
#pragma once

#include <functional>
#include <optional>

#include "framework/singleton.h"
#include "fx/color_fade.h"

namespace QV {

class FlipService : public SingletonComponent<FlipService> {
 public:
  RECORD(FlipService)

  void Init();  // after the screens' service
  // The completion is called once the screen is covered; dark grey without a colour. The progress is a bar that
  // fills by itself from then on.
  void FadeScreenColorIn(std::function<void()> outComplete, bool hasProgress,
                         std::optional<Color> color = {});
  void FadeScreenColorOut();  // if it is covered
  static bool IsCovered();    // and screens hear neither keys nor clicks
  void UpdateProgress(float rate);
  void FinishProgress();  // the bar is full
  Routine ChangeProgress();
  // Covers and, after so many seconds of game time, uncovers; with less than 0 it stays covered.
  Routine HandleFlip(Ref<ColorFade> transitionBase, float timeDelay);

 private:
  Ref<ColorFade> fadeScreen;
  Ref<Object> uiProgress;
  std::optional<Running> progressRoutine;  // until the bar was finished
};

}  // namespace QV
