// A colour that comes over everything, screens too, and goes again. Its child "overlay" shows from the beginning of
// a cover to the end of an uncover; what stands below it is seen on the colour. In real time.
#pragma once

#include <functional>

#include "framework/names.h"

namespace QVFw {

class ColorFade : public Component {
 public:
  float coverSeconds = 0.2f, uncoverSeconds = 0.5f;
  RECORD(ColorFade, coverSeconds, uncoverSeconds)

  // Calls back once nothing else is seen. A cover that begins before that takes its place.
  void Cover(const Color& color, std::function<void()> covered);
  // Nothing while it covers: whoever began that is not ready yet.
  void Uncover();
  bool IsCovering() const { return covering_; }
  // From the beginning of a cover to that of the uncover. Nothing behind it can be touched meanwhile.
  bool IsClosed() const { return closed_; }
  Object* Overlay() const { return object().Child("overlay"); }
  bool IsShown() const { return Overlay() && Overlay()->activeSelf(); }

 private:
  Routine FadeTo(float amount, float seconds, std::function<void()> done);
  void SetAmount(float amount);
  RoutineSlot fade_;
  void SetClosed(bool closed);
  bool covering_ = false, closed_ = false;
  Color color_;
};

}  // namespace QVFw
