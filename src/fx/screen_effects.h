// What can lie over the whole picture of the game's scene, one row a thing. However many lie there, they are drawn
// in one pass.
#pragma once

#include <set>
#include <string>

#include "data/enums/names.h"
#include "framework/names.h"

namespace QV {

// Beside these, the effects of event scripts, named like their numbers. The blurs are no rows: they come later.
namespace screen_part {
inline const std::string kShade = "shade", kOutline = "outline", kComic = "comic", kColors = "colors",
                         kFilm = "film", kCorners = "corners", kBars = "bars", kEdges = "edges";
}

bool IsScreenPart(ECameraEffect effect);

// The name of the shader that does all of them. Each kind of mixture is made when it is first asked for. What a blur
// follows is done at half the size.
std::string ScreenShader(const std::set<std::string>& parts, bool blurred);
// Those of ordinary rooms, with what may come over them at any moment. The card gets to know them beside the title, one in
// each frame: later all would wait.
void ExpectScreenShaders();
std::string BlurShader(bool ofHalf);  // of the whole picture, or of one that is half its size already

}  // namespace QV
