// Texts that follow characters on the screen, drift ever faster, and fade. Stands on the scene object "Canvas/Hud".
#pragma once

#include <string>
#include <vector>

#include "engine/assets/template.h"
#include "engine/core/patch.h"
#include "ui/hud/hud_text.h"

namespace engine {
class Camera;
}

namespace QV {

class HudManager : public Component {
 public:
  Ref<Object> CanvasParent;                // of the texts
  std::shared_ptr<Template> TextTemplate;  // of one; has a HudText
  float FadeSpeed = 70;                    // percent a second
  float FloatingSpeed = 0.5f;
  float HideDistance = 100, MaxViewAngle = 60;  // of whom it follows, from the camera; beyond them it stays
  bool DestroyTextOnDeath = true;               // of whom it follows
  RECORD(HudManager, CanvasParent, TextTemplate, FadeSpeed, FloatingSpeed, HideDistance, MaxViewAngle,
         DestroyTextOnDeath)

  static std::vector<Ref<HudText>> texts;  // of all managers
  Ref<Camera> MCamera;                     // none: the main one, from the first text on
  Camera* m_Cam();

  void NewText(const std::string& text, Object* trans);
  void NewText(const std::string& text, Object* trans, HudGuidance place);
  void NewText(const std::string& text, Object* trans, const Color& color);
  // The acceleration is what it starts with; it grows by the factor each second.
  void NewText(const std::string& text, Object* trans, const Color& color, int size, float speed,
               float yAcceleration, float yAccelerationScaleFactor, HudGuidance movement);

  int ScreenPosition(const Object* t);  // how high it stands on the screen, in pixels

  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  void Drift(HudText& text);
  void Place(HudText& text);
};

}  // namespace QV
