// What scripts reach of texts.
#include "data/text/localization_label.h"
#include "engine/core/makeable.h"

namespace QV {

MAKEABLE(LanguageKeys)

}  // namespace QV
