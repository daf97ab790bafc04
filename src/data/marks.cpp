#include "data/marks.h"

namespace QV {}  // namespace QV
