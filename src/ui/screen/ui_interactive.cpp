#include "ui/screen/ui_interactive.h"

#include "engine/assets/template.h"

namespace QV {

static const engine::CanBeEmpty optional(UIInteractive::description(), {"left", "right", "up", "down"});

void UIInteractive::PitchOn() {
  pitchOn.Call(pitchOn.argument.get());
  HasUse = false;
}

void UIInteractive::Use() {
  use.Call(use.argument.get());
  HasUse = true;
}

void UIInteractive::EndPitchOn() { endPitchOn.Call(endPitchOn.argument.get()); }

}  // namespace QV
