// Pictures do not come as often as steps. What moves in fixed steps is seen between its last two places, so that it glides
// at any frame rate. Jumps are seen at once.
#pragma once

#include <functional>

namespace engine {

class Object;

// Runs it while everything stands where it is seen at this moment; then all is at its true place again. Late callbacks run
// like this, and cameras draw like this.
void AsSeen(const std::function<void()>& run);

// What the world tells of a step. Only what is set in motion between `Begin` and `End` glides.
namespace glide {

inline bool isStepping = false;
void Begin();
void Moves(Object& object);  // before it does
void End();
void SetTime(float sinceLastStep);  // a share of a step

}  // namespace glide
}  // namespace engine
