// Fades everything, screens too, to a colour and back, in real time. Its child "overlay" is active from the start of
// Cover to the end of Uncover; what is below "overlay" shows on top of the colour.
#pragma once

#include <functional>

#include "framework/names.h"

namespace QVFw {

class ColorFade : public Component {
 public:
  float coverSeconds = 0.2f, uncoverSeconds = 0.5f;
  RECORD(ColorFade, coverSeconds, uncoverSeconds)

  // Calls `covered` when only the colour is seen. Another Cover before that replaces this one, and its callback.
  void Cover(const Color& color, std::function<void()> covered);
  // Does nothing until a cover is complete.
  void Uncover();
  bool IsCovering() const { return covering_; }
  // True from the start of Cover to the start of Uncover. Nothing behind it can be clicked meanwhile.
  bool IsClosed() const { return closed_; }
  Object* Overlay() const { return object().Child("overlay"); }
  bool IsShown() const { return Overlay() && Overlay()->activeSelf(); }

 private:
  Routine FadeTo(float amount, float seconds, std::function<void()> done);
  void SetAmount(float amount);
  void SetClosed(bool closed);
  RoutineSlot fade_;
  bool covering_ = false, closed_ = false;
  Color color_;
};

}  // namespace QVFw
