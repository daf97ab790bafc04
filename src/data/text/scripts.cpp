// Text classes for scripts.
#include "data/text/localization_label.h"
#include "engine/core/makeable.h"

namespace QV {

MAKEABLE(LanguageKeys)

}  // namespace QV
