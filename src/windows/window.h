// Windows for scripts. The game's own screens are not windows: a program that wants to manage windows by name adds a
// UIWindowManager to its Game. A hidden window stays loaded.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/texture.h"
#include "engine/ui/tween.h"
#include "framework/names.h"

namespace Lodra {

NAMED_ENUM(WinType, Normal = 0, Type1, Type2)
NAMED_ENUM(WinOpenAnimType, None = 0, Pop, Animator)

class UIObject : public Component {
 public:
  WinOpenAnimType _winOpenAnimType = WinOpenAnimType::None;
  RECORD(UIObject, _winOpenAnimType)

  Ref<AlphaTween> _openTa;
  Ref<ScaleTween> _openTs;

  virtual void show();
  virtual void hide();
  virtual void onOpenAnimFinishedCallback();
  virtual void onMaskClose();

  void createPopAnim();  // the window grows slightly beyond its size, then shrinks to it
  void playPopAnim();
  void setWinAnimIgnoreTimeScale(bool isIgnore);
  void onOpenAnimFinished();

  void OnCreate() override;
};

// The state of a hidden window, to restore it later.
struct CacheWinInfo {
  WinType _winType = WinType::Normal;
  std::any _cacheWinStateInfo;
  std::function<void(CacheWinInfo&)> _resume;
  void resumeWin();
};

class UIWindow : public UIObject {
 public:
  // Hidden and destroyed when a window with _hideOtherWindowWhenShow opens.
  bool _beHideWhenOtherWindowOpen = false;
  bool _hideOtherWindowWhenShow = false;
  bool _beDeleteWhenBackToLogin = true;  // false: only hidden
  bool _isHide3DObjectWhenVisible = false;
  bool _customSet3DObjectVisible = false;  // the window hides the world itself
  WinType _winType = WinType::Normal;      // a window hidden by one of another type can be restored
  std::vector<std::shared_ptr<Atlas>> atlas_;
  RECORD(UIWindow, _beHideWhenOtherWindowOpen, _hideOtherWindowWhenShow, _beDeleteWhenBackToLogin,
         _isHide3DObjectWhenVisible, _customSet3DObjectVisible, _winType, atlas_)

  std::string windowName;
  bool IsReadyToHide = false;  // true: its state is not saved

  void show() override;
  void hide() override;
  virtual void show(CacheWinInfo& info);
  virtual void JumpNextViwe();
  virtual void realHide();
  virtual void setVisible(bool visible);
  virtual bool isVisible() const;
  virtual void resetWhenBackToLogin();
  virtual std::shared_ptr<CacheWinInfo> saveState();  // null: no state to restore
  virtual void regEvent();
  virtual void removeEvent();
  virtual void finalize();

  void showTimeBegin();
  void setShowTimeBegin(float time);
  void showTimeEnd();  // shows and logs a message when opening took more than a second
  std::shared_ptr<Atlas> getTemplateUIAtlas(const std::string& atlasName) const;
  std::shared_ptr<Atlas> getTemplateUIAtlas(int index) const;

  void OnCreate() override;
  void OnDestroy() override;

 protected:
  bool visible_ = false;
  float _showBeginTime = 0;
};

}  // namespace Lodra
