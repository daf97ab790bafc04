// What event scripts can do to the whole screen, one row an effect.
#pragma once

#include <memory>

#include "data/enums/story.h"
#include "engine/graphics/material.h"
#include "framework/names.h"

namespace QV {

// Null when there is none of that number.
std::shared_ptr<Material> MakeScreenEffect(ECameraEffect effect);
void AddRoomLook();  // the shader "look": colours, dark corners and bars in one

}  // namespace QV
