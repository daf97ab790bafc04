#include "menus/title/ui_main.h"

#include "app/input/input_service.h"
#include "app/resources/resource_mgr.h"
#include "app/scenes/scene_state.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/text/localization_label.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/ui/controls.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/flip_service.h"
#include "menus/start_game.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

static const engine::CanBeEmpty optional(UIMain::description(), {"btnAbout"});

namespace {

constexpr Vec3 kLogoPlace{0, 280, 0};
constexpr float kLogoScale = 0.88f;
constexpr float kUnfocusedScale = 0.85f;  // of a button
constexpr int kExitRowForTouch = 4;       // the shop is in the row before it
constexpr const char* kCovers = "Prefabs\\立绘\\封面\\";
constexpr const char *kNothing = "无", *kOtherMovie = "其它演出";

enum Text : std::uint32_t {
  kTapScreen = 39,  // in touch mode, in place of "Press any key"
  kQuitTitle = 46,
  kQuitText,
  kClosedTitle,
  kClosedText,
  kNewTitle = 313026,
  kNewText
};

UIService& Screens() { return *UIService::Instance(); }

// The automatic save, also one that could not be written. Null when there is none.
std::shared_ptr<SaveData> LastGame() {
  const auto save = SaveService::Instance()->DefaultSave();
  return save && !save->saveInfo.name.empty() ? save : nullptr;
}

std::string Chosen(Object* tool) {
  const auto* list = tool->Get<DropDown>();
  return list->items.at(static_cast<std::size_t>(list->value()));
}

}  // namespace

void UIMain::Init(const Value::List& data) {
  button = object().Find("Button");
  for (SpriteRenderer* part : object().InChildren<SpriteRenderer>(true))
    coverControllerArr.emplace_back(part);
  UIBase::Init({});
  if (QVConfig::IsTouchMode()) anyKey->Get<LocalizationLabel>()->ShowText(kTapScreen);
  if (!data.empty() && data[0].As<bool>())
    anyKey->SetActive(true);
  else
    InitButton();
  const std::string cover = QVConfig::setupConfig->forAudit ? "过审\\和谐迪鲁" : "不过审\\迪鲁";
  const auto portrait = ResourceMgr::Load<Template>(kCovers + cover);
  if (portrait) {
    Object* diru = portrait->Make(diruParent.get());
    diru->SetLocalPosition({});
    SetScale(*diru, 1);
  }
}

void UIMain::InitButton() {
  logo->SetLocalPosition(kLogoPlace);
  SetScale(*logo, kLogoScale);
  const bool testing = QVConfig::setupConfig->testEnable;
  if (testing) ShowTestTools();
  if (SaveService::Instance()->CheckSaveFileExist() || LastGame())
    btnContinue->SetActive(true);
  else if (!testing)
    return NewGame(btnNew.get());
  btnNew->SetActive(true);
  btnSetting->SetActive(true);
  if (QVConfig::IsTouchMode()) LayOutForTouch();
  if (!btnContinue->activeSelf()) btnNew->SetLocalPosition(btnContinue->localPosition());  // fills the gap
  button->SetActive(true);
  InitCells(true);
}

void UIMain::ShowTestTools() {
  const auto show = [this](const Ref<Object>& tool, const char* caption, std::vector<std::string> items,
                           auto choose) {
    auto* list = tool->Get<DropDown>();
    list->items = std::move(items);
    list->SetValue(-1, false);
    tool->SetActive(true);
    list->label->text = caption;
    list->changed.Add([this, choose, tool](int) { (this->*choose)(tool.get()); });
  };
  show(btnTestSave, "测试存档", SaveService::Instance()->GetSaveEntryList(), &UIMain::TestSave);
  auto movies = SaveService::Instance()->GetMovieFileList();
  movies.emplace_back(kOtherMovie);
  show(btnTestMovie, "测试演出", std::move(movies), &UIMain::TestMovie);
}

void UIMain::LayOutForTouch() {
  btnStore->SetActive(true);
  btnSetting->SetLocalPosition({100, 240, 0});
  btnContinue->SetLocalPosition({0, 360, 0});
  btnNew->SetLocalPosition({100, 480, 0});
  btnExit->Get<UIInteractive>()->y = kExitRowForTouch;
}

void UIMain::SetAlpha(float alpha) {
  UIBase::SetAlpha(alpha);
  for (const auto& part : coverControllerArr) part->color.a = alpha;
}

void UIMain::OnUpdate() {
  if (FlipService::IsCovered()) return;
  const bool touch = QVConfig::IsTouchMode();
  if (QVConfig::setupConfig->testEnable) TestKeys();
  if (!anyKey->activeSelf()) return UIBase::OnUpdate();
  const bool byPad = !touch && InputService::CheckHandleKeyDown();  // also notes the pad in use
  if (!byPad && !input::AnyPressed()) return;
  anyKey->SetActive(false);
  InitButton();
}

