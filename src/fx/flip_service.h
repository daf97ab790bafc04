// Covers the whole screen while something changes behind it, and uncovers it.
#pragma once

#include <functional>
#include <optional>

#include "engine/math/vector.h"
#include "framework/singleton.h"

namespace QV {

class FlipService : public SingletonComponent<FlipService> {
 public:
  RECORD(FlipService)

  void Init();
  // The completion is called once the screen is covered; dark grey without a colour.
  void FadeScreenColorIn(std::function<void()> outComplete, bool hasProgress,
                         std::optional<Color> color = {});
  void FadeScreenColorOut();
  void FinishProgress();
};

}  // namespace QV
