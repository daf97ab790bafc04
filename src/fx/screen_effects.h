// The effects over the whole picture of the game's scene. All that are active are drawn in one pass.
#pragma once

#include <set>
#include <string>

#include "data/enums/names.h"
#include "framework/names.h"

namespace QV {

// Effects of the game itself. Those of event scripts have the names of their ECameraEffect, without Blur_blurry and
// Blur_movie: these have a later pass.
namespace screen_part {
inline const std::string kShade = "shade", kOutline = "outline", kComic = "comic", kColors = "colors",
                         kFilm = "film", kCorners = "corners", kBars = "bars", kEdges = "edges";
}

bool IsScreenPart(ECameraEffect effect);

// The name of a shader that draws all these parts. Each combination is made when it is first asked for.
std::string ScreenShader(const std::set<std::string>& parts);
// Makes the shaders of ordinary rooms, with the effects that may come over them at any moment. The graphics card loads
// them during the title, one in each frame; later the game would stall.
void ExpectScreenShaders();

}  // namespace QV
