// Shows frames of a rig's clips on one object and what stands below it.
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
  // Finds everything that the rig changes and remembers how it stands. Nothing happens for the same pair again.
  void Bind(Object& root, const std::shared_ptr<Rig>& rig);

  // What the clip does not move goes back to how it stood.
  void Show(const AnimationClip& clip, float frame);
  // Only what the clip moves, and of that only objects that the test admits; numbers go part of the way there.
  void Blend(const AnimationClip& clip, float frame, float weight,
             const std::function<bool(const Object&)>& admits = {});

 private:
  struct Binding {
    Ref<Object> object;
    Ref<Component> component;
    void* field = nullptr;
    std::array<float, 4> restNumbers{};
    Value rest;
  };
  void Write(const Rig::Target& target, Binding& binding, const std::array<float, 4>& numbers);
  void Write(const Rig::Target& target, Binding& binding, const Value& value);

  std::shared_ptr<Rig> rig_;
  Ref<Object> root_;
  std::vector<Binding> bindings_;  // one for each of the rig's targets
};

}  // namespace engine
