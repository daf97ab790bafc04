// Smooth motion at any frame rate: objects that moved in the last fixed step are drawn between their last two
// positions. Jumps are drawn at once.
#pragma once

#include <functional>

namespace engine {

class Object;

// Calls `run` with all objects at their drawn (interpolated) positions, then restores the real ones. Late
// callbacks and the drawing of cameras run inside it.
void WithDrawnPositions(const std::function<void()>& run);

// Called by the world in each fixed step. Only movement between `Begin` and `End` is interpolated.
namespace glide {

inline bool isStepping = false;
void Begin();
void WillMove(Object& object);  // call it before the object moves
void End();
void SetTime(float sinceLastStep);  // as a fraction of a step

}  // namespace glide
}  // namespace engine
