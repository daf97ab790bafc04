// The picture the player sees.
#pragma once

#include <memory>
#include <string>

#include "engine/math/vector.h"

namespace engine {

class Texture;

// Size of the drawing area in pixels. Without a window: as set by SetScreenSize, 1280 × 720 by default.
Vec2 ScreenSize();
void SetScreenSize(int width, int height);

// Draws every frame from now on, with the OpenGL ES 3 context that is current in this thread. Returns false
// and logs an error when there is none. Without drawing, everything else works.
bool StartDrawing();
void StopDrawing();  // call while the context still exists
// Copies the last frame to the window's back buffer; the caller swaps the buffers.
void FillWindow();
// While few frames are looked at: draws a frame when ReadScreen is called, else only every 30th. These keep pictures
// that are not drawn in every frame, such as the small map, up to date.
void DrawWhenRead(bool on);

// What the cameras without a target draw into.
const std::shared_ptr<Texture>& ScreenPicture();
// The last frame drawn, rows from the bottom up; null without a drawing device.
std::shared_ptr<Texture> ReadScreen();
// Reads back what cameras drew into a target, in the same way.
std::shared_ptr<Texture> ReadPicture(const Texture& target);
std::string EncodePng(const Texture& texture);  // empty when there are no pixels
bool WritePng(const Texture& texture, const std::string& file);

}  // namespace engine
