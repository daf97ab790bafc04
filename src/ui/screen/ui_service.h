// Opens and closes the screens, and knows which are open:
//
//   UIService::Instance()->OpenUI(UIName::UISetUp);
//   if (auto* tip = UIService::Instance()->Open<UIFloatTip>(UIName::UIFloatTip)) tip->Show(text, color);
//
// A screen in the layer InScene replaces the one before it. The layer Fix holds one screen of each name. Pop-ups stack
// up in front of everything else.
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
  void ReadAnew();  // reads templates and fonts again after an update; open screens stay as they are

  // --- Opening. Returns null when there is no such screen, and when it closed itself at once. The data depends on the
  // screen.
  UIBase* OpenUI(UIName name, const Value::List& data = {});
  // Also changes the scene behind the screen, after this frame.
  UIBase* OpenUI(UIName name, std::shared_ptr<ISceneState> scene, const Value::List& data = {});
  template <class T>
  T* Open(UIName name, const Value::List& data = {}) {
    return dynamic_cast<T*>(OpenUI(name, data));
  }

  // --- Closing. A screen that is not open is ignored.
  void CloseUI(UIName name);  // not pop-ups
  void CloseUI(UIBase* screen);
  void ClosePop(UIName name);  // all of that name
  void CloseAllPop();
  void CloseOfRoom();  // closes what belongs to the room that the player leaves
  void CloseOfMenu();  // closes the menu, and what the player has opened from it
  void LetPlayerGo();  // closes everything that holds the player, because the hero is dead
  void CloseAll();
  void DestroyLastUI(UIFormMode mode);  // closes the screen in the layer InScene; other modes do nothing

  // --- What is open
  UIBase* GetUIBaseByName(UIName name);  // not pop-ups; null when it is not open
  bool IsOpened(UIName name);            // not pop-ups
  bool IsPopOpened(UIName name);
  static bool IsGlobalOpened();  // true while a lesson or a question is in front of everything else
  // True when the screen gets keys and clicks: no open screen in front of it keeps them.
  bool IsInFront(const UIBase& screen) const;
  bool HasFuntionUIOpened();  // true while a screen holds the player
  bool HasOtherFuntionUIOpened(UIName self);
  // Gives the player control of the characters again, unless a screen still holds him.
  void AllowPlayerInput();
  void AllowPlayerInput(UIName self);  // ignores that screen

  // True when a developer panel or a button of a screen is at that pixel.
  static bool CheckUIOver(Vec2 position);
  static bool IsPointerOverSceneObject(Vec2 position);

  // --- In front of all screens: the story's black cover and its snow, as on a television. `alpha` is for the snow.
  void ShowFade(MotionMask action, bool hideLoading, float alpha);

  // --- Short messages
  Ref<UINetWaiting> _NetWaiting;  // null until one is created
  void ShowNetWaiting(bool showText);
  void HideNetWaiting();
  // Shows a question; without a cancel action there is only one answer.
  void ShowGlobalTip(const std::string& title, const std::string& text, std::function<void()> confirm,
                     std::function<void()> cancel = nullptr, bool center = false,
                     const std::string& picture = "");
  // A message in the player's language: texts of the tables, or their numbers.
  void ShowMessage(const auto& title, const auto& text) {
    ShowGlobalTip(Say(title), Say(text), nullptr, nullptr, true);
  }
  // Shows what the player got; `confirm` runs when it has been read.
  void ShowGlobalItem(const std::vector<std::shared_ptr<ItemData>>& items, const std::string& title,
                      std::function<void()> confirm);
  // Shows a tip that disappears by itself; uniqueId selects its colour.
  void ShowFloatText(const std::string& text, int uniqueId);

  // --- Parts of screens
  Object* CreateFrame(Object* parent);
  Object* CreateMask(Object* parent);
  // Takes the shade of a screen that closes as the next one opens, and removes it while that one's fades in. Otherwise,
  // the game would light up between them.
  void FadeMask(Object& mask, int depth, float seconds);
  // Copies a template of the UI folder to the parent's place and size. When there is none, it logs that and returns
  // null.
  Object* CreatePart(const std::string& name, Object* parent);
  Object* GetUIRootChild(const std::string& name);
  Object* UiRoot() const;  // null before Init

  UIBase* FindOpen(auto test) const {  // also takes a member, such as &UIBase::asks
    for (const Ref<UIBase>& screen : open_)
      if (screen && std::invoke(test, *screen)) return screen.get();
    return nullptr;
  }

 private:
  friend class UIBase;
  void LoadFonts();
  std::shared_ptr<Template> LoadTemplate(const std::string& name);
  UIBase* MakeScreen(UIName name);
  void Place(UIBase& screen);   // in its layer
  bool Forget(UIBase& screen);  // false when it is not open
  void CloseEvery(std::function<bool(const UIBase&)> test);

  std::unordered_map<std::string, std::shared_ptr<Template>> CacheUI;
  std::vector<Ref<UIBase>> open_;  // in order of opening
  int fixDepth = 1000, popDepth = 2000;
  Ref<Object> uiRoot_, fade_;
  std::vector<std::shared_ptr<Font>> fonts;
};
extern template class SingletonComponent<UIService>;

}  // namespace QV
