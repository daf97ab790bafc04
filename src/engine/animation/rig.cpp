#include "engine/animation/rig.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/core/component.h"
#include "engine/core/patch.h"
#include "engine/math/vector.h"

namespace engine {

namespace {

// What tracks can change of an object itself.
using Place = Rig::Target::Place;
constexpr struct {
  std::string_view name;
  const Type& (*type)();
  Place place;
} kObjectFields[] = {{"position", typeOf<Vec3>, Place::Position},
                     {"rotation", typeOf<Vec3>, Place::Rotation},
                     {"scale", typeOf<Vec3>, Place::Scale},
                     {"angle", typeOf<float>, Place::Angle},
                     {"active", typeOf<bool>, Place::None}};

int BlendedNumbers(const Type& type) {
  if (&type == &typeOf<float>()) return 1;
  if (&type == &typeOf<Vec2>()) return 2;
  if (&type == &typeOf<Vec3>()) return 3;
  if (&type == &typeOf<Color>()) return 4;
  return 0;
}

Rig::Target TargetOf(const AnimationTrack& track) {
  const std::size_t colon = std::min(track.of.find(':'), track.of.size());
  Rig::Target target{track.of.substr(0, colon), nullptr, track.field, nullptr, 0};
  if (colon < track.of.size()) {
    const std::string name = track.of.substr(colon + 1);
    target.component = findType(name);
    if (!target.component) target.component = findTypeByShortName(name);
    if (!target.component || !target.component->isComponent) throw DataError("there is no component " + name);
    const Field* field = target.component->Find(track.field);
    if (field) target.type = &field->type;
  } else {
    for (const auto& own : kObjectFields) {
      if (own.name != track.field) continue;
      target.type = &own.type();
      target.place = own.place;
    }
  }
  if (!target.type) throw DataError("there is no field " + track.field + " in " + track.of);
  target.numbers = BlendedNumbers(*target.type);
  return target;
}

// Converts the keys to the target's type, which was not known when they were read.
void Convert(AnimationTrack& track, const Rig::Target& target) {
  for (AnimationKey& key : track.keys) {
    if (target.type->kind == Kind::Asset && key.value.text()) {
      std::shared_ptr<Asset> asset = assets::LoadAny(*key.value.text());
      if (asset) key.value = std::move(asset);
    }
    if (!target.numbers) continue;
    Json json = Json::array();
    if (key.value.text()) json = *key.value.text();
    if (key.value.number()) json = key.value.As<float>();
    if (key.value.list())
      for (const Value& part : **key.value.list()) json.push_back(part.As<float>());
    std::array<float, 4> numbers{0, 0, target.field == "scale" ? 1.0f : 0.0f, 1};
    JsonFiller().Fill(*target.type, numbers.data(), json);
    track.numbers.push_back(numbers);
  }
}

void Prepare(Rig& rig, AnimationTrack& track) {
  if (track.keys.empty()) throw DataError("expected keys");
  const Rig::Target target = TargetOf(track);
  const auto known = std::find(rig.targets.begin(), rig.targets.end(), target);
  track.target = static_cast<std::size_t>(known - rig.targets.begin());
  if (known == rig.targets.end()) rig.targets.push_back(target);
  Convert(track, target);
}

// Logs events that never come, or that no component can receive: an attack, for example, would never end.
void CheckMarks(const std::string& path, const Rig& rig) {
  static const std::set<std::string> known = [] {
    std::set<std::string> names;
    for (const Operation* operation : allOperations()) {
      const std::string& name = operation->name;
      const RecordType* type = findType(std::string_view(name).substr(0, name.rfind('.')));
      if (type && type->isComponent && operation->parameters <= 2)
        names.insert(name.substr(name.rfind('.') + 1));
    }
    return names;
  }();
  for (const auto& [name, clip] : rig.clips)
    for (const AnimationEvent& event : clip.events)
      if (!known.contains(event.call))
        LogError(path + ": clips." + name + ".events: no component has the operation " + event.call);
      else if (event.frame > clip.frames)
        LogWarning(path + ": clips." + name + ".events: the clip ends before " + event.call);
}

std::shared_ptr<Asset> Decode(const std::string& path, std::string_view bytes) {
  auto rig = Rig::Parse(bytes);
  CheckMarks(path, *rig);
  return rig;
}
const assets::Decodes rigs(".rig", Decode);

// The key at or before the frame, and the fraction of the way from there to the next key.
std::pair<std::size_t, float> Between(const std::vector<AnimationKey>& keys, float frame) {
  const auto after = std::upper_bound(keys.begin(), keys.end(), frame,
                                      [](float f, const AnimationKey& key) { return f < key.frame; });
  if (after == keys.begin()) return {0, 0.0f};
  const auto before = after - 1;
  const auto index = static_cast<std::size_t>(before - keys.begin());
  return {index, after == keys.end() ? 0 : (frame - before->frame) / (after->frame - before->frame)};
}

}  // namespace

std::shared_ptr<Rig> Rig::Parse(std::string_view json) {
  auto rig = std::make_shared<Rig>();
  JsonFiller().Fill(typeOf<Rig>(), rig.get(), Json::parse(json, nullptr, true, true));
  const auto check = [&](const std::string& clip) {
    if (!clip.empty() && !rig->clips.contains(clip)) throw DataError("there is no clip " + clip);
  };
  At("start", [&] { check(rig->start); });
  for (const auto& [parameter, values] : rig->play)
    for (const auto& [value, clip] : values)
      At("play." + parameter + "." + value, [&, &clip = clip] { check(clip); });
  for (auto& [name, clip] : rig->clips) {
    At("clips." + name, [&, &clip = clip] {
      if (clip.frames <= 0) throw DataError("expected frames above 0");
      check(clip.next);
      for (AnimationTrack& track : clip.tracks) At(track.of, [&] { Prepare(*rig, track); });
    });
    std::ranges::stable_sort(clip.tracks, {}, &AnimationTrack::target);
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](const AnimationEvent& a, const AnimationEvent& b) { return a.frame < b.frame; });
  }
  return rig;
}

const Value& AnimationTrack::At(float frame) const { return keys[Between(keys, frame).first].value; }

std::array<float, 4> AnimationTrack::NumbersAt(float frame) const {
  auto [index, k] = Between(keys, frame);
  std::array<float, 4> result = numbers[index];
  if (k <= 0) return result;
  if (smooth) k = k * k * (3 - 2 * k);
  for (std::size_t i = 0; i < 4; ++i) result[i] += (numbers[index + 1][i] - result[i]) * k;
  return result;
}

}  // namespace engine
