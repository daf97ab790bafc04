// Starts the game from a menu, and returns to the title.
#pragma once

#include <functional>
#include <string>

namespace QVFw {

// Ends the music and covers the screen. Then `prepare` installs the save to play, and the game opens.
void StartGame(std::function<void()> prepare);
// Opens the game at once, with the installed save.
void OpenGameScreens();
// Opens a test game at once: with a new save, the partner and no story; the hero cannot die. Plays that event script
// of "测试", if one is named.
void OpenTestMovie(const std::string& movie);
// Leaves the room, closes all screens and opens the title.
void OpenTitle();

}  // namespace QVFw
