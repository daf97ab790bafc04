/*
 * Keeps the one boot component and forwards the engine's events to the application it made. The
 * application awakes in OnCreate and is initialised in OnStart; without one, the events do
 * nothing.
 */
#include "app/host/main.h"

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/world.h"

namespace QVFw {
namespace {

Ref<Main> main_;

// Creates the application. Returns null, logged, when there is no class of that name.
std::shared_ptr<Game> MakeGame(const std::string& gameType) {
  const RecordType* type = findTypeByShortName(gameType.empty() ? "Game" : gameType);
  // This check makes the static casts below valid.
  if (!type || !type->Is(Game::description())) {
    LogError("No application is named " + gameType);
    return nullptr;
  }
  return std::static_pointer_cast<Game>(std::static_pointer_cast<Record>(type->Make()));
}

}  // namespace

Main* Main::Get() { return main_.get(); }

void Main::OnCreate() {
  // Returns before a game is made, so the duplicate's OnDestroy does not shut down the running
  // one.
  if (main_) return Destroy(&object());
  main_ = this;
  object().KeepAcrossScenes();
  game_ = MakeGame(gameType);
  if (game_) game_->awake();
}

void Main::OnStart() {
  if (game_) game_->init();
}
void Main::OnUpdate() {
  if (game_) game_->update();
}
void Main::OnFixedUpdate() {
  if (game_) game_->fixedUpdate();
}
void Main::OnLateUpdate() {
  if (game_) game_->lateUpdate();
}

void Main::OnPause(bool paused) {
  if (!game_) return;
  game_->SetPause(paused);
  // Comes after the subsystems were told, so that assets they let go of in onPause can be freed
  // too.
  if (paused) assets::ReleaseUnused();
}

void Main::OnDestroy() {
  if (game_) game_->Dispose();
}

void Main::processMsg(Object* sender) {
  if (game_) game_->processMsg(sender);
}
void Main::ReceiveNativeSendMessage(const char* para) {
  if (game_) game_->ReceiveNativeSendMessage(para);
}

}  // namespace QVFw
