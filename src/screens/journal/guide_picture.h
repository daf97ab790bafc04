// How a lesson looks, in the journal and when it is given.
#pragma once

#include "data/enums/names.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// A lesson as a picture, for the device in use, and in a few words. False when there is no picture.
bool ShowGuide(Object& picture, EGameGuide guide);

}  // namespace QV
