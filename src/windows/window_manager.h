// Manages windows by name. Each is placed below the anchor of its type, at the depth of its layer. All anchors are below
// the scene object "UISystem"; without that object there are no windows.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/ui/screen_root.h"
#include "engine/ui/scroll_view.h"
#include "framework/sub_system.h"
#include "windows/window.h"

namespace Lodra {

class GuideObject;

NAMED_ENUM(UI_LAYER, CHAR_NAME = -50, MAIN_UI = 0, SECONDARY_UI = 101, SECONDARYPOINT = 122, THIRD_UI = 201,
           FOURTHUI = 251, COMMON_UI = 301, TOOLTIP = 351, SYSTEMNEWS = 401, GUIDE = 451, MOVIE = 501,
           WAITING = 551, LOADING = 601, SYSTEMTIP = 651)
NAMED_ENUM(UI_TYPE, COMMON = 0, LOGIN, MAIN, Movie)

// For scripts: the entry is kept, but never loaded.
struct WindowLoadingData {
  std::string name, path;
  UI_LAYER layer = UI_LAYER::MAIN_UI;
  UI_TYPE ui_type = UI_TYPE::COMMON;
  std::string resName;
};

class UIWindowManager : public IGameSubSystem {
 public:
  UIWindowManager();
  ~UIWindowManager() override;
  static UIWindowManager* getInstance();  // the last one created, or null

  void init() override;

  // --- Windows
  UIWindow* setWindow(const std::string& name, Object* go, UI_LAYER layer, UI_TYPE ui_type);
  UIWindow* loadWindowSync(const std::string& winName, const std::string& srcName, UI_LAYER layer,
                           UI_TYPE ui_type);
  void addToLoadingList(const std::string& name, const std::string& path, const std::string& resName,
                        bool isInAssetList, UI_LAYER layer, UI_TYPE ui_type);
  UIWindow* find(const std::string& name) const;  // or null
  void show(const std::string& name);
  void hide(const std::string& name);
  void setVisible(const std::string& name, bool visible);
  void destroyWindow(const std::string& name);
  void destroyWindow(UIWindow* win);
  void backToLogin();

  // --- Windows that hide others, and restoring the hidden ones
  void hideOtherWindow(UIWindow* newOpenWin);
  void compareWinType(const UIWindow* newOpenWin, UIWindow* hideWin);
  void pushCacheWinInfo(const std::shared_ptr<CacheWinInfo>& info);
  std::shared_ptr<CacheWinInfo> popCacheWinInfo();
  int getCacheWinInfoCount() const;
  void clearCacheWinInfo();
  std::shared_ptr<CacheWinInfo> resumeCacheWin(UIWindow* win);

  // --- Roots of windows
  void setLayer(Object* go, UI_LAYER layer);
  void setMainUIWindowVisible(bool visible);
  bool isMainUIWindowVisible() const;
  void setUISystemVisible(bool visible);
  Object* getUISystem() const;
  Object* getMainUIPanel() const;
  Object* getTempParentUI() const;
  ScreenRoot* getUIRoot() const;
  float getCurWinLoadingProgress() const;  // always 0
  GuideObject* findGuideObject(const std::string& str) const;

  // --- Parts of windows
  Object* addTemplateToWindow(Object* parent, const std::string& path, int layer, const std::string& name);
  static Object* addTemplateToWindowStatic(Object* parent, const std::string& path, int layer,
                                           const std::string& name);
  static Object* addSceneObjectToWindowStatic(Object* parent, Object* myObj, int layer,
                                              const std::string& name, bool needCopy);

 private:
  void loadMainUI();
  void autoReleaseRes();
  void deleteWindowWhenBackToLogin();

  static inline UIWindowManager* instance_ = nullptr;
  Ref<Object> UISystem_, mainUIPanel_, _tempParentUI, mainUIWindow_, commonUIAnchor_, loginUIAnchor_,
      moviePanel_;
  Ref<ScreenRoot> uiRoot_;
  std::unordered_map<std::string, Ref<UIWindow>> windowList_;
  std::unordered_map<std::string, WindowLoadingData> _loadList;
  std::vector<std::shared_ptr<CacheWinInfo>> cacheWinInfos_;
  double releasedAt_ = 0;
  int _destroyWinCount = 0;
};

// Gives a scrolling panel soft edges in its scroll direction, then removes itself.
class UIPanelParaSetting : public Component {
 public:
  Ref<Panel> _uiPanel;
  Ref<ScrollView> _uiScrollView;
  RECORD(UIPanelParaSetting, _uiPanel, _uiScrollView)
  void OnCreate() override;
};

}  // namespace Lodra
