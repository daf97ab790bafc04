#include "app/diagnostics/console_commands.h"

#include "app/scenes/scene_loader.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "enemies/enemy_service.h"
#include "framework/helper/text.h"
#include "framework/logger.h"
#include "fx/flip_service.h"
#include "menus/start_game.h"
#include "models/cameras/camera_setting_view.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

Dictionary<std::string, console::Command> ConsoleCommands::gmCommands_ = {
    {"help", {GmHelp, "help                  lists the gm commands"}},
    {"arena", {OpenArena, "arena                 opens an empty room for fights, from the title too"}},
    {"enemy", {AddEnemy, "enemy 老鼠            adds that enemy, by its name or number, beside the hero"}},
    {"camera",
     {SelectCamera,
      "camera                opens the scene for tuning cameras; there, gm camera GAME selects that camera"}},
};
const PerRun ConsoleCommands::perRun_(buttonDic, gmCommands_);

void ConsoleCommands::init() { RegisterCommands(); }

void ConsoleCommands::RegisterCommands() {
  QVLogger::RegisterCommand("home", BackHome, "回到首页，格式：home");
  QVLogger::RegisterCommand("ui", OpenUI, "打开UI界面，格式：ui 名称");
  QVLogger::RegisterCommand("gm", gmCommand, "输入GM命令，格式为：gm gm命令内容");
}

Value ConsoleCommands::BackHome(const Words& args) {
  FlipService::Instance()->FadeScreenColorIn(OpenTitle, true);
  return {};
}

Value ConsoleCommands::OpenUI(const Words& args) {
  if (args.size() < 2) return "格式错误，ui 名称";
  const auto name = parse<UIName>(args[1]);
  if (!name) return "There is no " + args[1] + " in UIName.";
  UIService::Instance()->OpenUI(*name);
  return {};
}

Value ConsoleCommands::gmCommand(const Words& args) {
  if (args.size() < 2) return "设置GM命令参数不对，要输入GM命令";
  if (const console::Command* command = gmCommands_.find(args[1])) {
    const console::Handler handler = command->handler;  // a copy: it may add commands
    return handler(args);
  }
  std::string content = args[1];
  for (std::size_t i = 2; i < args.size(); ++i) content += " " + args[i];
  const bool without = QVConfig::setupConfig && !QVConfig::setupConfig->openHotfix;
  return "没有这个GM命令：" + content + (without ? "\nMost of them need \"openHotfix\": true." : "");
}

void ConsoleCommands::AddGm(const std::string& help, const console::Handler& run) {
  gmCommands_[help.substr(0, help.find(' '))] = {run, help};
}

Value ConsoleCommands::GmHelp(const Words& args) {
  std::string all;
  for (const auto& [name, command] : gmCommands_) all += "gm " + command.help + "\n";
  return all;
}

Value ConsoleCommands::OpenArena(const Words& args) {
  const std::string arena = "练武场";
  if (EventMgr* events = GameFacade::GetEventMgr())
    events->PlayMovie("测试/" + arena);
  else
    OpenTestMovie(arena);
  QVConfig::heroUndead = false;
  return "gm enemy NAME adds enemies.";
}

Value ConsoleCommands::AddEnemy(const Words& args) {
  constexpr float kDirection = 0, kDistance = 3;  // to the right
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const std::string name = args.size() > 2 ? args[2] : "";
  const auto known = parse<EEnemyId>(name);
  const auto id = known ? static_cast<int>(*known) : ParseNumber<int>(name);
  if (!hero || !id) return "There is no hero, or no enemy of that name.";
  const Vec3 place = hero->BeforeCollder(kDirection, kDistance);
  const Enemy* enemy = EnemyService::Instance()->CreateEnemy(*id, place);
  return enemy ? "The enemy was added." : "There is no such enemy, or it is here already.";
}

Value ConsoleCommands::SelectCamera(const Words& args) {
  const auto views = World::Get().All<Lodra::CameraSettingView>();
  if (views.empty()) {
    UIService::Instance()->DestroyLastUI(UIFormMode::InScene);
    UIService::Instance()->CloseUI(UIName::UIMiniMap);
    SceneLoader::Get()->ChangeScene(std::make_shared<ISceneState>("CameraTuning"));
    return "The scene for tuning cameras opens.";
  }
  const auto type = args.size() > 2 ? parse<Lodra::CTRL_TYPE>(args[2]) : std::nullopt;
  if (!type) return "There is no such camera.";
  views.front()->StartController(*type);
  return "This camera is selected.";
}

void ConsoleCommands::RegisterButton(const std::string& taskName, int taskId) {
  QVLogger::RegisterButton(taskName, "task " + std::to_string(taskId));
  buttonDic[taskId] = taskName;
}

void ConsoleCommands::UnRegisterAllButton() {
  for (const auto& [taskId, taskName] : buttonDic) QVLogger::UnRegisterButton(taskName);
  buttonDic.clear();
}

void QVConfig::RelocateDoor(int doorIndex) {
  TrackMgr* track = GameFacade::GetTrackMgr();
  const auto door = track ? mapData->GetDoor(doorIndex) : nullptr;
  if (!door) return;
  doorTo = doorIndex;
  const auto jump = std::make_shared<NormalTask>();
  jump->tid = track->GetNewFlowId();
  jump->tname = door->GetName() + "场景加载";
  jump->SpeMovs.emplace_back().movName = "事件/场景测试";
  track->AddTempFlow(jump);
  UIService::Instance()->ShowFloatText("跳转入口" + door->GetName(), 0);
}

}  // namespace QV
