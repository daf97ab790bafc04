// The way from the program's start to the title, as states of the application's machine:
//
//   Game ── Start                     until the application is ready
//       └── Init ── Init_UpdateRes    newer assets are fetched; only with hot patching
//               ├── Init_Load         the game's tables
//               └── Login             the title; the machine stays here
#pragma once

#include "app/host/state_machine.h"

namespace QV {

struct DIZeveStateNames {
  static constexpr const char* Game = "Game";
  static constexpr const char* Start = "Start";
  static constexpr const char* Init = "Init";
  static constexpr const char* Init_UpdateRes = "Init_UpdateRes";
  static constexpr const char* Init_Load = "Init_Load";
  static constexpr const char* Login = "Login";
};

class DIZeveState : public GameState {
 public:
  void start() override;
  void over() override;
};

class QVStartState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;
  void over() override;
  std::string postEvent(const FSMEvent_C& evt) override;
};

class QVInitState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;
  void over() override;
  std::string postEvent(const FSMEvent_C& evt) override;
};

class QVInit_LoadState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;  // loads every table before it returns
  void over() override;
  std::string postEvent(const FSMEvent_C& evt) override;
};

// Opens the title behind a white screen; the title's scene uncovers it.
class QVLoginState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;
  void over() override;
  std::string postEvent(const FSMEvent_C& evt) override;
};

}  // namespace QV
