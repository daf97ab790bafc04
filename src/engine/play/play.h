// Plays the game from a script: inputs frame by frame, questions about the scene, pictures. A frame lasts
// 1/60 s whatever the machine, and nobody sees a window. "game --help" lists what a script can say:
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

// The program when it is started with options. Returns its exit code.
int Main(std::span<char* const> arguments, const std::function<void()>& boot);

// What a script expected and did not find, or does not say well: "title.play:12: …".
struct Failure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Stage {
  std::function<void()> boot;   // makes the first objects
  std::function<void()> frame;  // runs one
  std::string pictures;         // folder for them; empty: none are written
};
// Throws the first Failure. With a folder for pictures, "failure.png" shows the scene at that moment.
void Run(const std::string& name, std::string_view script, const Stage& stage);

}  // namespace engine::play
