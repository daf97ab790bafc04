/*
 * Both operations do nothing of their own; addObservers merely passes through its patch point.
 */
#include "net/net_observer.h"

#include "net/net_system.h"

namespace QV {

void NetObserver::addObservers(NetSystem* net) { PATCHABLE_STATIC(NetObserver::addObservers, net); }

void NetTest::OnLogin() {}

}  // namespace QV
