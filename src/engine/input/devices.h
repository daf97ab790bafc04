// The player's devices as the operating system knows them.
#pragma once

#include <string>
#include <vector>

union SDL_Event;

namespace engine::input {

// Sends on what the event says about keys, mouse, touches and pads. Pads are opened as they are connected.
void Translate(const SDL_Event& event);

// Runs a pad's motors for a moment; called again every frame while they are to go on.
void Rumble(int pad, float slow, float fast);

// Names of the controls, pads in the system's order.
std::vector<std::string> KeyNames();
inline constexpr const char* kPadButtons[] = {
    "South",      "East",         "West",          "North", "Back",    "Guide",   "Start",   "LeftStick",
    "RightStick", "LeftShoulder", "RightShoulder", "PadUp", "PadDown", "PadLeft", "PadRight"};
inline constexpr const char* kPadAxes[] = {"LeftX",  "LeftY",       "RightX",
                                           "RightY", "LeftTrigger", "RightTrigger"};

}  // namespace engine::input
