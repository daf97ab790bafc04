// The picture the player sees.
#pragma once

#include <memory>
#include <string>

#include "engine/math/vector.h"

namespace engine {

class Texture;

// Pixels of the drawing area. Without a window: what SetScreenSize said, 1280 × 720 at first.
Vec2 ScreenSize();
void SetScreenSize(int width, int height);

// From here on every frame is drawn, with the OpenGL ES 3 context that is current in this thread. False,
// logged, when the context cannot draw. Before StartDrawing and after StopDrawing everything works, and
// nothing is drawn.
bool StartDrawing();
void StopDrawing();  // while the context still exists
// Brings the last frame into the window's back buffer, for whoever shows it then.
void FillWindow();
// For programs that look at few frames: a frame is drawn when somebody reads it, and costs nothing otherwise.
void DrawWhenRead();

// What the cameras without a target draw into.
const std::shared_ptr<Texture>& ScreenPicture();
// The last frame drawn, rows from the bottom up; null without a drawing device.
std::shared_ptr<Texture> ReadScreen();
// The same for what cameras drew into a target.
std::shared_ptr<Texture> ReadPicture(const Texture& target);
std::string EncodePng(const Texture& texture);  // empty when there are no pixels
bool WritePng(const Texture& texture, const std::string& file);

}  // namespace engine
