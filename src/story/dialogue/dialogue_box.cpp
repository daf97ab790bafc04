#include "story/dialogue/dialogue_box.h"

#include "actors/character.h"
#include "engine/core/world.h"
#include "engine/ui/screen_root.h"
#include "fx/scene_camera_mgr.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr Vec2 kRiseSpeed{70, 1};
constexpr float kRiseUnit = 0.002f;

// Converts a world position to screen coordinates; null without a room's camera or a screen.
std::optional<Vec3> ToScreen(Vec3 world) {
  const SceneCameraMgr* cameras = GameFacade::GetCameraMgr();
  const ScreenRoot* screens = ScreenRoot::Get();
  if (!cameras || !cameras->mainCamera || !screens) return std::nullopt;
  return screens->FromWorld(*cameras->mainCamera, world);
}

}  // namespace

void DialogueBox::Show(int character, const std::string& text, float waitTime) {
  characterId = character;
  const Character* speaker = GameFacade::GetMapMgr()->FoundCharacter(characterId);
  if (!speaker || !speaker->modelHead) return;
  characterTransform = speaker->modelHead;
  if (const auto place = ToScreen(characterTransform->position())) object().SetPosition(*place);
  init = true;
  Show(text, waitTime);
}

void DialogueBox::LoadWords(const std::string& str) {
  WordBox::LoadWords(str);
  Run(MoveWithSpd(kRiseSpeed));
}

void DialogueBox::SideUp() {
  now = 0;
  Run(MoveWithSpd(kRiseSpeed));
}

Routine DialogueBox::MoveWithSpd(Vec2 speed) {
  for (now = 0; now < startTime; now += FrameTime() * speed.y) {
    object().SetPosition(object().position() + Vec3{0, speed.x * kRiseUnit * FrameTime(), 0});
    co_await NextFrame{};
  }
}

void DialogueBox::OnUpdate() {
  if (!init || !characterTransform) return;
  const Vec3 place = object().position();
  if (const auto head = ToScreen(characterTransform->position()))
    object().SetPosition({head->x, place.y, place.z});
}

}  // namespace QV
