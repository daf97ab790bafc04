// The program around the game: its loop, its window, and what the player's system tells it.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

class Texture;

namespace application {

struct Options {
  std::string title;
  int width = 1280, height = 720;
  bool window = true;  // else everything is drawn, but nobody sees it
  bool sound = true;   // else everything sounds, but nobody hears it
};

// Opens the window, calls boot to make the first objects, and runs frames until the game quits. Returns what the
// program should: a game that nobody could see does not start.
int Run(const Options& options, const std::function<void()>& boot);

// The same in steps, for those who keep the time themselves.
void Start(const Options& options);
void Frame(double seconds);
void Stop();

// Tells the player something while the game itself cannot; also on the terminal. Waits until it was read.
void ShowMessage(const std::string& text);

void SetFrameRate(int framesPerSecond);  // 60 at first
// Else the game pauses while the player is in another window. On at first.
void SetRunInBackground(bool on);
void SetScreenSleep(bool allowed);  // while nobody touches anything

// --- Screen
struct Resolution {
  int width = 0, height = 0;
  auto operator<=>(const Resolution&) const = default;
};
std::vector<Resolution> Resolutions();  // what the display can show in full screen, the largest last
Resolution CurrentResolution();         // of the display
Resolution WindowSize();                // as SetResolution takes it: a scaled display draws more pixels
bool FullScreen();
void SetResolution(Resolution resolution, bool fullScreen);

// --- Mouse cursor
void SetCursor(const Texture* picture);  // its upper left corner points; null for the system's arrow
void SetCursorVisible(bool visible);
bool CursorVisible();

}  // namespace application
}  // namespace engine
