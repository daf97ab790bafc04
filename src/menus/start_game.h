// The way from a menu into the game.
#pragma once

#include <functional>

namespace QVFw {

// The music ends and the screen is covered. Then prepare installs the save that is played, and the game opens.
void StartGame(std::function<void()> prepare);
// At once, with the save that is installed.
void OpenGameScreens();

}  // namespace QVFw
