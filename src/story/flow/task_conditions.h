// What may stand between a task and its completion.
#pragma once

#include "data/story/flow_data.h"

namespace QV {

// Kinds without a test always hold.
bool ConditionHolds(const TaskCondition& condition);

}  // namespace QV
