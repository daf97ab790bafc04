// The ways from a menu into the game, and back to the title.
#pragma once

#include <functional>
#include <string>

namespace QVFw {

// The music ends and the screen is covered. Then prepare installs the save that is played, and the game opens.
void StartGame(std::function<void()> prepare);
// At once, with the save that is installed.
void OpenGameScreens();
// At once, to try an event script of "测试", or none: with a new save, everybody at hand and no story.
void OpenTestMovie(const std::string& movie);
// What the game showed closes. The room is gone, or goes by itself.
void OpenTitle();

}  // namespace QVFw
