// Plays the game from a script, which sends inputs, asks questions about the scene and takes pictures. Each
// frame counts as 1/60 s on every machine, and no window appears. "game --help" lists all commands:
//
//   # From the title into the first room.
//   until object "Title/Start" within 300
//   click "Title/Start"
//   hold D 60
//   expect Hero.hp > 0
//   shot room
#pragma once

#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine::play {

// Runs the program with command-line options. Returns its exit code.
int Main(std::span<char* const> arguments, const std::function<void()>& boot);

// Thrown when something that a script expects is not so, or when a line is wrong. The message begins with the
// line's place: "title.play:12: …".
struct Failure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Stage {
  std::function<void()> boot;   // creates the first objects
  std::function<void()> frame;  // runs one frame
  std::string pictures;         // their folder; when empty, no pictures are written
};
// Runs a script. Throws the first Failure; if there is a folder for pictures, "failure.png" then shows that
// moment.
void Run(const std::string& name, std::string_view script, const Stage& stage);

}  // namespace engine::play
