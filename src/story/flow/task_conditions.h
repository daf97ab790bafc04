// What may stand between a task and its completion.
#pragma once

#include "data/story/flow_data.h"

namespace QV {

// Kinds without a test always hold.
bool ConditionHolds(const TaskCondition& condition);
EMurmurOpenType RefusalOf(const TaskCondition& condition);  // what is said when it does not hold; 0: nothing

}  // namespace QV
