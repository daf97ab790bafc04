// Helpers for the one-line functions that ask the devices.
#pragma once

#include "app/input/input_service.h"
#include "engine/core/answer.h"

namespace QV {

// Return the answer of a device. An answer that is not zero makes it the device in use.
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
