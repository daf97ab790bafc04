#include "ui/hud/over_fight.h"

#include "data/config/qv_config.h"
#include "enemies/enemy.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "engine/ui/pointer.h"
#include "engine/ui/screen_root.h"
#include "engine/ui/widget.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/interaction/player_event_listener.h"
#include "story/npc/npc.h"
#include "ui/screen/widgets.h"
#include "world/door_character.h"
#include "world/resource_character.h"

namespace QV {

REGISTER(OverFight)

namespace {

constexpr float kFadeTime = 0.2f;  // seconds
constexpr int kLooksEvery = 6;     // frames
constexpr float kTallest = 5;      // whose feet are further below is not hidden
constexpr float kLeastHeight = 1;  // of things without a head
constexpr float kSign = 0.5f;      // height of what says how to use a thing

std::vector<Ref<OverFight>> parts;  // all that are enabled

bool Fights(const Character* who) {
  return dynamic_cast<const Hero*>(who) || dynamic_cast<const Enemy*>(who);
}

// A door, what may be worth a look, or somebody to talk to.
bool IsPlace(const Character* who) {
  const auto* chest = dynamic_cast<const ResourceCharacter*>(who);
  return dynamic_cast<const DoorCharacter*>(who) || dynamic_cast<const NPC*>(who) ||
         (chest && chest->IsShown());
}

}  // namespace

void OverFight::OnCreate() {
  PATCHABLE(OverFight::OnCreate);
  object().GetOrAdd<Panel>();
}

void OverFight::OnEnable() {
  PATCHABLE(OverFight::OnEnable);
  parts.push_back(this);
}

void OverFight::OnDisable() {
  PATCHABLE(OverFight::OnDisable);
  std::erase_if(parts, [this](const auto& one) { return !one || one == this; });
}

void OverFight::Show(bool shown, const std::string& why) {
  PATCHABLE(OverFight::Show, shown, why);
  if (shown)
    hiddenFor_.erase(why);
  else
    hiddenFor_.insert(why);
  SetScale(object(), IsShown() ? 1 : 0);
}

bool OverFight::IsShown() const {
  PATCHABLE(OverFight::IsShown);
  return hiddenFor_.empty();
}

std::optional<Rect> OverFight::Area(const Camera& camera, float z) const {
  PATCHABLE(OverFight::Area, camera, z);
  const ScreenRoot* screens = ScreenRoot::Get();
  if (!screens || IsFlat(object())) return std::nullopt;
  std::optional<Rect> all;
  for (const auto* widget : object().InChildren<Widget>()) {
    const Rect box = widget->Box();
    const auto inRoom = [&](Vec2 corner) {
      const Vec2 place = camera.ScreenToPlane(screens->ToPixel(widget->object().ToWorld(corner)), z).XY();
      return Rect{place.x, place.y, 0, 0};
    };
    const Rect one = Around(inRoom({box.x, box.y}), inRoom({box.x + box.width, box.y + box.height}));
    all = all ? Around(*all, one) : one;
  }
  return all;
}

std::vector<Rect> OverFight::Areas(const Camera& camera, float z) {
  PATCHABLE_STATIC(OverFight::Areas, camera, z);
  std::vector<Rect> all;
  for (const Ref<OverFight>& part : parts)
    if (const auto area = part ? part->Area(camera, z) : std::nullopt) all.push_back(*area);
  return all;
}

float OverFight::Wanted() const {
  PATCHABLE(OverFight::Wanted);
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const Camera* camera = Camera::Main();
  const auto area = hero && camera ? Area(*camera, hero->object().position().z) : std::nullopt;
  if (!area) return 1;
  const InteractiveEvent* sign = PlayerEventListener::GetCurrentEvent();
  bool hidesFighter = false;
  const auto isHidden = [&](const Collider& one) {
    const auto* who = one.object().InParents<Character>();
    const bool fights = Fights(who);
    if (!fights && !IsPlace(who)) return false;
    float top = std::max(who->GetTipPos().y, who->object().position().y + kLeastHeight);
    if (sign && sign->character == who) top = std::max(top, sign->object().position().y + kSign);
    if (top <= area->y) return false;
    hidesFighter |= fights;
    return true;
  };
  const Vec2 size{area->width, area->height + kTallest};
  const auto hidden =
      CastBox({area->x + size.x / 2, area->y - kTallest + size.y / 2}, size, 0, {}, {.test = isHidden});
  return hidesFighter ? faded : hidden.empty() ? 1 : (1 + faded) / 2;
}

void OverFight::OnLateUpdate() {
  PATCHABLE(OverFight::OnLateUpdate);
  if (!IsShown() || faded >= 1) return;
  if ((World::Get().FrameCount() + Serial()) % kLooksEvery == 0) wanted_ = Wanted();
  // A mouse that points there means who fights behind it.
  auto* button = QVConfig::IsTouchMode() ? nullptr : object().Get<PointerTarget>();
  if (button) button->SetEnabled(wanted_ > faded);
  auto* panel = object().Get<Panel>();
  const float step = World::Get().RealFrameTime() / kFadeTime;
  if (panel) panel->alpha += std::clamp(wanted_ - panel->alpha, -step, step);
}

}  // namespace QV
