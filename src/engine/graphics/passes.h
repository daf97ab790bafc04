// Temporary pictures, and full-screen effects on them.
#pragma once

#include <span>

#include "engine/graphics/draw_list.h"

namespace engine {

// Returns a pooled target. The pool reuses it once nobody else holds it; its initial content is undefined.
std::shared_ptr<Texture> TemporaryTarget(int width, int height);
// Frees pooled targets that nobody has used for a second, small ones after ten. Call once a frame.
void TidyTargets();

// Draws the list over the colour `ground` into a temporary picture. `instead`, if set, replaces all materials.
std::shared_ptr<Texture> DrawTemporary(DrawList& list, const Mat4& projection, int width, int height,
                                       const Color& ground, const Material* instead = nullptr);

// Draws the list into a transparent area of 96 × 96 pixels. Up to eight areas of a frame share a texture, so
// that few calls draw and show them.
struct SmallPicture {
  std::shared_ptr<Texture> texture;
  Rect uv;
};
SmallPicture DrawSmallPicture(DrawList& list, const Mat4& projection);

// Runs all steps of the material's shader on the picture and returns the result.
std::shared_ptr<Texture> Filter(const std::shared_ptr<Texture>& picture, const Material& material);

// Applies the materials to the target, one after the other.
void ApplyPasses(const std::shared_ptr<Texture>& target, std::span<const std::shared_ptr<Material>> passes);

}  // namespace engine
