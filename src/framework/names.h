// The game's namespaces: QVFw is the application frame, whose operations scripts do not replace; QV and Lodra
// are the game, whose operations they do. Each sees what lies below it.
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
