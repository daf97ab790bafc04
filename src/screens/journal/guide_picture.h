// Shows a lesson, in the journal and when it is given.
#pragma once

#include "data/enums/names.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// Sets the lesson's picture for the device in use, and its text. Returns false when there is no picture.
bool ShowGuide(Object& picture, EGameGuide guide);

}  // namespace QV
