// What scripts reach of the application: its notifications and proxies, and every service.
//
//   QVFw.Game.Get():SendNotification("CV_ITEM_REFRESH", nil)
#include "actors/attack_listener.h"
#include "actors/prop_service.h"
#include "app/audio/audio_system.h"
#include "app/diagnostics/log_output_service.h"
#include "app/host/game.h"
#include "app/host/lua_system.h"
#include "app/host/state_machine.h"
#include "app/input/input_service.h"
#include "app/input/raycast_object.h"
#include "app/resources/atlas_service.h"
#include "app/resources/resource_pool.h"
#include "app/resources/texture_service.h"
#include "app/resources/update_system.h"
#include "app/scenes/scene_loader.h"
#include "data/save/save_service.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "enemies/enemy_service.h"
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "framework/geometry/screen_tool.h"
#include "framework/task_system.h"
#include "framework/timer_service.h"
#include "fx/flip_service.h"
#include "fx/go_cache_service.h"
#include "models/cameras/cam_ctrl_mgr.h"
#include "models/objects/ld_object_mgr.h"
#include "net/message_center.h"
#include "net/net_system.h"
#include "net/socket_manager.h"
#include "player/player_service.h"
#include "ui/screen/ui_service.h"
#include "world/map_cell_service.h"

namespace QV {
namespace {

void SendNotification(Game& game, const std::string& name, Value body) {
  game.SendNotification(name, std::move(body));
}
Proxy* RetrieveProxy(const Game& game, const std::string& name) { return game.RetrieveProxy(name); }

const Operation kOperations[] = {
    callable<&Game::Get>("QVFw.Game.Get"),
    callable<&SendNotification>("QVFw.Game.SendNotification", "game, name, maybe(body)"),
    callable<&RetrieveProxy>("QVFw.Game.RetrieveProxy"),
};

}  // namespace

// Instance, ReleaseInstance and the others exist for scripts even where C++ calls none of them.
#define SERVICE(Class) template class SingletonComponent<Class>;
FOR_EACH_FIELD(SERVICE, AtlasService, EnemyService, FlipService, GoCacheService, InputService,
               LocalizationService, LogOutputService, MapCellService, MessageCenter, PlayerService,
               PropService, SaveService, TableService, TimerService, UIService)
#define SYSTEM(Class) template class SingletonNewFirst<Class>;
FOR_EACH_FIELD(SYSTEM, AudioSystem, LuaSystem, NetSystem, ResourcePoolSystem, SceneLoader, TaskSystem,
               UpdateSystem, Lodra::CamCtrlMgr, Lodra::LDObjectMgr)
#define SINGLE(Class) template class Singleton<Class>;
FOR_EACH_FIELD(SINGLE, AttackListener, RaycastObject, ScreenTool, SocketManager, TextureService)

REACHABLE(DownloadParam, _url, _savePath, size)
MAKEABLE(DownloadParam)
REACHABLE(FSMEvent_C, msg)
MAKEABLE(FSMEvent_C)

}  // namespace QV
