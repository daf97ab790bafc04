// Makes pictures and atlases from drawings.
#pragma once

#include <string>

namespace pack {

// A picture has the whole drawing as one sprite; an atlas has a sprite for each <svg id="…" x y width height> in it.
// Attributes such as data-pivot="[0.5, 0]" set the sprite's fields. The style sheet holds the colours that
// all drawings share. For phones, all but small pictures are compressed (etc2.h). Throws an engine::DataError.
std::string DrawPicture(const std::string& svg, const std::string& styleSheet, bool forPhones = false);
std::string DrawAtlas(const std::string& svg, const std::string& styleSheet, bool forPhones = false);

// Returns the drawing with the buttons of an Xbox pad named as on a PS4 pad.
std::string ForPS4(const std::string& svg);

}  // namespace pack
