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
#define NOTHING_AT(State, step) \
  void step() override { PATCHABLE(State::step); }
#define STAYS_AT_EVENTS(State)                            \
  std::string postEvent(const FSMEvent_C& evt) override { \
    PATCHABLE(State::postEvent, evt);                     \
    return {};                                            \
  }

class DIZeveState : public GameState {
 public:
  NOTHING_AT(DIZeveState, start)
  NOTHING_AT(DIZeveState, over)
};

class QVStartState : public GameState {
 public:
  std::string update(float d) override;
  NOTHING_AT(QVStartState, start)
  NOTHING_AT(QVStartState, over)
  STAYS_AT_EVENTS(QVStartState)
};

class QVInitState : public GameState {
 public:
  std::string update(float d) override;
  NOTHING_AT(QVInitState, start)
  NOTHING_AT(QVInitState, over)
  STAYS_AT_EVENTS(QVInitState)
};

class QVInit_LoadState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;  // loads every table before it returns
  NOTHING_AT(QVInit_LoadState, over)
  STAYS_AT_EVENTS(QVInit_LoadState)
};

// Opens the title behind a white screen; the title's scene uncovers it.
class QVLoginState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;
  NOTHING_AT(QVLoginState, over)
  STAYS_AT_EVENTS(QVLoginState)
};

#undef NOTHING_AT
#undef STAYS_AT_EVENTS

}  // namespace QV
