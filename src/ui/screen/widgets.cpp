/*
 * Fills in, arranges and copies the parts of screens, and turns a held direction into single
 * steps. Text goes through Write, which skips a null label, so a layout may lack a part. Rows are
 * placed by a running total that the caller keeps. AxisRepeat needs two calls: Poll reports a
 * step, and the caller then calls Wait, without which the next polls of a held direction would go
 * on reporting steps.
 */
#include "ui/screen/widgets.h"

#include <cmath>

#include "app/audio/audio_system.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/ui/label.h"

namespace QVFw {

using QV::AudioSystem;

// A widget that is not found is left null, so its users have to test it.
void BindChildren(const Object& root, std::initializer_list<ChildBinding> children) {
  for (const ChildBinding& child : children)
    if (!child.set(root.Find(child.name)))
      LogOnce("The screen " + root.name + " lacks " + child.name + ", or it is of another kind.");
}

void SetText(const Object* parent, std::string_view label, const std::string& text) {
  if (parent) Write(parent->Find<Label>(label), text);
}

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

void ShowPart(const Object* parent, std::string_view part, bool shown) {
  if (Object* found = parent ? parent->Find(part) : nullptr) found->SetActive(shown);
}

void SetScale(Object& object, float scale) { object.SetLocalScale({scale, scale, scale}); }

// Start with a total of 0. With height 40 and gap 10, the first row stands at 25 - 50 = -25, the
// second at 25 - 100 = -75.
void StackRow(Object& row, float height, float gap, float& total) {
  const float slot = height + gap;
  total += slot;
  row.SetLocalPosition({0, slot / 2 - total, 0});
}

Object* CloneEntry(const Object& pattern, Object* parent, bool active) {
  Object* entry = World::Get().Clone(pattern, parent, false);
  entry->SetLocalPosition({});
  SetScale(*entry, 1);
  entry->SetActive(active);
  return entry;
}

void DestroyChildren(const Object& parent) {
  // Walks over a copy, because destroying a child may change the parent's list.
  for (Object* child : std::vector(parent.children())) Destroy(child);
}

std::string Say(const std::string& text) { return QV::LocalizationService::Instance()->Translate(text); }
std::string Say(std::uint32_t text) { return QV::LocalizationService::Instance()->GetUIText(text); }

void PlayUISound(std::uint32_t audioId) {
  if (AudioSystem::haveInstance()) AudioSystem::Get()->PlayScreenEffect(audioId);
}

constexpr float kFlickShare = 0.8f;  // share of the stick's full way

int AxisRepeat::Poll(float stick, float cross) {
  const bool byStick = std::abs(stick) > ScreenConfig::JoystickThreashold;
  const bool byCross = !byStick && std::abs(cross) > ScreenConfig::CrossThreashold;
  // A key, the cross and a flick of the stick step at once. A slow stick may only drift, and has to be held.
  if (!byStick && !byCross) repeats = false;
  if (!repeats && (byCross || (byStick && (input::AnyPressed() || std::abs(stick) > kFlickShare))))
    count = due;
  // For a direction held from the beginning, count is minus infinity and stays so whatever is
  // added; only a release sets it to 0.
  count = byStick || byCross ? count + FramesPassed() * (byStick ? 1 : crossStep) : 0;
  if (count < due) return 0;
  return (byStick ? stick : cross) < 0 ? -1 : 1;  // the other control may only drift
}

}  // namespace QVFw
