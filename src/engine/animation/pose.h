// Applies frames of a rig's clips to an object and everything below it.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "engine/animation/rig.h"
#include "engine/core/object.h"

namespace engine {

class Pose {
 public:
  // Finds everything that the rig changes, and remembers its present state as the rest pose. Does nothing
  // when this rig is already bound.
  void Bind(Object& root, const std::shared_ptr<Rig>& rig);
  const std::shared_ptr<Rig>& rig() const { return rig_; }

  // Applies a frame. Everything that the clip does not change returns to the rest pose. Numbers only move from their
  // present value towards the new one by `weight`.
  void Show(const AnimationClip& clip, float frame, float weight = 1);
  // Applies a frame only to what the clip changes, and only on objects for which `admits` returns true.
  // Numbers move from their present value towards the new one by `weight`; everything else changes when that
  // is at least 0.5.
  void Blend(const AnimationClip& clip, float frame, float weight,
             const std::function<bool(const Object&)>& admits);

 private:
  using Numbers = std::array<float, 4>;
  struct Binding {
    Ref<Object> object;
    Ref<Component> component;  // null when the object itself is changed
    void* field = nullptr;
    Numbers restNumbers{};
    Value rest;

    Numbers Read(const Rig::Target& target) const;
    Numbers Towards(const Rig::Target& target, Numbers to, float weight) const;
    void Write(const Rig::Target& target, const Numbers& numbers);
    void Write(const Rig::Target& target, const Value& value);
  };

  std::shared_ptr<Rig> rig_;
  std::vector<Binding> bindings_;  // one for each of the rig's targets
};

}  // namespace engine
