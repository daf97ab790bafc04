#include "net/net_observer.h"

#include "net/net_system.h"

namespace QV {

REGISTER(NetTest)

void NetObserver::addObservers(NetSystem* net) { PATCHABLE_STATIC(NetObserver::addObservers, net); }

void NetTest::OnLogin() { PATCHABLE(NetTest::OnLogin); }

}  // namespace QV
