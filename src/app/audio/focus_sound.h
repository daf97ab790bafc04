// Clicks when a menu's cursor moves. Belongs on the cursor, beside its AudioSource.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class FocusSound : public Component {
 public:
  Ref<Object> ancestor;  // the menu: while its scale is 0, the cursor returns to its first position silently
  RECORD(FocusSound, ancestor)

  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<AudioSource> focusSound;
  Vec3 lastPos, originalPos;
};

}  // namespace QV
