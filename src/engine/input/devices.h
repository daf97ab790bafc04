// The player's devices as the operating system knows them.
#pragma once

#include <string>
#include <vector>

union SDL_Event;

namespace engine::input {

// Translates a system event about keys, mouse, touches or pads into input events. Opens pads when they are connected.
void Translate(const SDL_Event& event);

// Sends what the player's keyboard prints on its keys. Translate does so again when the layout changes.
void ReadKeyboard();

// Whether the first finger on the screen acts as the mouse, and others do nothing: for games without touch controls, on
// computers with a touch screen. Off by default.
void UseFingerAsMouse(bool on);

// Releases everything that is held, when the system no longer reports releases. Fingers released this way don't click.
void CancelAll();

// Runs a pad's motors for a quarter of a second, with strengths 0..1. Call every frame to keep them running.
void Rumble(int pad, float slow, float fast);

// Names of the controls. Pad buttons and axes are in the system's order.
std::vector<std::string> KeyNames();
inline constexpr const char* kPadButtons[] = {
    "South",      "East",         "West",          "North", "Back",    "Guide",   "Start",   "LeftStick",
    "RightStick", "LeftShoulder", "RightShoulder", "PadUp", "PadDown", "PadLeft", "PadRight"};
inline constexpr const char* kPadAxes[] = {"LeftX",  "LeftY",       "RightX",
                                           "RightY", "LeftTrigger", "RightTrigger"};

}  // namespace engine::input
