#include "ui/screen/widgets.h"

#include <cmath>

#include "app/audio/audio_system.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"

namespace QVFw {

using QV::AudioSystem;

void BindChildren(const Object& root, std::initializer_list<ChildBinding> children) {
  for (const ChildBinding& child : children)
    if (!child.set(root.Find(child.name)))
      LogOnce("The screen " + root.name + " lacks " + child.name + ", or it is of another kind.");
}

void SetEntryLook(Object& entry, EntryLook look) {
  const bool focused = look == EntryLook::Focus, disabled = look == EntryLook::Disabled;
  if (Object* focus = entry.Find("focus")) focus->SetActive(focused);
  if (Object* normal = entry.Find("normal")) normal->SetActive(!focused);
  for (PointerTarget* target : entry.InChildren<PointerTarget>(true)) target->SetEnabled(!disabled);
  const Color picture = disabled ? ScreenConfig::uiDiableColor : ScreenConfig::uiNormalColor;
  for (SpriteWidget* sprite : entry.InChildren<SpriteWidget>(true)) sprite->color = picture;
  for (Label* label : entry.InChildren<Label>(true))
    label->color = focused ? ScreenConfig::uiWindowNormalColor : picture;
}

void StackRow(Object& row, float height, float gap, float& total) {
  const float slot = height + gap;
  total += slot;
  row.SetLocalPosition({0, slot / 2 - total, 0});
}

Object* CloneEntry(const Object& pattern, Object* parent, bool active) {
  Object* entry = World::Get().Clone(pattern, parent, false);
  entry->SetLocalPosition({});
  entry->SetLocalScale({1, 1, 1});
  entry->SetActive(active);
  return entry;
}

void PlayUISound(std::uint32_t audioId) {
  if (AudioSystem::haveInstance())
    AudioSystem::Get()->PlayClipByVolumePercent(audioId, 1, false, QV::EAudioType::音效, 0);
}

int AxisRepeat::Poll(float stick, float cross) {
  if (std::abs(stick) > ScreenConfig::JoystickThreashold)
    count += 1;
  else if (std::abs(cross) > ScreenConfig::CrossThreashold)
    count += crossStep;
  else
    count = 0;
  if (count < due) return 0;
  return stick < 0 || cross < 0 ? -1 : stick > 0 || cross > 0 ? 1 : 0;
}

}  // namespace QVFw
