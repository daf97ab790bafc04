// Counts up to a period.
#pragma once

#include <cstdint>

#include "framework/names.h"

namespace QVFw {

struct Counter {
  std::uint32_t counter = 0;
  bool pause = false;  // stops counting; Reset still works
  std::uint32_t period = 0;

  bool IsFull() const { return counter >= period; }
  void Reset(bool full) { counter = full ? period : 0; }
  bool IncCounter(std::uint32_t cnt) {  // returns whether it is full now
    if (!pause) counter += cnt;
    return IsFull();
  }
  void DecCounter(std::uint32_t cnt) {
    if (!pause) counter -= cnt < counter ? cnt : counter;
  }
};

}  // namespace QVFw
