// The way from the program's start to the title, as states of the application's machine:
//
//   Game ── Start                     until the application is ready
//       └── Init ── Init_UpdateRes    newer assets are fetched; only with hot patching
//               ├── Init_Load         the game's tables
//               └── Login             the title; the machine stays here
#pragma once

#include "app/host/state_machine.h"
#include "engine/core/patch.h"

namespace QV {

struct DIZeveStateNames {
  static constexpr const char* Game = "Game";
  static constexpr const char* Start = "Start";
  static constexpr const char* Init = "Init";
  static constexpr const char* Init_UpdateRes = "Init_UpdateRes";
  static constexpr const char* Init_Load = "Init_Load";
  static constexpr const char* Login = "Login";
};

// Empty steps of a state, which scripts can replace.
#define EMPTY_STEP(State, step) \
  void step() override { PATCHABLE(State::step); }
#define IGNORE_EVENTS(State)                              \
  std::string postEvent(const FSMEvent_C& evt) override { \
    PATCHABLE(State::postEvent, evt);                     \
    return {};                                            \
  }

class DIZeveState : public GameState {
 public:
  EMPTY_STEP(DIZeveState, start)
  EMPTY_STEP(DIZeveState, over)
};

class QVStartState : public GameState {
 public:
  std::string update(float d) override;
  EMPTY_STEP(QVStartState, start)
  EMPTY_STEP(QVStartState, over)
  IGNORE_EVENTS(QVStartState)
};

class QVInitState : public GameState {
 public:
  std::string update(float d) override;
  EMPTY_STEP(QVInitState, start)
  EMPTY_STEP(QVInitState, over)
  IGNORE_EVENTS(QVInitState)
};

class QVInit_LoadState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;  // loads every table before it returns
  EMPTY_STEP(QVInit_LoadState, over)
  IGNORE_EVENTS(QVInit_LoadState)
};

// Opens the title behind a white screen; the title's scene uncovers it.
class QVLoginState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;
  EMPTY_STEP(QVLoginState, over)
  IGNORE_EVENTS(QVLoginState)
};

#undef EMPTY_STEP
#undef IGNORE_EVENTS

}  // namespace QV
