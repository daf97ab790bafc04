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
  // Finds everything that the rig changes and remembers how it stands. Nothing happens for the same rig again.
  void Bind(Object& root, const std::shared_ptr<Rig>& rig);
  const std::shared_ptr<Rig>& rig() const { return rig_; }

  // What the clip does not move goes back to how it stood.
  void Show(const AnimationClip& clip, float frame);
  // Only what the clip moves, and of that only what hangs on objects that the test admits. Numbers go part of the way
  // there from how they stand.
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
    void Write(const Rig::Target& target, const Numbers& numbers);
    void Write(const Rig::Target& target, const Value& value);
  };

  std::shared_ptr<Rig> rig_;
  std::vector<Binding> bindings_;  // one for each of the rig's targets
};

}  // namespace engine
