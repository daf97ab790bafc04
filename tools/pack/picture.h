// Drawings become pictures and atlases.
#pragma once

#include <string>

namespace pack {

// The whole drawing as one sprite, or, for an atlas, every <svg id="…" x y width height> that stands in it.
// Attributes such as data-pivot="[0.5, 0]" set the sprite's fields. The style sheet holds the colours that
// all drawings share. For phones all but small ones are kept in blocks; see etc2.h. Throws an engine::DataError.
std::string DrawPicture(const std::string& svg, const std::string& styleSheet, bool forPhones = false);
std::string DrawAtlas(const std::string& svg, const std::string& styleSheet, bool forPhones = false);

}  // namespace pack
