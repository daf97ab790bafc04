// Model classes and functions for scripts.
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "framework/helper/text.h"
#include "models/model/entity_animation.h"
#include "models/model/ld_model.h"
#include "models/model/model_data.h"

namespace Lodra {

REACHABLE(engine::AnimationState, enabled, weight, speed, time, layer, wrapMode, blendMode)

// Registers the type, which only parameters have.
[[maybe_unused]] static const Type& kMixType = typeOf<UEActionMixType>();

MAKEABLE(LDModel)
MAKEABLE(LDModelData)
MAKEABLE(LDModelSkeleton)
MAKEABLE(LDModelSkin)
MAKEABLE(LDModelAttach)
MAKEABLE(LDModelDynCov)
MAKEABLE(UEModelAnimation)
MAKEABLE(UESkeletonData)
MAKEABLE(UESkinData)
MAKEABLE(LDEntityAnimationComponent)
MAKEABLE(UEAnimationParam, std::string)
MAKEABLE(LDModelAnimationClipData)

// Scripts pass the letter as a text.
static std::int32_t SpellOf(const std::string& letter) {
  const std::u16string units = QV::Utf16(letter);
  return units.empty() ? 0 : UELogicActionBarMan::GetSpellByOneChar(units.front());
}
static const Operation kSpellOf = callable<&SpellOf>("Lodra.UELogicActionBarMan.GetSpellByOneChar");

}  // namespace Lodra
