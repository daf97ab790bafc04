// The screens: which are open, and where they are under the player's pointer.
#pragma once

#include <memory>

#include "data/enums/screens.h"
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
};

}  // namespace QV
