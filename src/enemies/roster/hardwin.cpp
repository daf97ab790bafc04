// Hardwin: a boss like any enemy, but for his bar.
#include "enemies/boss.h"

namespace QV {

class Hardwin : public Boss {
 public:
  RECORD(Hardwin)
};

}  // namespace QV
