/*
 * Shows texts over objects and moves them each frame. NewText fills a copy of the template and
 * adds it to a list that all managers share; OnLateUpdate then fades, drifts and places each entry
 * until it is transparent or its object is gone. The position is worked out anew from the object
 * and the drift so far, so a text keeps up with both object and camera.
 */
#include "ui/hud/hud_manager.h"

#include "actors/character.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/ui/screen_root.h"

namespace QV {

REGISTER(HudText)

std::vector<Ref<HudText>> HudManager::texts;
static const PerRun perRun(HudManager::texts);
static const CanBeEmpty optionalRoot(HudText::description(), {"LayoutRoot"});

namespace {

constexpr Color kWhite;
constexpr int kFontSize = 8;
constexpr float kSpeed = 20, kSpeedGrowth = 2.2f;
constexpr float kDriftUnit = 0.25f;
// Drift uses the value of HudGuidance as an index, so the order here must follow the enum.
constexpr Vec2 kDirections[] = {{0, 1},  {0, -1}, {-1, 0},  {1, 0},  // by HudGuidance: up, down, left, right,
                                {-1, 1}, {1, 1},  {-1, -1}, {1, -1}};  // and between them

struct Body {
  Vec3 bottom, top;
};

// Returns where an object begins and ends. A character's collider is only as high as his feet, so his head counts, too.
Body BodyOf(const Object& object) {
  // An object with neither a collider nor a Character keeps a height of 0, and Drift then leaves
  // its text in place.
  Body body{object.position(), object.position()};
  if (const auto* collider = object.Get<Collider>()) {
    const Rect box = collider->Bounds();
    body.bottom = {box.Center().x, box.y, object.position().z};
    body.top = {box.Center().x, box.y + box.height, object.position().z};
  }
  if (const auto* character = object.Get<Character>())
    body.top.y = std::max(body.top.y, character->GetTipPos().y);
  return body;
}

void Remove(const Ref<HudText>& text) {
  if (text) Destroy(&text->object());
}

}  // namespace

Camera* HudManager::m_Cam() {
  if (!MCamera) MCamera = Camera::Main();
  return MCamera.get();
}

void HudManager::NewText(const std::string& text, Object* trans) { NewText(text, trans, HudGuidance::Up); }

void HudManager::NewText(const std::string& text, Object* trans, HudGuidance place) {
  NewText(text, trans, kWhite, kFontSize, kSpeed, 0, kSpeedGrowth, place);
}

// Coloured texts start with a vertical quickness of 1 and rise at once, while the white ones above
// start at 0 and gather speed.
void HudManager::NewText(const std::string& text, Object* trans, const Color& color) {
  NewText(text, trans, color, kFontSize, kSpeed, 1, kSpeedGrowth, HudGuidance::Up);
}

void HudManager::NewText(const std::string& text, Object* trans, const Color& color, int size, float speed,
                         float yAcceleration, float yAccelerationScaleFactor, HudGuidance movement) {
  Object* made = trans && TextTemplate ? TextTemplate->Make(CanvasParent.get()) : nullptr;
  auto* shown = made ? made->Get<HudText>() : nullptr;
  if (!shown) return LogOnce("Nothing to show a text over a head with.");
  shown->m_Speed = speed;
  shown->m_Color = color;
  // Translated once, here: a text already on the screen keeps its language.
  shown->m_text = LocalizationService::Instance()->Translate(text);
  shown->m_Transform = trans;
  shown->m_Size = size;
  shown->movement = movement;
  shown->Yquickness = yAcceleration;
  shown->YquicknessScaleFactor = yAccelerationScaleFactor;
  texts.emplace_back(shown);
}

int HudManager::ScreenPosition(const Object* t) {
  const Camera* camera = m_Cam();
  if (!camera || !t) return 0;
  const Body body = BodyOf(*t);
  // The height shrinks with the distance from the camera, and Drift scales its steps by it.
  return static_cast<int>(camera->WorldToScreen(body.top).y - camera->WorldToScreen(body.bottom).y);
}

void HudManager::OnLateUpdate() {
  if (!m_Cam()) return;
  for (std::size_t i = 0; i < texts.size();) {
    const Ref<HudText> text = texts[i];
    const bool isLeft = !text || !text->m_Transform;  // the followed object is gone
    if (!isLeft) Drift(*text);
    if (!isLeft && text->m_Color.a > 0) {
      Place(*text);
      ++i;
      continue;
    }
    // A faded text is always destroyed. One whose object is gone may stay on the screen if
    // DestroyTextOnDeath is off, but it leaves the list and no longer moves or fades.
    if (!isLeft || DestroyTextOnDeath) Remove(text);
    // The next text moves into place i, which is why i does not advance here.
    texts.erase(texts.begin() + static_cast<std::ptrdiff_t>(i));
    if (isLeft) return;  // the others wait for the next frame
  }
}

void HudManager::Drift(HudText& text) {
  // At a FadeSpeed of 70, alpha falls by 0.7 per second, so an opaque text lasts about 1.4
  // seconds.
  text.m_Color.a -= FrameTime() * FadeSpeed / 100;
  if (text.LayoutRoot) text.LayoutRoot->alpha = std::max(text.m_Color.a, 0.0f);
  text.Yquickness += FrameTime() * text.YquicknessScaleFactor;

  const auto height = static_cast<float>(ScreenPosition(text.m_Transform.get()));
  // An object 200 pixels high gives 200 * 0.5 * 0.25 = 25 pixels per second at the default speed.
  // Yquickness multiplies only the vertical part.
  const float way = FrameTime() * FloatingSpeed * height * kDriftUnit;
  const Vec2 to = kDirections[static_cast<int>(text.movement)];
  text.Xcountervail += to.x * way;
  text.Ycountervail += to.y * way * text.Yquickness;
}

// Relies on OnLateUpdate having checked the camera and the followed object.
void HudManager::Place(HudText& text) {
  const Camera& camera = *m_Cam();
  const ScreenRoot* screens = ScreenRoot::Get();
  if (!screens) return;
  const Vec3 top = BodyOf(*text.m_Transform).top, way = top - camera.object().position();
  // This is the cosine of the angle to the z axis. With a limit of 60 degrees it must be at least
  // 0.5: a way of (6, 0, 8) gives 0.8 and passes, (9, 0, 3) gives about 0.32 and does not. The
  // lower limit on the length avoids a division by zero.
  const float ahead = way.z / std::max(way.Length(), 0.001f);  // the camera looks along z
  if (way.Length() > HideDistance || ahead < std::cos(MaxViewAngle * kDegrees)) return;

  Label& label = *text.m_Text;
  label.text = text.m_text;
  label.fontSize = static_cast<float>(text.m_Size);
  label.color = text.m_Color;
  // The label's height is read after its text and font size are set, since it depends on them. It
  // lifts the text by its own height.
  const Vec2 drift{text.Xcountervail, text.Ycountervail + label.Height() / screens->UnitsPerPixel()};
  text.object().SetPosition(screens->FromPixel(camera.WorldToScreen(top).XY() + drift));
}

void HudManager::OnDisable() {
  // The list is emptied before the objects go. As it is shared, the texts of other managers go,
  // too.
  for (const Ref<HudText>& text : std::exchange(texts, {})) Remove(text);
}

}  // namespace QV
