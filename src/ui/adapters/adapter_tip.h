// Hints that say which keys do what. Of the children "触控", "手柄" and "键鼠", only the one for the device in use shows.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class AdapterTip : public Component {
 public:
  RECORD(AdapterTip)

  Ref<Object> tipGo;  // the child that shows
  bool inited = false;

  void Init();
  void OnUpdate() override;  // follows the device

 private:
  void NameButtons();
  bool nowHandlerActive = false;
  std::vector<std::string> forXbox_, shown_;  // the texts of the pad's labels, once a PS4 pad has been used
};

}  // namespace QV
