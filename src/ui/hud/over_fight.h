// A part of the screen that lies over the fight: missions, the small map, bars, news. Whoever hides it says why, and takes
// back only that: it is seen when no reason is left. While it lies before somebody who fights, it fades; before a door, a
// chest or a person half as much. A mouse then reaches who is behind.
//
//   missions->Show(false, OverFight::kAiming);   …   missions->Show(true, OverFight::kAiming);
//
// It is hidden by its scale, so what stands on it goes on.
#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/ui/panel.h"
#include "framework/names.h"

namespace engine {
class Camera;
}

namespace QV {

class OverFight : public Component {
 public:
  float faded = 0.2f;  // what is left of it then
  RECORD(OverFight, faded)

  // Why
  static constexpr const char *kScreens = "界面", *kNoFight = "战斗", *kStoppedTime = "时停",
                              *kAiming = "瞄准", *kNews = "消息", *kBoss = "头目", *kPrompt = "提示";

  void Show(bool shown, const std::string& why = "");
  bool IsShown() const;

  // What it takes of the room's plane at that z; nothing while nothing of it is seen.
  std::optional<Rect> Area(const Camera& camera, float z) const;
  // Of every one of them. Bubbles keep clear.
  static std::vector<Rect> Areas(const Camera& camera, float z);

  void OnLateUpdate() override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  float Wanted() const;  // what should be left of it now
  std::set<std::string> hiddenFor_;
  float wanted_ = 1;
};

}  // namespace QV
