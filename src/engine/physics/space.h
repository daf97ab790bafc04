// Keeps all enabled colliders: finds them by region, moves bodies and reports trigger events.
#pragma once

#include <unordered_map>

#include "engine/physics/body.h"
#include "engine/physics/box_grid.h"
#include "engine/physics/collider.h"
#include "engine/physics/shape.h"

namespace engine {

class Space {
 public:
  // Created and joined to the frame loop by the first call; never destroyed.
  static Space& Get();

  // Visits every collider whose bounding box may overlap the region.
  template <class Visit>
  void EachIn(const b2AABB& region, Visit visit) {
    Refresh();
    grid_.EachIn(region, visit);
  }
  // Visits every collider that this one meets now, by the rules for triggers.
  template <class Visit>
  void EachMeeting(const Collider& collider, Visit visit) {
    Refresh();
    if (collider.proxy_ < 0) return;
    EachIn(collider.shape_->Bounds(), [&](Collider& other) {
      if (&other != &collider && IsMeeting(collider, other)) visit(other);
    });
  }
  static const Shape& ShapeOf(const Collider& collider) { return *collider.shape_; }

  // Returns how far the circles can move together. They move in steps of at most half the smallest radius, so
  // that they slide along walls and never jump over one.
  b2Vec2 Travel(const std::vector<const Shape*>& circles, b2Vec2 wanted);

  // Call when its position, shape or trigger flag changed, or when it was enabled.
  void Changed(Collider& collider);
  void Disabled(Collider& collider);
  void Destroyed(Collider& collider);  // call before its memory is freed
  void Enabled(Body& body);
  void Disabled(Body& body);

 private:
  // Two colliders that overlap. What each side was told is kept separately, so that nobody gets an exit
  // without an enter.
  struct Meeting {
    Collider* side[2];       // the older one first; both null once the meeting is over
    std::uint32_t switches;  // sum of both colliders' switches_ at the start
    bool told[2] = {false, false};
    bool apart = false;

    Meeting(Collider& a, Collider& b);
    bool IsOver() const { return apart || switches != side[0]->switches_ + side[1]->switches_; }
    bool operator<(const Meeting& other) const;  // by creation, so that events always come in the same order
  };

  Space();
  void Refresh();
  void Place(Collider& collider);
  void Remove(Collider& collider);
  void Assign(Collider& collider, Body* body);
  void MoveBodies();
  b2Vec2 Travel(const Body& body);
  b2Vec2 WayOutOfWalls(const std::vector<const Shape*>& circles, b2Vec2 moved);

  void RunTriggers();
  static bool IsMeeting(const Collider& a, const Collider& b);
  void EndMeetings();
  void BeginMeetings(const std::vector<Ref<Collider>>& reshaped);
  void ContinueMeetings();
  bool HasStayCallback(Collider& collider) const;
  static void Report(Meeting& meeting);
  static void Forget(Meeting& meeting);
  static void Tell(Collider& self, Collider& other, detail::Callback what);

  BoxGrid grid_;                         // all colliders with a shape
  std::vector<Ref<Collider>> stale_;     // to be updated before the next query
  std::vector<Ref<Collider>> reshaped_;  // updated since triggers last ran
  std::unordered_map<const Object*, Body*> bodies_;
  std::vector<Meeting> meetings_;  // sorted; while events are reported, entries are cleared but never moved
  std::vector<Meeting> fresh_, merged_;  // kept to reuse their memory: a crowd has thousands
  std::uint64_t mark_ = 0;
};

}  // namespace engine
