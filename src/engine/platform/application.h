// The main loop, the window and the events of the operating system.
#pragma once

#include <functional>
#include <string>

namespace engine {

class Texture;

namespace application {

struct Options {
  std::string title;
  std::string windowClass = "game";  // desktops group windows by it, and may show it: ASCII only
  std::string icon = {};             // path of a picture
  int width = 1280, height = 720;
  bool window = true;  // false: frames are drawn, but not shown
  bool sound = true;   // false: sounds play silently
};

// Calls `boot` to create the first objects, opens the window and runs frames until the game quits. `boot` can choose
// full screen. Returns the exit code of the program: a failure when nothing can be drawn.
int Run(const Options& options, const std::function<void()>& boot);

// The steps of Run, for callers that control the time themselves.
void Start(const Options& options);
void Frame(double seconds);
void Stop();

// The language that the player prefers in all programs, by its code, such as "zh". Empty when the system doesn't know.
std::string SystemLanguage();

// Shows a message box and prints the text to stderr. Returns when the player has closed the box. Without `title`, the
// box has the window's title.
void ShowMessage(const std::string& text, const std::string& title = "");

void SetFrameRate(int framesPerSecond);  // 60 by default
// When off, the game pauses while its window has no focus. On by default.
void SetRunInBackground(bool on);
void SetScreenSleep(bool allowed);  // whether the display may turn off when there is no input

// --- Screen
struct Resolution {
  int width = 0, height = 0;
};
bool FullScreen();
void SetFullScreen(bool on);  // the display keeps its resolution; a window gets its former size back
void SetResolution(Resolution resolution);  // of a phone's display, in full screen

// --- Mouse cursor
void SetCursor(const Texture* picture);  // points with its upper left corner; null: the system's cursor
void SetCursorVisible(bool visible);
bool CursorVisible();

}  // namespace application
}  // namespace engine
