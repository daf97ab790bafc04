// Pictures drawn through materials: screen effects, and what is made of several pictures.
#pragma once

#include <span>

#include "engine/graphics/draw_list.h"

namespace engine {

// A target for as long as somebody holds it. What it shows at first is unknown.
std::shared_ptr<Texture> TemporaryTarget(int width, int height);
// Frees those that nobody has used for a second.
void TidyTargets();

// What the list shows, over that colour, in a picture of its own. With the material in place of all others, if any.
std::shared_ptr<Texture> DrawnAside(DrawList& list, const Mat4& projection, int width, int height,
                                    const Color& ground, const Material* instead = nullptr);

// The same, over nothing, for what is small: 96 pixels to each side. Those of a frame share a picture, so that they are
// made in one go, and shown in one.
struct SmallPicture {
  std::shared_ptr<Texture> texture;
  Rect uv;
};
SmallPicture DrawnSmall(DrawList& list, const Mat4& projection);

// The whole picture, drawn through all steps of the material's shader.
std::shared_ptr<Texture> Filtered(const std::shared_ptr<Texture>& picture, const Material& material);

// Changes the target by one material after the other.
void ApplyPasses(const std::shared_ptr<Texture>& target, std::span<const std::shared_ptr<Material>> passes);

}  // namespace engine
