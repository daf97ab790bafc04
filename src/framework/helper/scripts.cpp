// How scripts copy records, and what they can do with a counter.
#include "framework/helper/counter.h"
#include "framework/helper/qv_helper.h"

namespace QV {

static const Operation kOperations[] = {
    callable<&QVHelper::DepthClone<Record>>("QV.QVHelper.DepthClone"),
#define OF_COUNTER(name) callable<&QVFw::Counter::name>("QVFw.Counter." #name),
    FOR_EACH_FIELD(OF_COUNTER, IsFull, Reset, IncCounter, DecCounter)
};

}  // namespace QV
