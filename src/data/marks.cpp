// The build registers the classes of a header with the source beside it.
#include "data/marks.h"
