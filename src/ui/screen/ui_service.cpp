#include "ui/screen/ui_service.h"

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/resources/bundle_system.h"
#include "app/resources/resource_mgr.h"
#include "app/scenes/scene_loader.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/items/items.h"
#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/input/input.h"
#include "engine/ui/gui.h"
#include "engine/ui/widget.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/text.h"
#include "fx/flip_service.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/widgets.h"
#include "ui/tips/float_tip.h"
#include "ui/tips/global_tip.h"
#include "ui/tips/net_waiting.h"
#include "ui/tips/ui_mediator.h"
#include "ui/uihm_utils.h"

namespace QV {

static const PerRun perRun(UIService::IsDialogOpen, UIService::IsWeatherOpen);

namespace {

constexpr const char* UIPath = "Prefabs\\UI\\";
constexpr const char* kFonts[] = {"body.ttf", "title.ttf"};  // the first is for all labels that name no font

Routine ChangeSceneLater(std::shared_ptr<ISceneState> scene) {
  co_await EndOfFrame{};
  SceneLoader::Get()->ChangeScene(std::move(scene), nullptr, true);
}

Routine FadeAway(Ref<Panel> panel, float seconds) {
  co_await Animate(Clock::Real, seconds, [panel](float k) {
    if (panel) panel->alpha = 1 - k;
  });
  if (panel) Destroy(&panel->object());
}

bool KeepsKeys(const UIBase& screen) { return screen.hasMask || screen.asks; }

bool IsPop(const UIBase& screen) { return screen.FormMode == UIFormMode::Pop; }

}  // namespace

void UIService::Init() {
  LoadFonts();
  if (!uiRoot_) {
    const auto root = LoadTemplate("UI_Root");
    if (!root) {
      QVLogger::LogError("~~load ui root is fail");
      return AssetBundleSystem::EndDamaged();
    }
    uiRoot_ = root->Make();
    uiRoot_->KeepAcrossScenes();
  }
  fade_ = CreatePart("FadeScene", uiRoot_.get());
  if (Game::Get()) Game::Get()->RegisterMediator(std::make_shared<UIMediator>());
}

void UIService::LoadFonts() {
  QVLogger::Log("预加载Font");
  fonts.clear();
  for (const std::string name : kFonts)
    if (auto font = ResourceMgr::Load<Font>("Font\\" + name)) fonts.push_back(std::move(font));
  if (!fonts.empty()) Font::SetDefault(fonts.front());
}

void UIService::ReadAnew() {
  CacheUI.clear();
  if (!fonts.empty()) LoadFonts();
}

// --- Opening

UIBase* UIService::OpenUI(UIName name, const Value::List& data) {
  CloseUI(name);
  const Ref<UIBase> screen = MakeScreen(name);
  if (!screen) return nullptr;
  Place(*screen);
  screen->Init(data);
  if (screen) screen->Begin();
  if (screen && KeepsKeys(*screen)) input::Consume();
  Log("-----------------OpenUI:" + nameOf(name));
  return screen.get();
}

UIBase* UIService::OpenUI(UIName name, std::shared_ptr<ISceneState> scene, const Value::List& data) {
  Run(ChangeSceneLater(std::move(scene)));
  return OpenUI(name, data);
}

UIBase* UIService::MakeScreen(UIName name) {
  const auto pattern = LoadTemplate(nameOf(name));
  const UIBase* kind = pattern ? pattern->prototype()->Get<UIBase>() : nullptr;
  if (!kind) {
    LogError("There is no screen " + nameOf(name));
    return nullptr;
  }
  Object* layer = GetUIRootChild(nameOf(kind->FormMode));
  Object* made = pattern->Make(layer ? layer : uiRoot_.get());
  made->name = nameOf(name);
  made->SetLocalPosition({});
  SetScale(*made, 1);
  auto* screen = made->Get<UIBase>();
  screen->_UIName = name;
  screen->service_ = this;
  screen->sceneProxy = SceneProxy::Get();
  return screen;
}

// Puts the screen into its layer. From here on it counts as open, so that it can be closed while it begins.
void UIService::Place(UIBase& screen) {
  screen.basePanel = screen.object().GetOrAdd<Panel>();
  int& depth = screen.basePanel->depth;
  switch (screen.FormMode) {
    case UIFormMode::InScene:
      DestroyLastUI(UIFormMode::InScene);
      depth = 1;
      break;
    case UIFormMode::Fix:
      depth = fixDepth + screen.depth;
      break;
    case UIFormMode::Pop:
      popDepth += 2;
      depth = popDepth + std::max(screen.depth, 0);
      break;
  }
  screen.SetPanelZ();
  open_.push_back(&screen);
  screen.CountsAsOpen(true);
}

// --- Closing

void UIService::CloseUI(UIName name) {
  if (UIBase* screen = GetUIBaseByName(name)) CloseUI(screen);
}

void UIService::CloseUI(UIBase* screen) {
  if (!screen || !Forget(*screen)) return;
  Log("-----------------CloseUI:" + nameOf(screen->_UIName));
  screen->Exit();
}

bool UIService::Forget(UIBase& screen) {
  const auto found = std::find_if(open_.begin(), open_.end(),
                                  [&](const Ref<UIBase>& open) { return open.Remains() == &screen; });
  if (found == open_.end()) return false;
  open_.erase(found);
  if (IsPop(screen)) popDepth -= 2;
  screen.CountsAsOpen(false);
  if (KeepsKeys(screen)) input::Consume();
  return true;
}

void UIService::CloseEvery(std::function<bool(const UIBase&)> test) {
  for (const Ref<UIBase>& screen : std::vector(open_))
    if (screen && test(*screen)) CloseUI(screen.get());
}

void UIService::ClosePop(UIName name) {
  CloseEvery([name](const UIBase& screen) { return IsPop(screen) && screen._UIName == name; });
}

void UIService::CloseAllPop() { CloseEvery(IsPop); }

void UIService::CloseOfRoom() {
  CloseEvery([](const UIBase& screen) { return IsPop(screen) || screen.ofRoom; });
}

void UIService::CloseOfMenu() { CloseEvery(&UIBase::ofMenu); }

void UIService::LetPlayerGo() { CloseEvery(&UIBase::holdsPlayer); }

void UIService::CloseAll() {
  CloseEvery([](const UIBase&) { return true; });
}

void UIService::DestroyLastUI(UIFormMode mode) {
  if (mode != UIFormMode::InScene) return;
  CloseEvery([](const UIBase& screen) { return screen.FormMode == UIFormMode::InScene; });
}

// --- What is open

UIBase* UIService::GetUIBaseByName(UIName name) {
  return FindOpen([name](const UIBase& screen) { return !IsPop(screen) && screen._UIName == name; });
}

bool UIService::IsOpened(UIName name) { return GetUIBaseByName(name); }

bool UIService::IsPopOpened(UIName name) {
  return FindOpen([name](const UIBase& screen) { return IsPop(screen) && screen._UIName == name; });
}

bool UIService::IsGlobalOpened() { return Instance()->FindOpen(&UIBase::asks); }

bool UIService::IsInFront(const UIBase& screen) const {
  const auto depth = [](const UIBase& s) { return s.basePanel ? s.basePanel->depth : 0; };
  bool isNewer = false;  // at equal depth, the newer screen is in front
  for (const Ref<UIBase>& other : open_) {
    if (!other) continue;
    if (other == &screen)
      isNewer = true;
    else if (const int ahead = depth(*other) - depth(screen);
             KeepsKeys(*other) && (ahead > 0 || (ahead == 0 && isNewer)))
      return false;
  }
  return true;
}

bool UIService::HasFuntionUIOpened() { return HasOtherFuntionUIOpened(UIName::None); }

bool UIService::HasOtherFuntionUIOpened(UIName self) {
  return FindOpen([self](const UIBase& screen) { return screen.holdsPlayer && screen._UIName != self; });
}

void UIService::AllowPlayerInput() { AllowPlayerInput(UIName::None); }

void UIService::AllowPlayerInput(UIName self) {
  if (!IsGlobalOpened() && !HasOtherFuntionUIOpened(self)) InputService::SetDisablePlayerInput(false);
}

bool UIService::CheckUIOver(Vec2 position) {
  if (gui::Covers(position)) return true;
  if (QVConfig::IsTouchMode()) return IsPointerOverSceneObject(position);
  const PointerTarget* under = pointers::FrontAt(position);
  return under && under->object().InParents<UIBase>();
}

bool UIService::IsPointerOverSceneObject(Vec2 position) { return UIHMUtils::isOverUI(position); }

// --- Before all screens

void UIService::ShowFade(MotionMask action, bool hideLoading, float alpha) {
  if (!fade_) return;
  if (action == MotionMask::雪花屏打开 || action == MotionMask::雪花屏关闭) {
    auto* snow = fade_->Find<Widget>("雪花屏");
    if (!snow) return;
    snow->color = {1, 1, 1, alpha};
    snow->object().SetActive(action == MotionMask::雪花屏打开);
    return;
  }
  if (Object* loading = fade_->Find("黑色蒙版/loading"); loading && action != MotionMask::立即黑屏)
    loading->SetActive(action == MotionMask::淡入 && !hideLoading);
  if (auto* animator = fade_->FirstInChildren<Animator>()) {
    if (action == MotionMask::黑屏闪烁)  // resets the animator, so that the cover can flash again
      animator->SetInt("state", static_cast<int>(MotionMask::立即淡出));
    animator->SetInt("state", static_cast<int>(action));
  }
  QVLogger::Log("屏幕" + nameOf(action));
  if (action == MotionMask::淡出) FlipService::Instance()->FadeScreenColorOut();
}

// --- Short messages

void UIService::ShowNetWaiting(bool showText) {
  if (_NetWaiting) _NetWaiting->Show(showText);
}

void UIService::HideNetWaiting() {
  if (_NetWaiting) _NetWaiting->Hide();
}

void UIService::ShowGlobalTip(const std::string& title, const std::string& text,
                              std::function<void()> confirm, std::function<void()> cancel, bool center,
                              const std::string& picture) {
  const GlobalTipType type = cancel ? GlobalTipType::YesNo : GlobalTipType::Ok;
  if (auto* tip = Open<UIGlobalTip>(UIName::UIGlobalTip))
    tip->Show(title, text, type, center, std::move(confirm), std::move(cancel), picture);
}

void UIService::ShowGlobalItem(const std::vector<std::shared_ptr<ItemData>>& items, const std::string& title,
                               std::function<void()> confirm) {
  const std::string format = Say("{0}×{1}") + "\n";
  std::string text;
  for (const auto& item : items)
    if (item) text += FormatText(format, {Say(item->GetItemName()), item->num});
  ShowGlobalTip(Say(title), text, std::move(confirm), nullptr, true);
}

void UIService::ShowFloatText(const std::string& text, int uniqueId) {
  if (auto* tip = Open<UIFloatTip>(UIName::UIFloatTip)) tip->Show(Say(text), QVGraphic::GetColor(uniqueId));
}

// --- Parts of screens

Object* UIService::CreateFrame(Object* parent) { return CreatePart("UIFrame", parent); }

Object* UIService::CreateMask(Object* parent) {
  Object* mask = CreatePart("UIMask", parent);
  if (mask) mask->SetLocalPosition({0, 0, 0.01f});
  return mask;
}

void UIService::FadeMask(Object& mask, int depth, float seconds) {
  mask.SetParent(uiRoot_.get());
  auto* panel = mask.Add<Panel>();
  panel->depth = depth;
  panel->takesPointers = false;
  Run(FadeAway(panel, seconds));
}

Object* UIService::CreatePart(const std::string& name, Object* parent) {
  const auto pattern = LoadTemplate(name);
  if (!pattern) {
    LogError("There is no template " + name + " for screens");
    return nullptr;
  }
  Object* part = pattern->Make(parent);
  part->SetLocalPosition({});
  SetScale(*part, 1);
  return part;
}

Object* UIService::GetUIRootChild(const std::string& name) { return uiRoot_ ? uiRoot_->Find(name) : nullptr; }

Object* UIService::UiRoot() const { return uiRoot_.get(); }

std::shared_ptr<Template> UIService::LoadTemplate(const std::string& name) {
  std::shared_ptr<Template>& kept = CacheUI[name];
  if (!kept) kept = ResourceMgr::Load<Template>(UIPath + name);
  return kept;
}

}  // namespace QV
