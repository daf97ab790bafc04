// Functions for scripts: copies of records, and counters.
#include "framework/helper/counter.h"
#include "framework/helper/qv_helper.h"

namespace QV {

static const Operation kOperations[] = {
    callable<&QVHelper::DepthClone<Record>>("QV.QVHelper.DepthClone"),
#define OF_COUNTER(name) callable<&QVFw::Counter::name>("QVFw.Counter." #name),
    FOR_EACH_FIELD(OF_COUNTER, IsFull, Reset, IncCounter, DecCounter)
};

}  // namespace QV
