/*
 * Keeps a set of reasons for hiding a part of the screen, and measures which region of the room
 * the visible parts cover. Enabling a part enters it in a shared list, and disabling takes it out.
 * Areas walks that list and asks each part for its own area. Show edits the set first and then
 * derives the scale from it, and Area tests the object for being flat.
 */
#include "ui/hud/over_fight.h"

#include "engine/graphics/camera.h"
#include "engine/ui/screen_root.h"
#include "engine/ui/widget.h"
#include "ui/screen/widgets.h"

namespace QV {

REGISTER(OverFight)

static std::vector<Ref<OverFight>> parts;  // all enabled parts

void OverFight::OnEnable() { parts.push_back(this); }

void OverFight::OnDisable() {
  // Entries that have become null are dropped in the same pass.
  std::erase_if(parts, [this](const auto& one) { return !one || one == this; });
}

void OverFight::Show(bool shown, const std::string& why) {
  // The reasons form a set, so hiding twice for one reason is undone by a single call. Hidden for
  // kAiming and kNews, the part stays hidden when only kNews is taken back.
  if (shown)
    hiddenFor_.erase(why);
  else
    hiddenFor_.insert(why);
  SetScale(object(), IsShown() ? 1 : 0);
}

bool OverFight::IsShown() const { return hiddenFor_.empty(); }

std::optional<Rect> OverFight::Area(const Camera& camera, float z) const {
  const ScreenRoot* screens = ScreenRoot::Get();
  if (!screens || IsFlat(object())) return std::nullopt;
  std::optional<Rect> all;
  for (const auto* widget : object().InChildren<Widget>()) {
    const Rect box = widget->Box();
    const auto inRoom = [&](Vec2 corner) {
      // The corner goes from the widget to the world, then to a pixel, then to the room's plane at
      // z.
      const Vec2 place = camera.ScreenToPlane(screens->ToPixel(widget->object().ToWorld(corner)), z).XY();
      return Rect{place.x, place.y, 0, 0};
    };
    const Rect one = Around(inRoom({box.x, box.y}), inRoom({box.x + box.width, box.y + box.height}));
    all = all ? Around(*all, one) : one;
  }
  return all;
}

std::vector<Rect> OverFight::Areas(const Camera& camera, float z) {
  std::vector<Rect> all;
  for (const Ref<OverFight>& part : parts)
    if (const auto area = part ? part->Area(camera, z) : std::nullopt) all.push_back(*area);
  return all;
}

}  // namespace QV
