// The screens: which are open, and where they are under the player's pointer.
#pragma once

#include <memory>
#include <string>

#include "data/enums/screens.h"
#include "engine/math/vector.h"
#include "framework/singleton.h"

namespace QV {

class ISceneState;

class UIService : public SingletonComponent<UIService> {
 public:
  RECORD(UIService)

  void Init();
  // Opens the screen; what it is given depends on the screen.
  void OpenUI(UIName name, const Value::List& data = {});
  // Also changes the scene behind it, after this frame.
  void OpenUI(UIName name, std::shared_ptr<ISceneState> scene, const Value::List& data = {});
  void CloseUI(UIName name);  // if it is open
  // A tip that goes by itself, in the colour of that number.
  void ShowFloatText(const std::string& text, int uniqueId);

  static bool IsGlobalOpened();  // a lesson or a question stands before everything else
  // A pointer at that pixel is meant for a developer panel or, in touch mode, for a screen.
  static bool CheckUIOver(Vec2 position);
};

}  // namespace QV
