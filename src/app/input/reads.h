// How the questions to the player's devices are written down: one row for each.
#pragma once

#include "app/input/input_service.h"
#include "engine/core/answer.h"

namespace QV {

// The answer of a device. One that tells of a press or a push makes the device the one in use.
template <class T>
T ByPad(T answer) {
  if (answer) InputService::ActiveHandler(true);
  return answer;
}
template <class T>
T ByKeyboard(T answer) {
  if (answer) InputService::ActiveHandler(false);
  return answer;
}

}  // namespace QV
