/*
 * Keeps a table of windows by name, hangs each window below an anchor of the scene and removes it
 * again. init() has to run before windows are set, since it finds the anchors that setWindow()
 * uses. Closing by destroyWindow() counts toward the next release of unused assets. A window that
 * hides others destroys them and may push their state on a stack, from which resumeCacheWin()
 * takes the latest. Going back to login empties that stack.
 */
#include "windows/window_manager.h"

#include "app/resources/resource_mgr.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/ui/widget.h"
#include "framework/helper/ld_utils.h"
#include "framework/logger.h"
#include "windows/guide.h"

namespace Lodra {

using QV::LDUtils;

namespace {

// Both limits must be exceeded before assets are released: more than 15 seconds since the last
// release, and at least a sixth destroyed window.
constexpr double kReleaseSeconds = 15;
constexpr int kReleaseWindows = 5;

Object* FindObject(const char* name) { return World::Get().Find(name); }

// Adds to each depth instead of setting it, so the widgets keep their order among themselves. A
// second call raises them again.
void RaiseDepth(const Object& object, int layer) {
  for (Widget* widget : object.InChildren<Widget>(true)) widget->depth += layer;
}

}  // namespace

// The clock starts here, so nothing is released in the manager's first 15 seconds.
UIWindowManager::UIWindowManager() {
  instance_ = this;
  releasedAt_ = World::Get().RealTime();
}

// The check keeps an older manager from clearing the pointer to a newer one.
UIWindowManager::~UIWindowManager() {
  if (instance_ == this) instance_ = nullptr;
}

UIWindowManager* UIWindowManager::getInstance() { return instance_; }

// --- Roots of windows

void UIWindowManager::init() {
  // Only the table is emptied; the windows in it are not destroyed.
  windowList_.clear();
  UISystem_ = FindObject("UISystem");
  if (UISystem_) loadMainUI();
}

// Each search by name comes after the template whose objects it may have to find: the anchors
// after the root, the panel and the temporary parent after the window.
void UIWindowManager::loadMainUI() {
  Object* root = LDUtils::loadTemplate("MainUIRoot", "Reserved/UI/MainUI/MainUIRoot");
  if (root) {
    root->SetParent(UISystem_.get(), false);
    uiRoot_ = root->Get<ScreenRoot>();
  }
  commonUIAnchor_ = FindObject("ComCenterAnchor");
  loginUIAnchor_ = FindObject("LoginCenterAnchor");
  moviePanel_ = FindObject("MoviePanel");
  Object* window = LDUtils::loadTemplate("MainUIWindow", "Reserved/UI/MainUI/MainUIWindow");
  const auto* camera = root ? root->FirstInChildren<Camera>() : nullptr;
  if (window && camera) window->SetParent(&camera->object(), false);
  mainUIPanel_ = FindObject("MainUIPanel");
  _tempParentUI = FindObject("TempParentUI");
  mainUIWindow_ = window;
  if (!window) return;
  // Registered by hand and not through setWindow(), because this window stays below the camera and
  // gets no layer depth.
  if (auto* known = window->Get<UIWindow>()) {
    known->windowName = "MainUIWindow";
    windowList_["MainUIWindow"] = known;
  }
  window->SetActive(false);
}

// The value of the layer is the depth itself: SECONDARY_UI adds 101 to widgets and panels and puts
// the object at z = -101. The depths add up with each call, the position does not, so call this
// once per object.
void UIWindowManager::setLayer(Object* go, UI_LAYER layer) {
  PATCHABLE(UIWindowManager::setLayer, go, layer);
  const int depth = static_cast<int>(layer);
  RaiseDepth(*go, depth);
  for (Panel* panel : go->InChildren<Panel>(true)) panel->depth += depth;
  go->SetLocalPosition({0, 0, -static_cast<float>(depth)});
}

void UIWindowManager::setMainUIWindowVisible(bool visible) {
  if (mainUIWindow_) mainUIWindow_->SetActive(visible);
}

bool UIWindowManager::isMainUIWindowVisible() const { return mainUIWindow_ && mainUIWindow_->activeSelf(); }

void UIWindowManager::setUISystemVisible(bool visible) {
  if (UISystem_) UISystem_->SetActive(visible);
}

Object* UIWindowManager::getUISystem() const { return UISystem_.get(); }
Object* UIWindowManager::getMainUIPanel() const { return mainUIPanel_.get(); }
Object* UIWindowManager::getTempParentUI() const { return _tempParentUI.get(); }
ScreenRoot* UIWindowManager::getUIRoot() const { return uiRoot_.get(); }
float UIWindowManager::getCurWinLoadingProgress() const { return 0; }

// Walks the whole tree on each call and skips copies, so the caller gets the original even if a
// copy has the same name.
GuideObject* UIWindowManager::findGuideObject(const std::string& str) const {
  if (!UISystem_) return nullptr;
  for (GuideObject* one : UISystem_->InChildren<GuideObject>(true))
    if (one->_name == str && !one->_isCopy) return one;
  return nullptr;
}

// --- Windows

UIWindow* UIWindowManager::setWindow(const std::string& name, Object* go, UI_LAYER layer, UI_TYPE ui_type) {
  PATCHABLE(UIWindowManager::setWindow, name, go, layer, ui_type);
  // Indexed by the value of UI_TYPE, so the order must match the enum: LOGIN is 1 and takes
  // loginUIAnchor_. A new type needs an entry here.
  const Ref<Object>* anchors[] = {&commonUIAnchor_, &loginUIAnchor_, &mainUIPanel_, &moviePanel_};
  go->SetParent(anchors[static_cast<int>(ui_type)]->get(), false);
  auto* window = go->Get<UIWindow>();
  // An object without a UIWindow is still placed, but find() will not know it and the caller gets
  // null.
  if (window) {
    window->windowName = name;
    windowList_[name] = window;
  }
  setLayer(go, layer);
  // The window stays inactive until it is shown.
  go->SetActive(false);
  go->SetLocalScale({1, 1, 1});
  go->name = name;
  return window;
}

// Null means that the template did not load or that its object has no UIWindow. A name already in
// use gets a second window, which takes over the entry.
UIWindow* UIWindowManager::loadWindowSync(const std::string& winName, const std::string& srcName,
                                          UI_LAYER layer, UI_TYPE ui_type) {
  const auto pattern = QV::ResourceMgr::Load<Template>(srcName);
  return pattern ? setWindow(winName, pattern->Make(), layer, ui_type) : nullptr;
}

void UIWindowManager::addToLoadingList(const std::string& name, const std::string& path,
                                       const std::string& resName, bool isInAssetList, UI_LAYER layer,
                                       UI_TYPE ui_type) {
  // The first entry for a name wins; later calls with that name change nothing.
  _loadList.try_emplace(name, WindowLoadingData{name, path, layer, ui_type, isInAssetList ? resName : ""});
}

// An entry can outlive its window, and its reference is then null. Callers thus need one check for
// both cases.
UIWindow* UIWindowManager::find(const std::string& name) const {
  const auto known = windowList_.find(name);
  return known == windowList_.end() ? nullptr : known->second.get();
}

void UIWindowManager::show(const std::string& name) {
  if (UIWindow* window = find(name)) window->show();
}
void UIWindowManager::hide(const std::string& name) {
  if (UIWindow* window = find(name)) window->hide();
}
void UIWindowManager::setVisible(const std::string& name, bool visible) {
  if (UIWindow* window = find(name)) window->setVisible(visible);
}

void UIWindowManager::destroyWindow(const std::string& name) { destroyWindow(find(name)); }

// The name is copied first because it belongs to the window, but is still needed to erase the
// entry after the window is destroyed. finalize() runs while the window still exists.
void UIWindowManager::destroyWindow(UIWindow* win) {
  if (!win) return;
  const std::string name = win->windowName;
  win->finalize();
  Destroy(&win->object());
  windowList_.erase(name);
  autoReleaseRes();
}

void UIWindowManager::autoReleaseRes() {
  ++_destroyWinCount;
  const double now = World::Get().RealTime();
  // The count survives this return: if six windows go within 10 seconds, the first one destroyed
  // after the 15 seconds triggers the release.
  if (now - releasedAt_ <= kReleaseSeconds || _destroyWinCount <= kReleaseWindows) return;
  assets::ReleaseUnused();
  releasedAt_ = now;
  _destroyWinCount = 0;
  QVLogger::Log("UIWindowManager AutoReleaseRes");
}

// The stack is cleared last, so states pushed while windows are reset go too.
void UIWindowManager::backToLogin() {
  deleteWindowWhenBackToLogin();
  clearCacheWinInfo();
}

void UIWindowManager::deleteWindowWhenBackToLogin() {
  // Loops over a copy, because destroyWindow() erases from windowList_ and would invalidate the
  // iterator.
  for (const auto& [name, window] : std::unordered_map(windowList_)) {
    if (!window) continue;
    window->resetWhenBackToLogin();
    // Checked again, since the reset may have destroyed the window.
    if (window && window->_beDeleteWhenBackToLogin) destroyWindow(window.get());
  }
}

// --- Windows that hide others

void UIWindowManager::hideOtherWindow(UIWindow* newOpenWin) {
  PATCHABLE(UIWindowManager::hideOtherWindow, newOpenWin);
  for (const auto& [name, window] : std::unordered_map(windowList_)) {
    if (!window || !window->_beHideWhenOtherWindowOpen || !window->isVisible()) continue;
    Log("delWin = " + name);
    // Must come before hide() and Destroy(), while there is still a state to save.
    compareWinType(newOpenWin, window.get());
    window->hide();
    // Destroyed directly, so this does not count toward the release of assets as destroyWindow()
    // does.
    if (window) Destroy(&window->object());
    windowList_.erase(name);
  }
}

// Saves a state only if both windows have a type other than Normal, the types differ and the
// hidden one is not marked IsReadyToHide.
void UIWindowManager::compareWinType(const UIWindow* newOpenWin, UIWindow* hideWin) {
  PATCHABLE(UIWindowManager::compareWinType, maybe(newOpenWin), hideWin);
  if (!newOpenWin || newOpenWin->_winType == WinType::Normal || hideWin->_winType == WinType::Normal) return;
  if (newOpenWin->_winType != hideWin->_winType && !hideWin->IsReadyToHide)
    pushCacheWinInfo(hideWin->saveState());
}

void UIWindowManager::pushCacheWinInfo(const std::shared_ptr<CacheWinInfo>& info) {
  // Null never gets on the stack, so null from popCacheWinInfo() can only mean that it was empty.
  if (!info) return Log("pushCacheWinInfo info = null");
  cacheWinInfos_.push_back(info);
}

std::shared_ptr<CacheWinInfo> UIWindowManager::popCacheWinInfo() {
  if (cacheWinInfos_.empty()) {
    Log("popCacheWinInfo cacheWinInfos_ count = 0");
    return nullptr;
  }
  auto last = cacheWinInfos_.back();
  cacheWinInfos_.pop_back();
  return last;
}

int UIWindowManager::getCacheWinInfoCount() const { return static_cast<int>(cacheWinInfos_.size()); }

void UIWindowManager::clearCacheWinInfo() { cacheWinInfos_.clear(); }

std::shared_ptr<CacheWinInfo> UIWindowManager::resumeCacheWin(UIWindow* win) {
  PATCHABLE(UIWindowManager::resumeCacheWin, win);
  // Set before resumeWin(): should that open a window which hides `win`, compareWinType() will not
  // push `win` again.
  win->IsReadyToHide = true;
  const auto info = popCacheWinInfo();
  if (info) info->resumeWin();
  return info;
}

// --- Parts of windows

Object* UIWindowManager::addSceneObjectToWindowStatic(Object* parent, Object* myObj, int layer,
                                                      const std::string& name, bool needCopy) {
  // With needCopy the original stays where it is; otherwise myObj itself moves below the parent.
  if (myObj && needCopy) myObj = World::Get().Clone(*myObj, nullptr, true);
  if (!myObj) return nullptr;
  myObj->SetParent(parent, false);
  // Unlike setLayer(), this leaves the depth of panels alone, and z is fixed instead of following
  // the layer.
  RaiseDepth(*myObj, layer);
  myObj->SetLocalPosition({0, 0, -10});
  myObj->SetLocalScale({1, 1, 1});
  return myObj;
}

Object* UIWindowManager::addTemplateToWindowStatic(Object* parent, const std::string& path, int layer,
                                                   const std::string& name) {
  return addSceneObjectToWindowStatic(parent, LDUtils::loadTemplate(name, path), layer, name, false);
}

Object* UIWindowManager::addTemplateToWindow(Object* parent, const std::string& path, int layer,
                                             const std::string& name) {
  return addTemplateToWindowStatic(parent, path, layer, name);
}

// A view that scrolls only horizontally gets {6, 0}, one that scrolls only vertically {0, 6}. With
// both directions or neither, the softness stays as it is.
void UIPanelParaSetting::OnCreate() {
  constexpr float kSoftEdge = 6;
  if (!_uiPanel || !_uiScrollView)
    LogError(object().name + " lacks _uiPanel or _uiScrollView");
  else if (_uiScrollView->horizontal != _uiScrollView->vertical)
    _uiPanel->softness = _uiScrollView->horizontal ? Vec2{kSoftEdge, 0} : Vec2{0, kSoftEdge};
  Destroy(this);
}

}  // namespace Lodra
