// Pictures drawn through materials: screen effects, and what is made of several pictures.
#pragma once

#include <span>

#include "engine/graphics/material.h"

namespace engine {

// A target for as long as somebody holds it. What it shows at first is unknown.
std::shared_ptr<Texture> TemporaryTarget(int width, int height);
// Frees those that nobody has used for a frame.
void TidyTargets();

// The whole picture, drawn through all steps of the material's shader.
std::shared_ptr<Texture> Filtered(const std::shared_ptr<Texture>& picture, const Material& material);

// Changes that part of the target by one material after the other.
void ApplyPasses(const std::shared_ptr<Texture>& target, const Rect& area,
                 std::span<const std::shared_ptr<Material>> passes);

}  // namespace engine
