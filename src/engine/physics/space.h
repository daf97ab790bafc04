// Where the enabled colliders stand: finds them by place, moves bodies, and tells who met whom.
#pragma once

#include <box2d/b2_dynamic_tree.h>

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
    EachIn(standing_, region, visit);
    for (const Carried& one : carried_)
      if (b2TestOverlap(one.bounds, region)) visit(*one.collider);
  }
  // Visits whom the collider meets now, as triggers do.
  template <class Visit>
  void EachMeeting(const Collider& collider, Visit visit) {
    Refresh();
    if (collider.proxy_ < 0) return;
    EachIn(collider.shape_->Bounds(), [&](Collider& other) {
      if (&other != &collider && Meet(collider, other)) visit(other);
    });
  }
  static const Shape& ShapeOf(const Collider& collider) { return *collider.shape_; }

  // How far the circles get together. Part by part, none longer than half the smallest: so they slide along walls and
  // never jump over one.
  b2Vec2 Travel(const std::vector<const Shape*>& circles, b2Vec2 wanted);

  void Changed(Collider& collider);  // its place, shape or trigger flag, or it was enabled
  void Disabled(Collider& collider);
  void Destroyed(Collider& collider);  // its memory goes
  void Enabled(Body& body);
  void Disabled(Body& body);

 private:
  // Two colliders that overlap. Each side hears of the other on its own, so that nobody is told of an end
  // without a beginning.
  struct Meeting {
    Collider* side[2];       // the older one first; null once one of them is gone, or both know of the end
    std::uint32_t switches;  // of both together, when it began
    bool told[2] = {false, false};
    bool apart = false;

    Meeting(Collider& a, Collider& b);
    bool Over() const { return apart || switches != side[0]->switches_ + side[1]->switches_; }
    bool operator<(const Meeting& other) const;  // by creation: the order of events never varies
  };

  template <class Visit>
  static void EachIn(const b2DynamicTree& tree, const b2AABB& region, Visit visit) {
    struct {
      const b2DynamicTree& tree;
      Visit& visit;
      bool QueryCallback(int32 leaf) {
        visit(*static_cast<Collider*>(tree.GetUserData(leaf)));
        return true;
      }
    } each{tree, visit};
    tree.Query(&each, region);
  }

  Space();
  void Refresh();
  void Place(Collider& collider);
  void Insert(Collider& collider);
  void Remove(Collider& collider);
  void Assign(Collider& collider, Body* body);
  void MoveBodies();
  b2Vec2 Travel(const Body& body);
  b2Vec2 WayOutOfWalls(const std::vector<const Shape*>& circles, b2Vec2 moved);

  void RunTriggers();
  static bool Meet(const Collider& a, const Collider& b);
  void EndMeetings();
  void BeginMeetings(const std::vector<Ref<Collider>>& reshaped);
  void GoOnMeeting();
  bool HearsOfStay(Collider& collider) const;
  static void Report(Meeting& meeting);
  static void Forget(Meeting& meeting);
  static void Tell(Collider& self, Collider& other, detail::Callback what);

  // Those without a body mostly stay where they are. Those with one move all the time, and in a crowd each stands among
  // all others: a plain list is quicker to keep and to look through than a tree. Their proxies are places in it.
  struct Carried {
    b2AABB bounds;
    Collider* collider;
  };
  b2DynamicTree standing_;
  std::vector<Carried> carried_;
  std::vector<Ref<Collider>> stale_;     // to be placed anew before the next look
  std::vector<Ref<Collider>> reshaped_;  // placed anew since triggers last ran
  std::unordered_map<const Object*, Body*> bodies_;
  std::vector<Meeting> meetings_;        // in order; never moved while somebody is told, only emptied
  std::vector<Meeting> fresh_, merged_;  // kept for their memory: a crowd has thousands
  std::uint64_t mark_ = 0;
};

}  // namespace engine
