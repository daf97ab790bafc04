// The application for scripts: its notifications, proxies and downloads.
//
//   QVFw.Game.Get():SendNotification("CV_ITEM_REFRESH", nil)
#include "app/host/game.h"
#include "app/host/state_machine.h"
#include "app/resources/download_task.h"
#include "app/scenes/load_scene.h"
#include "engine/core/makeable.h"
#include "framework/task_system.h"

namespace QV {
namespace {

// The game is the first parameter because the colon call in the example above passes it as the
// first argument. Scripts may leave the body out, which maybe(body) marks below.
void SendNotification(Game& game, const std::string& name, Value body) {
  game.SendNotification(name, std::move(body));
}
// The script gets a plain pointer and does not own the proxy.
Proxy* RetrieveProxy(const Game& game, const std::string& name) { return game.RetrieveProxy(name); }

// OF_LOAD_SCENE turns each listed name into an entry, so isLoading becomes
// "QVFw.LoadScene.isLoading". A further LoadScene function needs only its name in the list.
const Operation kOperations[] = {
    callable<&Game::Get>("QVFw.Game.Get"),
    callable<&SendNotification>("QVFw.Game.SendNotification", "game, name, maybe(body)"),
    callable<&RetrieveProxy>("QVFw.Game.RetrieveProxy"),
#define OF_LOAD_SCENE(name) callable<&LoadScene::name>("QVFw.LoadScene." #name),
    FOR_EACH_FIELD(OF_LOAD_SCENE, load, beginload, SceneHideLoading, isLoading, resetWhenBackToLogin)
};

}  // namespace

MAKEABLE(DownloadParam)
MAKEABLE(DownloadTask, DownloadParam, DownloadTask::Complete, DownloadTask::Progress)
MAKEABLE(DownloadFileTask, DownloadParam, DownloadTask::Complete, DownloadTask::Progress)
MAKEABLE(NextFrameTask, std::function<void()>)
MAKEABLE(FSMEvent_C)

}  // namespace QV
