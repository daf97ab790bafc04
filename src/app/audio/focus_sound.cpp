#include "app/audio/focus_sound.h"

namespace QV {

void FocusSound::OnCreate() {
  focusSound = object().Get<AudioSource>();
  lastPos = originalPos = object().localPosition();
}

void FocusSound::OnUpdate() {
  constexpr float kLeastMove = 0.1f;
  if (ancestor && ancestor->localScale() == Vec3{}) {
    lastPos = originalPos;
    object().SetLocalPosition(originalPos);
  }
  if (Distance(object().localPosition(), lastPos) <= kLeastMove) return;
  lastPos = object().localPosition();
  if (focusSound) focusSound->Play();
}

}  // namespace QV
