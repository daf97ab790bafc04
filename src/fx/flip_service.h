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

  void Init();  // call it after that of UIService
  // Covers the screen, in dark grey unless a colour is given, and then calls outComplete. With hasProgress, a bar
  // shows, which fills by itself from then on.
  void FadeScreenColorIn(std::function<void()> outComplete, bool hasProgress,
                         std::optional<Color> color = {});
  // Fills the progress bar, hides it, and uncovers the screen. A cover that is not complete yet stays.
  void FadeScreenColorOut();
  static bool IsCovered();  // screens get neither keys nor clicks then
  void UpdateProgress(float rate);
  void FinishProgress();  // fills the bar
  Routine ChangeProgress();
  // Covers, waits timeDelay seconds of game time, and uncovers; with less than 0 it stays covered.
  Routine HandleFlip(Ref<ColorFade> transitionBase, float timeDelay);

 private:
  Ref<ColorFade> fadeScreen;
  Ref<Object> uiProgress;
  std::optional<Running> progressRoutine;  // empty once the bar is finished
};
extern template class SingletonComponent<FlipService>;

}  // namespace QV
