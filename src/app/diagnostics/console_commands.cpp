#include "app/diagnostics/console_commands.h"

#include "app/scenes/scene_loader.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "enemies/enemy_service.h"
#include "engine/core/patch.h"
#include "framework/helper/text.h"
#include "framework/logger.h"
#include "fx/flip_service.h"
#include "menus/start_game.h"
#include "models/cameras/camera_setting_view.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

const PerRun ConsoleCommands::perRun_(buttonDic);

void ConsoleCommands::init() {
  PATCHABLE_STATIC(ConsoleCommands::init);
  RegisterCommands();
}

void ConsoleCommands::RegisterCommands() {
  PATCHABLE_STATIC(ConsoleCommands::RegisterCommands);
  QVLogger::RegisterCommand("home", BackHome, "回到首页，格式：home");
  QVLogger::RegisterCommand("ui", OpenUI, "打开UI界面，格式：ui 名称");
  QVLogger::RegisterCommand("gm", gmCommand, "输入GM命令，格式为：gm gm命令内容");
}

Value ConsoleCommands::BackHome(const Words& args) {
  PATCHABLE_STATIC(ConsoleCommands::BackHome, args);
  FlipService::Instance()->FadeScreenColorIn(OpenTitle, true);
  return {};
}

Value ConsoleCommands::OpenUI(const Words& args) {
  PATCHABLE_STATIC(ConsoleCommands::OpenUI, args);
  const auto name = args.size() < 2 ? std::nullopt : parse<UIName>(args[1]);
  if (!name) return "格式错误，ui 名称";
  UIService::Instance()->OpenUI(*name);
  return {};
}

Value ConsoleCommands::gmCommand(const Words& args) {
  PATCHABLE_STATIC(ConsoleCommands::gmCommand, args);
  if (args.size() < 2) return "设置GM命令参数不对，要输入GM命令";
  if (args[1] == "arena") return OpenArena();
  if (args[1] == "enemy" && args.size() > 2) return CallEnemy(args[2]);
  if (args[1] == "camera") return LeadCamera(args.size() > 2 ? args[2] : "");
  std::string content = args[1];
  for (std::size_t i = 2; i < args.size(); ++i) content += " " + args[i];
  return "没有这个GM命令：" + content;
}

Value ConsoleCommands::OpenArena() {
  PATCHABLE_STATIC(ConsoleCommands::OpenArena);
  const std::string arena = "练武场";
  if (EventMgr* events = GameFacade::GetEventMgr())
    events->PlayMovie("测试/" + arena);
  else
    OpenTestMovie(arena);
  QVConfig::heroUndead = false;
  return "Here you can fight: gm enemy NUMBER";
}

Value ConsoleCommands::CallEnemy(const std::string& number) {
  PATCHABLE_STATIC(ConsoleCommands::CallEnemy, number);
  constexpr float kBeside = 3, kToTheRight = 0;
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const auto id = ParseNumber<int>(number);
  if (!hero || !id) return "There is no hero, or no such number.";
  const Vec3 place = hero->BeforeCollder(kToTheRight, kBeside);
  const Enemy* enemy = EnemyService::Instance()->CreateEnemy(*id, place);
  return enemy ? "There it is." : "There is no such enemy, or it is here already.";
}

Value ConsoleCommands::LeadCamera(const std::string& kind) {
  PATCHABLE_STATIC(ConsoleCommands::LeadCamera, kind);
  const auto views = World::Get().All<Lodra::CameraSettingView>();
  if (views.empty()) {
    UIService::Instance()->DestroyLastUI(UIFormMode::InScene);
    UIService::Instance()->CloseUI(UIName::UIMiniMap);
    SceneLoader::Get()->ChangeScene(std::make_shared<ISceneState>("CameraTuning"));
    return "The scene for tuning cameras opens.";
  }
  const auto type = parse<Lodra::CTRL_TYPE>(kind);
  if (!type) return "There is no such camera.";
  views.front()->Lead(*type);
  return "It leads.";
}

void ConsoleCommands::RegisterButton(const std::string& taskName, int taskId) {
  PATCHABLE_STATIC(ConsoleCommands::RegisterButton, taskName, taskId);
  QVLogger::RegisterButton(taskName, "task " + std::to_string(taskId));
  buttonDic[taskId] = taskName;
}

void ConsoleCommands::UnRegisterAllButton() {
  PATCHABLE_STATIC(ConsoleCommands::UnRegisterAllButton);
  for (const auto& [taskId, taskName] : buttonDic) QVLogger::UnRegisterButton(taskName);
  buttonDic.clear();
}

}  // namespace QV
