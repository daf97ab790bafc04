// Shapes on scene objects: what queries find, what triggers feel and what bodies bump into.
//
// A shape follows its object's position, rotation and scale. A negative scale mirrors it; a scale of 0
// disables it. Sizes are in the object's own units, before its scale.
#pragma once

#include <memory>

#include "engine/core/object.h"

namespace engine {

class Body;
class Space;
struct Shape;

class Collider : public Component {
 public:
  RECORD(Collider, AS(trigger_, "trigger"), AS(meets_, "meets"), AS(offset_, "offset"))
  ~Collider() override;

  // A trigger blocks nothing. Two overlapping colliders report it to their objects when at least one is a trigger.
  bool trigger() const { return trigger_; }
  void SetTrigger(bool trigger) { Set(trigger_, trigger); }

  // If set, the collider meets only objects with this tag. Items that lie in heaps need not meet each other.
  void SetMeets(const std::string& tag) { Set(meets_, tag); }

  Vec2 offset() const { return offset_; }
  void SetOffset(Vec2 offset) { Set(offset_, offset); }

  // The axis-aligned bounding box in the world, also while the collider is disabled.
  Rect Bounds() const;

  void OnEnable() final { Changed(); }
  void OnMoved() final { Changed(); }
  void OnDisable() final;
  void OnDestroy() final;

 protected:
  Collider();
  virtual Shape LocalShape() const = 0;  // without the offset

  // Fields written directly, by templates or scripts, take effect when the collider is next enabled or moved.
  template <class T>
  void Set(T& field, const T& value) {
    if (field == value) return;
    field = value;
    Changed();
  }

 private:
  friend class Space;
  void Changed();
  Shape WorldShape() const;

  // True when `meets` allows the other collider.
  bool CanMeet(const Collider& other) const { return meets_.empty() || meets_ == other.object().tag; }

  bool trigger_ = false;
  std::string meets_;
  Vec2 offset_;

  // Maintained by Space.
  std::unique_ptr<Shape> shape_;
  int proxy_ = -1;              // its box in the grid; -1 without a shape
  Body* body_ = nullptr;        // on its object or the nearest parent
  bool stale_ = false;          // must be updated before the next query
  bool reshaped_ = false;       // changed since triggers last ran
  bool searching_ = false;      // true while Space looks for its new meetings
  bool hasStay_ = false;        // cached while mark_ equals that of the space
  std::uint32_t switches_ = 0;  // how often it was disabled; each time ends all its meetings
  std::uint32_t meetingCount_ = 0;
  std::uint64_t mark_ = 0;  // the space's mark when it was last visited
};

// Always a circle: an uneven scale enlarges it by the larger factor.
class CircleCollider final : public Collider {
 public:
  RECORD(CircleCollider, AS(radius_, "radius"))
  float radius() const { return radius_; }
  void SetRadius(float radius) { Set(radius_, radius); }

 private:
  Shape LocalShape() const override;
  float radius_ = 0.5f;
};

class BoxCollider final : public Collider {
 public:
  RECORD(BoxCollider, AS(size_, "size"))
  Vec2 size() const { return size_; }
  void SetSize(Vec2 size) { Set(size_, size); }

 private:
  Shape LocalShape() const override;
  Vec2 size_{1, 1};
};

// An open line through its points, without an inside.
class EdgeCollider final : public Collider {
 public:
  RECORD(EdgeCollider, AS(points_, "points"))
  void SetPoints(const std::vector<Vec2>& points) { Set(points_, points); }

 private:
  Shape LocalShape() const override;
  std::vector<Vec2> points_;
};

// Any closed outline that does not cross itself. When it is not filled, only the outline collides.
class PolygonCollider final : public Collider {
 public:
  RECORD(PolygonCollider, AS(points_, "points"), AS(filled_, "filled"))
  void SetPoints(const std::vector<Vec2>& points) { Set(points_, points); }
  void SetFilled(bool filled) { Set(filled_, filled); }

 private:
  Shape LocalShape() const override;
  std::vector<Vec2> points_;
  bool filled_ = true;
};

}  // namespace engine
