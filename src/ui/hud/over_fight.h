// A part of the screen that covers the fight: missions, the small map, bars, news. It is hidden for named reasons, and
// shows again when all of them are taken back.
//
//   missions->Show(false, OverFight::kAiming);   …   missions->Show(true, OverFight::kAiming);
//
// Only its scale is changed, so the object stays active while hidden.
#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "framework/names.h"

namespace engine {
class Camera;
}

namespace QV {

class OverFight : public Component {
 public:
  RECORD(OverFight)

  // Reasons to hide it.
  static constexpr const char *kScreens = "界面", *kNoFight = "战斗", *kStoppedTime = "时停",
                              *kAiming = "瞄准", *kNews = "消息", *kPrompt = "提示";

  void Show(bool shown, const std::string& why = "");
  bool IsShown() const;

  // Returns the area that it covers in the room's plane at that z; null while it is hidden.
  std::optional<Rect> Area(const Camera& camera, float z) const;
  // Returns the areas of all visible parts. Speech bubbles avoid them.
  static std::vector<Rect> Areas(const Camera& camera, float z);

  void OnEnable() override;
  void OnDisable() override;

 private:
  std::set<std::string> hiddenFor_;
};

}  // namespace QV
