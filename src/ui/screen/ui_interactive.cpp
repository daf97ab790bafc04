#include "ui/screen/ui_interactive.h"

#include "engine/assets/template.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(UIInteractive, UIInteractiveItem, UIInteractiveEquip, UIInteractiveOrnament, UIInteractivePlayer,
         UIInteractiveSkill, UIInteractiveStrenthen, UIInteractiveDiruSkill)
static const engine::CanBeEmpty optional(UIInteractive::description(), {"left", "right", "up", "down"});

static void Call(const PointerBinding& binding) {
  if (const Ref<Component> component = binding.component)
    component->Receive(binding.operation, Value(binding.argument.get()));
}

void UIInteractive::PitchOn() {
  PATCHABLE(UIInteractive::PitchOn);
  Call(pitchOn);
  HasUse = false;
}

void UIInteractive::Use() {
  PATCHABLE(UIInteractive::Use);
  Call(use);
  HasUse = true;
}

void UIInteractive::EndPitchOn() {
  PATCHABLE(UIInteractive::EndPitchOn);
  Call(endPitchOn);
}

}  // namespace QV
