// The game's namespaces. Scripts can replace functions of QV and Lodra, the game, but none of QVFw, the
// application framework. Each namespace sees the names of the layers below it.
#pragma once

namespace engine {}
namespace QVFw {
using namespace engine;
}
namespace QV {
using namespace QVFw;
}
namespace Lodra {
using namespace QVFw;
}
