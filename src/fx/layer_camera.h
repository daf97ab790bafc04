// Cameras that draw one layer of another camera's view into a smaller picture, on request.
#pragma once

#include <array>
#include <string>

#include "engine/graphics/camera.h"
#include "engine/graphics/shader.h"
#include "framework/names.h"

namespace QV {

// The camera on this object, else the one that shows the room; null when there is none.
Camera* CameraFor(const Object& object);

// Makes a disabled camera at the place of `at`, with the view of `like`. It draws one layer; all else is transparent.
Camera* NewLayerCamera(const std::string& name, Object& at, const Camera& like, const std::string& layer);
// Gives the camera a target of the screen's size, halved so many times.
void FitTarget(Camera& camera, int downSample);
void DrawLayer(Camera& camera, int downSample);  // draws now, into such a target
bool IsAnythingOn(const std::string& layer);

// Two steps of a shader: they soften a picture, up and across, by `reach` pixels. `aside` is what each side adds.
std::array<Shader::Step, 2> Softening(const std::string& aside = "0.3");

}  // namespace QV
