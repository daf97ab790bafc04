// Hardwin: fights like a common enemy, but has the bar of a boss.
#include "enemies/boss.h"

namespace QV {

class Hardwin : public Boss {
 public:
  RECORD(Hardwin)
};

}  // namespace QV
