#include "fx/color_fade.h"

#include "engine/core/world.h"
#include "engine/ui/pointer.h"
#include "engine/ui/widget.h"

namespace QVFw {

void ColorFade::Cover(const Color& color, std::function<void()> covered) {
  color_ = color;
  covering_ = true;
  SetClosed(true);
  SetAmount(0);
  if (Object* overlay = Overlay()) overlay->SetActive(true);
  fade_.Run(this, FadeTo(1, coverSeconds, [this, covered = std::move(covered)] {
              covering_ = false;
              if (covered) covered();
            }));
}

void ColorFade::Uncover() {
  if (covering_ || !IsShown()) return;
  SetClosed(false);
  fade_.Run(this, FadeTo(0, uncoverSeconds, [this] { Overlay()->SetActive(false); }));
}

Routine ColorFade::FadeTo(float amount, float seconds, std::function<void()> done) {
  co_await Animate(Clock::Real, seconds, [this, amount](float k) { SetAmount(amount > 0 ? k : 1 - k); });
  done();
}

void ColorFade::SetClosed(bool closed) {
  closed_ = closed;
  const Object* overlay = Overlay();
  if (auto* target = overlay ? overlay->Get<PointerTarget>() : nullptr) target->SetEnabled(closed);
}

void ColorFade::SetAmount(float amount) {
  const Object* overlay = Overlay();
  if (auto* widget = overlay ? overlay->Get<Widget>() : nullptr) {
    widget->color = color_;
    widget->color.a *= amount;
  }
}

}  // namespace QVFw