void UIMain::TestKeys() {
  const int touches = static_cast<int>(input::Touches().size());
  const bool asked = QVConfig::IsTouchMode() ? touches == 3 && lastTouchCount == 0 : input::Pressed("1");
  lastTouchCount = touches;
  if (asked) Screens().OpenUI(UIName::UISave, {ESaveUIMode::读档});
}

// --- Buttons

void UIMain::Trigger(Object* obj) {
  PATCHABLE(UIMain::Trigger, obj);
  struct Action {
    const char* name;
    void (UIMain::*act)(Object*);
  };
  static constexpr Action kActions[] = {{"btnNew", &UIMain::NewGame},
                                        {"btnContinue", &UIMain::LoadFiles},
                                        {"btnSetting", &UIMain::SettingGame},
                                        {"btnExit", &UIMain::ExitGame},
                                        {"btnStore", &UIMain::OpenStore}};
  for (const Action& action : kActions)
    if (obj->name == action.name) return (this->*action.act)(obj);
}

void UIMain::PickOn(Object* obj) {
  PATCHABLE(UIMain::PickOn, obj);
  pitchOn->SetLocalPosition(obj->localPosition());
  pitchOn->SetActive(true);
  SetScale(*obj, 1);
  PlayUISound(kMoveSound);
}

void UIMain::EndPickOn(Object* obj) {
  PATCHABLE(UIMain::EndPickOn, obj);
  SetScale(*obj, kUnfocusedScale);
  pitchOn->SetActive(false);
}

void UIMain::OnHoverOver(Object* obj) {
  PATCHABLE(UIMain::OnHoverOver, obj);
  HandleUIInteractive(obj->Get<UIInteractive>());
}

void UIMain::OnHoverOut(Object* obj) { PATCHABLE(UIMain::OnHoverOut, obj); }

void UIMain::OnClick(Object* obj) { UIBase::OnClick(obj); }

// --- Actions of the buttons

void UIMain::NewGame(Object* go) {
  PlayUISound(kChooseSound);
  const auto old = LastGame();
  if (!old) return BeginGame();
  Screens().ShowGlobalTip(
      Say(kNewTitle), FormatText(Say(kNewText), {Say(old->saveInfo.name)}),
      WhileThere(this, [this] { BeginGame(); }), [] {}, true);
}

void UIMain::BeginGame() {
  if (std::exchange(btnNewClicked, true)) return;
  StartGame([] {
    QVConfig::isNewGame = true;
    QVConfig::runningMode = ERunningMode::正常运行;
    QVConfig::flowFileName = "flowOverture";
    QVConfig::missionFileName = "missionOverture";
    SceneProxy* story = SceneProxy::Get();
    story->SetSaveData(SaveService::Instance()->GetSaveNew());
    story->SetTimePeriod(ETimePeriod::夜晚);
    story->StopTimePeriod();
    story->CheckAndOpenCharacter(static_cast<int>(ENpcId::比陶));  // there from the beginning
  });
}

void UIMain::ContinueGame(Object* go) {
  const auto save = SaveService::Instance()->DefaultSave();
  if (!save || !save->CheckValid()) return NewGame(go);  // no automatic save yet
  PlayUISound(kChooseSound);
  StartGame([save] {
    QVConfig::runningMode = ERunningMode::正常运行;
    SceneProxy::Get()->SetSaveData(save);
  });
}

void UIMain::LoadFiles(Object* go) { Screens().OpenUI(UIName::UISave, {ESaveUIMode::读档}); }

void UIMain::OpenGame() { StartGame(nullptr); }

void UIMain::SettingGame(Object* go) { Screens().OpenUI(UIName::UISetUp); }

void UIMain::ExitGame(Object* go) {
  PlayUISound(kChooseSound);
  Screens().ShowGlobalTip(
      Say(kQuitTitle), Say(kQuitText), [] { World::Get().Quit(); }, [] {}, true);
}

void UIMain::OpenStore(Object* go) { Screens().ShowMessage(kClosedTitle, kClosedText); }

// --- Test builds

void UIMain::TestSave(Object* go) {
  PATCHABLE(UIMain::TestSave, go);
  const std::string entry = Chosen(go);
  if (entry == kNothing) return;
  QVConfig::runningMode = ERunningMode::正常运行;
  QVConfig::allowRefreshData = false;
  SceneProxy::Get()->SetSaveData(QVConfig::ImportSaveEntry(entry));
  StartGame(nullptr);
}

void UIMain::TestMovie(Object* go) {
  PATCHABLE(UIMain::TestMovie, go);
  const std::string movie = Chosen(go);
  OpenTestMovie(movie == kOtherMovie ? "" : movie);
}

}  // namespace QV
