// Where the enabled colliders stand: finds them by place, moves bodies, and tells who met whom.
#pragma once

#include <box2d/b2_dynamic_tree.h>

#include <map>
#include <unordered_map>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/shape.h"

namespace engine {

class Space {
 public:
  // Joins the frame when first asked for, and outlives worlds.
  static Space& Get();

  // Visits every collider that may reach into the region.
  template <class Visit>
  void EachIn(const b2AABB& region, Visit visit) {
    Refresh();
    struct {
      const b2DynamicTree& tree;
      Visit& visit;
      bool QueryCallback(int32 leaf) {
        visit(*static_cast<Collider*>(tree.GetUserData(leaf)));
        return true;
      }
    } each{tree_, visit};
    tree_.Query(&each, region);
  }
  static const Shape& ShapeOf(const Collider& collider) { return *collider.shape_; }

  void Changed(Collider& collider);  // its place, shape or trigger flag, or it was enabled
  void Disabled(Collider& collider);
  void Destroyed(Collider& collider);  // its memory goes
  void Enabled(Body& body);
  void Disabled(Body& body);

 private:
  // Two colliders that overlap. Each side hears of the other on its own, so that nobody is told of an end
  // without a beginning.
  struct Meeting {
    Collider* side[2];
    bool told[2] = {false, false};
    bool over = false;
  };
  using Key = std::pair<std::uint64_t, std::uint64_t>;  // by creation: the order of events never varies

  Space();
  void Refresh();
  void Place(Collider& collider);
  void Remove(Collider& collider);
  void Assign(Collider& collider, Body* body);
  void MoveBodies();
  b2Vec2 Travel(const Body& body);
  b2Vec2 WayOutOfWalls(const std::vector<const Shape*>& circles, b2Vec2 moved);

  void RunTriggers();
  static bool Meet(const Collider& a, const Collider& b);
  std::vector<Key> MeetingsOf(const Collider& collider) const;
  static bool HearsOfStay(const Collider& collider);
  void EachMeeting(bool (*due)(const Meeting&));  // reports those
  void Report(const Key& key);
  static void Tell(Collider& self, Collider& other, void (Component::*what)(Collider&));

  b2DynamicTree tree_;
  std::vector<Ref<Collider>> stale_;     // to be placed anew before the next look
  std::vector<Ref<Collider>> reshaped_;  // placed anew since triggers last ran
  std::unordered_map<const Object*, Body*> bodies_;
  std::map<Key, Meeting> meetings_;
};

}  // namespace engine
