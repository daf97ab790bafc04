// A part of the screen that lies over the fight: missions, the small map, bars, news. Whoever hides it says why, and takes
// back only that: it is seen when no reason is left.
//
//   missions->Show(false, OverFight::kAiming);   …   missions->Show(true, OverFight::kAiming);
//
// It is hidden by its scale, so what stands on it goes on.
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

  // Why
  static constexpr const char *kScreens = "界面", *kNoFight = "战斗", *kStoppedTime = "时停",
                              *kAiming = "瞄准", *kNews = "消息", *kBoss = "头目", *kPrompt = "提示";

  void Show(bool shown, const std::string& why = "");
  bool IsShown() const;

  // What it takes of the room's plane at that z; nothing while nothing of it is seen.
  std::optional<Rect> Area(const Camera& camera, float z) const;
  // Of every one of them. Bubbles keep clear.
  static std::vector<Rect> Areas(const Camera& camera, float z);

  void OnEnable() override;
  void OnDisable() override;

 private:
  std::set<std::string> hiddenFor_;
};

}  // namespace QV
