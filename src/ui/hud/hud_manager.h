// Manages texts that follow characters on the screen, drift ever faster, and fade. A component of the scene object
// "Canvas/Hud".
#pragma once

#include <string>
#include <vector>

#include "engine/assets/template.h"
#include "ui/hud/hud_text.h"

namespace engine {
class Camera;
}

namespace QV {

class HudManager : public Component {
 public:
  Ref<Object> CanvasParent;                // parent of the texts
  std::shared_ptr<Template> TextTemplate;  // template of a text; has a HudText
  float FadeSpeed = 70;                    // percent per second
  float FloatingSpeed = 0.5f;
  float HideDistance = 100, MaxViewAngle = 60;  // distance and degrees from the camera; a text stays beyond
  bool DestroyTextOnDeath = true;               // removes a text when the object that it follows is gone
  RECORD(HudManager, CanvasParent, TextTemplate, FadeSpeed, FloatingSpeed, HideDistance, MaxViewAngle,
         DestroyTextOnDeath)

  static std::vector<Ref<HudText>> texts;  // of all managers
  Ref<Camera> MCamera;                     // null until first used, then the main camera
  Camera* m_Cam();

  void NewText(const std::string& text, Object* trans);
  void NewText(const std::string& text, Object* trans, HudGuidance place);
  void NewText(const std::string& text, Object* trans, const Color& color);
  // yAcceleration is the initial value; it grows by yAccelerationScaleFactor each second.
  void NewText(const std::string& text, Object* trans, const Color& color, int size, float speed,
               float yAcceleration, float yAccelerationScaleFactor, HudGuidance movement);

  int ScreenPosition(const Object* t);  // its height on the screen, in pixels

  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  void Drift(HudText& text);
  void Place(HudText& text);
};

}  // namespace QV
