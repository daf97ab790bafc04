// Reads the player's saves when the program starts.
#pragma once

#include <functional>

namespace QV {

// Calls `ready` when the title may open. When saves are damaged or out of reach, it asks the player first.
void LoadSaves(const std::function<void()>& ready);

}  // namespace QV
