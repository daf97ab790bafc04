#include "engine/animation/pose.h"

#include <cstring>

#include "engine/core/log.h"

namespace engine {

using Place = Rig::Target::Place;

void Pose::Bind(Object& root, const std::shared_ptr<Rig>& rig) {
  if (rig_ == rig) return;
  rig_ = rig;
  bindings_.clear();
  if (!rig) return;
  bindings_.reserve(rig->targets.size());
  for (const Rig::Target& target : rig->targets) {
    Binding& binding = bindings_.emplace_back();
    binding.object = target.path.empty() ? &root : root.Find(target.path);
    if (binding.object && target.component) {
      for (Component* c : binding.object->components())
        if (!binding.component && c->type().Is(*target.component)) binding.component = c;
      if (!binding.component) binding.object = nullptr;
    }
    if (!binding.object) {
      LogOnce("The rig " + rig->path + " finds no " + target.path + " with " + target.field + " below " +
              root.name);
      continue;
    }
    if (target.component)
      binding.field = target.component->Find(target.field)->In(dynamic_cast<void*>(binding.component.get()));
    if (target.numbers)
      binding.restNumbers = binding.Read(target);
    else
      binding.rest =
          target.component ? Value::Read(*target.type, binding.field) : Value(binding.object->activeSelf());
  }
}

void Pose::Show(const AnimationClip& clip, float frame, float weight) {
  auto next = clip.tracks.begin();
  for (std::size_t i = 0; i < bindings_.size(); ++i) {
    const Rig::Target& target = rig_->targets[i];
    Binding& binding = bindings_[i];
    const AnimationTrack* track = nullptr;
    while (next != clip.tracks.end() && next->target == i) track = &*next++;
    if (target.numbers)
      binding.Write(target,
                    binding.Towards(target, track ? track->NumbersAt(frame) : binding.restNumbers, weight));
    else
      binding.Write(target, track ? track->At(frame) : binding.rest);
  }
}

void Pose::Blend(const AnimationClip& clip, float frame, float weight,
                 const std::function<bool(const Object&)>& admits) {
  for (const AnimationTrack& track : clip.tracks) {
    const Rig::Target& target = rig_->targets[track.target];
    Binding& binding = bindings_[track.target];
    if (!binding.object || !admits(*binding.object)) continue;
    if (!target.numbers) {
      if (weight >= 0.5f) binding.Write(target, track.At(frame));
      continue;
    }
    binding.Write(target, binding.Towards(target, track.NumbersAt(frame), weight));
  }
}

Pose::Numbers Pose::Binding::Towards(const Rig::Target& target, Numbers to, float weight) const {
  if (weight >= 1 || !object) return to;
  const Numbers now = Read(target);
  const bool turns = target.place == Place::Angle || target.place == Place::Rotation;
  for (std::size_t i = 0; i < to.size(); ++i) {
    const float way = to[i] - now[i];
    to[i] = now[i] + (turns ? std::remainder(way, 360.0f) : way) * weight;  // the shorter way round
  }
  return to;
}

Pose::Numbers Pose::Binding::Read(const Rig::Target& target) const {
  Numbers numbers{};
  if (target.component) {
    if (component)
      std::memcpy(numbers.data(), field, sizeof(float) * static_cast<std::size_t>(target.numbers));
    return numbers;
  }
  const auto fill = [&](Vec3 v) { numbers = {v.x, v.y, v.z, 0}; };
  if (target.place == Place::Position) fill(object->localPosition());
  if (target.place == Place::Scale) fill(object->localScale());
  if (target.place == Place::Rotation) fill(object->localRotation().ToEuler());
  if (target.place == Place::Angle) numbers[0] = AngleOf((object->localRotation() * Vec3{1, 0, 0}).XY());
  return numbers;
}

void Pose::Binding::Write(const Rig::Target& target, const Numbers& numbers) {
  if (component) {
    std::memcpy(field, numbers.data(), sizeof(float) * static_cast<std::size_t>(target.numbers));
  } else if (object && !target.component) {
    const Vec3 vector{numbers[0], numbers[1], numbers[2]};
    if (target.place == Place::Position) object->SetLocalPosition(vector);
    if (target.place == Place::Scale) object->SetLocalScale(vector);
    if (target.place == Place::Rotation) object->SetLocalRotation(Quat::Euler(vector));
    if (target.place == Place::Angle) object->SetLocalRotation(Quat::AboutZ(numbers[0]));
  }
}

void Pose::Binding::Write(const Rig::Target& target, const Value& value) {
  if (component)
    value.Write(*target.type, field);
  else if (object && !target.component)
    object->SetActive(value.As<bool>());
}

}  // namespace engine
