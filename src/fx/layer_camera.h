// Cameras that draw one layer of what another one sees into a smaller picture, when they are told to.
#pragma once

#include <array>
#include <string>

#include "engine/graphics/camera.h"
#include "engine/graphics/shader.h"
#include "framework/names.h"

namespace QV {

// The one on that object, else the one that shows the room; null when there is none.
Camera* CameraFor(const Object& object);

// At the same place; all else is transparent.
Camera* NewLayerCamera(const std::string& name, Object& at, const Camera& like, const std::string& layer);
// Gives it a target of the screen's size, halved so many times.
void FitTarget(Camera& camera, int downSample);
void DrawLayer(Camera& camera, int downSample);  // now, into such a one
bool IsAnythingOn(const std::string& layer);

// Steps of a shader that soften a picture, up and across, by `reach` pixels.
std::array<Shader::Step, 2> Softening();

}  // namespace QV
