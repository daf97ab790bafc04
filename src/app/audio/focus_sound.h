// Clicks when a menu's cursor moves. Its object is the cursor, with the sound on it.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class FocusSound : public Component {
 public:
  Ref<Object> ancestor;  // the menu: while it is scaled to nothing, the cursor goes home without a sound
  RECORD(FocusSound, ancestor)

  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<AudioSource> focusSound;
  Vec3 lastPos, originalPos;
};

}  // namespace QV
