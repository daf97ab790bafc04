// Define operations without parameters that only return the value of an expression, in one line each:
//
//   ANSWER(bool, KBMouseInput::GetR, input::Held("R"))            static
//   MEMBER_ANSWER(float, GameCamCtrl::CurOffset, mDistanceCur)    const
#pragma once

#include "engine/core/patch.h"

#define ANSWER(Type, Operation, ...) \
  Type Operation() {                 \
    PATCHABLE_STATIC(Operation);     \
    return __VA_ARGS__;              \
  }
#define MEMBER_ANSWER(Type, Operation, ...) \
  Type Operation() const {                  \
    PATCHABLE(Operation);                   \
    return __VA_ARGS__;                     \
  }
