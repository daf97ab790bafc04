// Opens and closes the screens, and knows which are open:
//
//   UIService::Instance()->OpenUI(UIName::UISetUp);
//   if (auto* tip = UIService::Instance()->Open<UIFloatTip>(UIName::UIFloatTip)) tip->Show(text, color);
//
// A screen of the layer InScene replaces the one before it; of each in the layer Fix there is one; pop-ups pile up
// before everything else.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/enums/names.h"
#include "engine/assets/template.h"
#include "engine/ui/font.h"
#include "framework/singleton.h"
#include "ui/screen/ui_base.h"

namespace QV {

class ISceneState;
class UINetWaiting;
struct ItemData;

class UIService : public SingletonComponent<UIService> {
 public:
  RECORD(UIService)

  static inline bool IsDialogOpen = false, IsWeatherOpen = false;

  void Init();
  void ReadAnew();  // templates and fonts: an update brought others. What is open stays as it is

  // --- Opening. Null when there is no such screen, and when it closed itself at once. What a screen is given
  // depends on the screen.
  UIBase* OpenUI(UIName name, const Value::List& data = {});
  // Also changes the scene behind it, after this frame.
  UIBase* OpenUI(UIName name, std::shared_ptr<ISceneState> scene, const Value::List& data = {});
  template <class T>
  T* Open(UIName name, const Value::List& data = {}) {
    return dynamic_cast<T*>(OpenUI(name, data));
  }

  // --- Closing. What is not open stays so.
  void CloseUI(UIName name);  // not pop-ups
  void CloseUI(UIBase* screen);
  void ClosePop(UIName name);  // all of that name
  void CloseAllPop();
  void CloseOfRoom();  // which the player leaves
  void LetPlayerGo();  // everything that holds him: he is dead
  void CloseAll();
  void DestroyLastUI(UIFormMode mode);  // the one in the layer InScene

  // --- What is open
  UIBase* GetUIBaseByName(UIName name);  // not pop-ups; null when it is not open
  bool IsOpened(UIName name);            // not pop-ups
  bool IsPopOpened(UIName name);
  static bool IsGlobalOpened();  // a lesson or a question stands before everything else
  // The keys are its own: no screen before it keeps them, and none came or went with the key just pressed.
  bool IsInFront(const UIBase& screen) const;
  bool HasFuntionUIOpened();  // one that holds the player
  bool HasOtherFuntionUIOpened(UIName self);
  // The player's hands on the characters again, unless a screen still holds them.
  void AllowPlayerInput();
  void AllowPlayerInput(UIName self);  // that screen does not count

  // A pointer at that pixel is meant for a developer panel or for a button of a screen.
  static bool CheckUIOver(Vec2 position);
  static bool IsPointerOverSceneObject(Vec2 position);

  // --- Before all screens: the story's black cover and its snow. The alpha is the snow's.
  void ShowFade(MotionMask action, bool hideLoading, float alpha);

  // --- Short messages
  Ref<UINetWaiting> _NetWaiting;  // null until somebody places one
  void ShowNetWaiting(bool showText);
  void HideNetWaiting();
  // A question; without a cancel action there is only one answer.
  void ShowGlobalTip(const std::string& title, const std::string& text, std::function<void()> confirm,
                     std::function<void()> cancel = nullptr, bool center = false,
                     const std::string& picture = "");
  // A message in the player's language: texts of the tables, or their numbers.
  void ShowMessage(const auto& title, const auto& text) {
    ShowGlobalTip(Say(title), Say(text), nullptr, nullptr, true);
  }
  // What the player got; confirmed when it has been read.
  void ShowGlobalItem(const std::vector<std::shared_ptr<ItemData>>& items, const std::string& title,
                      std::function<void()> confirm);
  // A tip that goes by itself, in the colour of that number.
  void ShowFloatText(const std::string& text, int uniqueId);

  // --- Parts of screens
  Object* CreateFrame(Object* parent);
  Object* CreateMask(Object* parent);
  // A copy of a template of the UI folder, at its parent's own place and size. Null, logged, when there is none.
  Object* CreatePart(const std::string& name, Object* parent);
  Object* GetUIRootChild(const std::string& name);
  Object* UiRoot() const;  // null before Init

  UIBase* FindOpen(auto test) const {  // by a switch, too: &UIBase::asks
    for (const Ref<UIBase>& screen : open_)
      if (screen && std::invoke(test, *screen)) return screen.get();
    return nullptr;
  }

 private:
  friend class UIBase;
  void LoadFonts();
  std::shared_ptr<Template> LoadTemplate(const std::string& name);
  UIBase* MakeScreen(UIName name);
  void Place(UIBase& screen);          // in its layer
  bool Forget(UIBase& screen);         // false when it is not open
  void CloseEvery(std::function<bool(const UIBase&)> test);

  std::unordered_map<std::string, std::shared_ptr<Template>> CacheUI;
  std::vector<Ref<UIBase>> open_;  // in the order they were opened
  int fixDepth = 1000, popDepth = 2000;
  std::uint64_t keysGivenOn_ = 0;  // the frame in which a screen that keeps them opened or closed
  Ref<Object> uiRoot_, fade_;
  std::vector<std::shared_ptr<Font>> fonts;
};

}  // namespace QV
