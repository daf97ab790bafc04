/*
 * Hosts the subsystems of the current Game and passes platform messages to their handlers. The
 * clock methods walk subSystems_ in order and call those that asked for the clock. While the game
 * runs, removal only marks an entry and additions wait in addList_; update applies both before its
 * loop, so the list does not change under a running loop. Messages are queued under a mutex and
 * handled in update.
 */
#include "app/host/game.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "framework/logger.h"

namespace QVFw {

static Game* game_ = nullptr;

// The game created last becomes the current one.
Game::Game() { game_ = this; }

Game::~Game() {
  // An older game that is destroyed late must not clear its successor.
  if (game_ == this) game_ = nullptr;
}

Game* Game::Get() { return game_; }

// --- Subsystems

bool Game::Register(SubSystemInfo added) {
  // typeid of the dereferenced object gives its actual class, not the interface. A rejected
  // subsystem is destroyed with `added`, so its pointer must not be used afterwards.
  const IGameSubSystem& subSystem = *added.subSystem;
  if (Find(typeid(subSystem))) {
    QVLogger::LogError("already exist a Object " + added.type);
    return false;
  }
  subSystems_.push_back(std::move(added));
  return true;
}

Game::SubSystemInfo* Game::Find(const std::type_info& type) {
  for (SubSystemInfo& s : subSystems_) {
    const IGameSubSystem& subSystem = *s.subSystem;
    if (typeid(subSystem) == type) return &s;
  }
  return nullptr;
}

void Game::Remove(SubSystemInfo& subSystem) {
  // The mark is set before the call, so shutdown runs only once even if it throws or leads back
  // here.
  if (!std::exchange(subSystem.removed, true)) subSystem.subSystem->shutdown();
}

// --- Clocks

void Game::awake() {
  application::SetScreenSleep(false);
  application::SetFrameRate(30);
  application::SetRunInBackground(true);
}

void Game::init() {
  addObjects();
  // Counts by index because an init may add subsystems, which can move the vector's storage. The
  // loop reaches those as well.
  for (std::size_t i = 0; i < subSystems_.size(); ++i)
    if (subSystems_[i].clocks.init) subSystems_[i].subSystem->init();
}

void Game::update() {
  // Erasing comes first, so that a class removed and created anew within a frame is not rejected
  // as a duplicate.
  std::erase_if(subSystems_, [](const SubSystemInfo& s) { return s.removed; });
  for (SubSystemInfo& added : std::exchange(addList_, {})) Register(std::move(added));
  HandleNativeMessage();

  // Cuts off fractions of a millisecond without carrying them over: 0.0334 s becomes 0.033 s.
  const float deltaTime = static_cast<float>(static_cast<std::uint32_t>(FrameTime() * 1000)) / 1000;
  for (const SubSystemInfo& s : subSystems_)
    if (s.clocks.update) s.subSystem->update(deltaTime);
}

void Game::fixedUpdate() {
  for (const SubSystemInfo& s : subSystems_)
    if (s.clocks.fixUpdate) s.subSystem->fixUpdate(kFixedStep);
}

void Game::lateUpdate() {
  for (const SubSystemInfo& s : subSystems_)
    if (s.clocks.lateUpdate) s.subSystem->lateUpdate(FrameTime());
}

void Game::SetPause(bool pause) {
  isPause_ = pause;
  QVLogger::Log(pause ? "Game is Pause = True" : "Game is Pause = False");
  for (const SubSystemInfo& s : subSystems_) pause ? s.subSystem->onPause() : s.subSystem->onResume();
}

void Game::resetWhenBackToLogin() {
  for (const SubSystemInfo& s : subSystems_) s.subSystem->resetWhenBackToLogin();
}

void Game::shutdown() {
  for (SubSystemInfo& s : subSystems_) {
    try {
      Remove(s);
    } catch (...) {  // the others must still be shut down
      LogException(s.type);
    }
  }
  ended_ = std::move(subSystems_);
  // A moved-from vector has no guaranteed content; clearing it ensures that later clock calls find
  // nothing.
  subSystems_.clear();
}

// --- Messages from the platform's side

void Game::ReceiveNativeSendMessage(const char* para) {
  if (!para) return QVLogger::Log("ReceiveNativeSendMessage para is null");
  const std::lock_guard lock(nativeMutex_);
  nativeMsgs_.emplace_back(para);
}

void Game::registerNativeCallProcess(const std::string& name, NativeCallProcess process) {
  nativeCalls_[name] = std::move(process);
}

void Game::unRegisterNativeCallProcess(const std::string& name) { nativeCalls_.erase(name); }

void Game::HandleNativeMessage() {
  std::string message;
  {
    // The lock covers only the taking of the message, so a handler can send another without a
    // deadlock.
    const std::lock_guard lock(nativeMutex_);
    if (nativeMsgs_.empty()) return;
    message = std::move(nativeMsgs_.front());
    nativeMsgs_.pop_front();
  }
  // "pay:ok" calls "pay" with "ok", while "pay:a:b" is logged and dropped. A parameter therefore
  // cannot contain a colon.
  if (std::count(message.begin(), message.end(), ':') != 1)
    return QVLogger::Log("ReceiveNativeSendMessage para format is not correct");
  const std::size_t colon = message.find(':');
  const auto found = nativeCalls_.find(message.substr(0, colon));
  if (found == nativeCalls_.end()) return;
  const NativeCallProcess process = found->second;  // it may unregister itself
  process(message.substr(colon + 1));
}

}  // namespace QVFw
