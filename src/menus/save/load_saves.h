// The player's saves when the program starts.
#pragma once

#include <functional>

namespace QV {

// Reads them, then tells that the title may open. Before that it asks the player what to do when they are damaged or
// out of reach.
void LoadSaves(const std::function<void()>& ready);

}  // namespace QV
