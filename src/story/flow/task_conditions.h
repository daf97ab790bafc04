// Conditions that a task needs to complete.
#pragma once

#include "data/story/flow_data.h"

namespace QV {

// Returns true for kinds without a test.
bool IsConditionMet(const TaskCondition& condition);
EMurmurOpenType RefusalOf(const TaskCondition& condition);  // murmur for a refusal; 0: none

}  // namespace QV
