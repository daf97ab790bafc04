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

// The last frame drawn, rows from the bottom up; empty without a drawing device.
std::shared_ptr<Texture> ReadScreen();
bool WritePng(const Texture& texture, const std::string& file);
// The picture in a file's bytes (PNG); null when there is none.
std::shared_ptr<Texture> DecodePng(std::string_view bytes);

}  // namespace engine
