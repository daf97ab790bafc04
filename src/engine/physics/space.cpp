/*
 * Keeps colliders in a box grid, moves bodies against walls and turns overlaps into enter, stay
 * and exit calls. Changed only queues a collider; Refresh applies the queue before the grid is
 * queried, so that several changes cost one update. Placing a collider also puts it on a second
 * list, which tells the trigger phase which pairs to test again. Meetings persist between runs: a
 * run first ends old ones, then merges in new ones, then reports the rest. Handlers run in between
 * and may end meetings themselves.
 */
#include "engine/physics/space.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/core/world.h"

namespace engine {
namespace {

// The bounding box with a margin for rounding errors.
b2AABB Around(const Shape& shape) {
  constexpr float kMargin = 0.01f;
  const b2AABB bounds = shape.Bounds();
  return {bounds.lowerBound - b2Vec2{kMargin, kMargin}, bounds.upperBound + b2Vec2{kMargin, kMargin}};
}

}  // namespace

Space& Space::Get() {
  static auto* space = new Space;
  return *space;
}

Space::Space() {
  World::Get().Join(Phase::Physics, [this] { MoveBodies(); });
  World::Get().Join(Phase::Triggers, [this] { RunTriggers(); });
}

// --- Positions

void Space::Changed(Collider& c) {
  if (!std::exchange(c.stale_, true)) stale_.emplace_back(&c);
}

void Space::Refresh() {
  for (std::size_t i = 0; i < stale_.size(); ++i)
    if (Collider* c = stale_[i].get()) {
      c->stale_ = false;
      // An inactive collider drops off the list here, so it has to be queued again when it is
      // enabled.
      if (c->Active()) Place(*c);
    }
  stale_.clear();
}

void Space::Place(Collider& c) {
  Body* body = nullptr;
  // The nearest enabled body wins, beginning with the collider's own object.
  for (const Object* o = &c.object(); o && !body; o = o->parent())
    if (const auto found = bodies_.find(o); found != bodies_.end()) body = found->second;
  Assign(c, body);

  *c.shape_ = c.WorldShape();
  if (c.shape_->Empty() || !c.shape_->Bounds().IsValid())  // one at NaN would overlap everything
    Remove(c);
  else if (c.proxy_ < 0)
    c.proxy_ = grid_.Add(c, Around(*c.shape_));
  else
    grid_.Move(c.proxy_, Around(*c.shape_));
  // Also reached after Remove: RunTriggers then tests the collider's meetings again, and they end
  // because it has no proxy.
  if (!std::exchange(c.reshaped_, true)) reshaped_.emplace_back(&c);
}

void Space::Remove(Collider& c) {
  if (c.proxy_ >= 0) grid_.Remove(std::exchange(c.proxy_, -1));
}

void Space::Disabled(Collider& c) {
  Remove(c);
  // Ends its meetings even if it is enabled again before triggers run: one that began at counts 2
  // and 3 stored 5, and the sum is now 6.
  ++c.switches_;
}

void Space::Destroyed(Collider& c) {
  Assign(c, nullptr);
  for (std::size_t i = 0; i < meetings_.size() && c.meetingCount_ > 0; ++i) {
    if (meetings_[i].side[0] != &c && meetings_[i].side[1] != &c) continue;
    // Forget clears both sides, so the survivor has to be read from a copy.
    const Meeting last = meetings_[i];
    Forget(meetings_[i]);
    const int survivor = last.side[0] == &c ? 1 : 0;
    if (last.told[survivor] && last.side[survivor]->Alive())
      Tell(*last.side[survivor], c, detail::kTriggerExit);
  }
}

// --- Bodies

void Space::Assign(Collider& c, Body* body) {
  if (c.body_ == body) return;
  if (c.body_) std::erase(c.body_->colliders_, &c);
  if (body) body->colliders_.push_back(&c);
  c.body_ = body;
}

void Space::Enabled(Body& body) {
  bodies_[&body.object()] = &body;
  for (Collider* c : body.object().InChildren<Collider>()) Changed(*c);
}

void Space::Disabled(Body& body) {
  bodies_.erase(&body.object());
  // Walks a copy, because Assign erases from the body's own list.
  for (Collider* c : std::vector<Collider*>(body.colliders_)) {
    Assign(*c, nullptr);
    Changed(*c);
  }
}

void Space::MoveBodies() {
  for (const auto& [object, body] : bodies_) {
    if (body->kind == BodyKind::Static) continue;
    const Vec2 moved = FromBox2d(Travel(*body));
    if (moved != Vec2{}) body->object().SetPosition(body->object().position() + Vec3(moved));
  }
}

// How far a body moves in one fixed step.
b2Vec2 Space::Travel(const Body& body) {
  const b2Vec2 wanted = kFixedStep * ToBox2d(body.velocity);
  if (body.kind == BodyKind::Kinematic) return wanted;
  // This may assign colliders to other bodies, so it has to come before the loop over colliders_.
  Refresh();
  std::vector<const Shape*> circles;
  for (const Collider* c : body.colliders_) {
    if (c->trigger_ || c->proxy_ < 0 || !c->shape_->IsCircle() || c->shape_->radius <= 0) continue;
    circles.push_back(c->shape_.get());
  }
  return circles.empty() ? wanted : Travel(circles, wanted);
}

b2Vec2 Space::Travel(const std::vector<const Shape*>& circles, b2Vec2 wanted) {
  Refresh();
  float smallest = 1;
  for (const Shape* circle : circles) smallest = std::min(smallest, circle->radius);
  // With a smallest radius of 0.5 and a way of 0.6, 2 * 0.6 / 0.5 = 2.4 gives 3 parts of 0.2 each.
  // At least one part runs even without movement, so that a resting circle is still pushed out of
  // a wall.
  const int parts = static_cast<int>(std::clamp(std::ceil(2 * wanted.Length() / smallest), 1.0f, 1000.0f));
  b2Vec2 moved{0, 0};
  for (int part = 0; part < parts; ++part) {
    moved += 1.0f / parts * wanted;
    for (int corner = 0; corner < 8; ++corner) {  // the way out of one wall may lead into the next
      const b2Vec2 out = WayOutOfWalls(circles, moved);
      if (out == b2Vec2_zero) break;
      moved += out;
    }
  }
  return moved;
}

// The shortest move out of the wall that one of the circles is deepest in.
b2Vec2 Space::WayOutOfWalls(const std::vector<const Shape*>& circles, b2Vec2 moved) {
  b2Vec2 longest{0, 0};
  for (const Shape* circle : circles) {
    const b2AABB now = circle->Bounds();
    grid_.EachIn({now.lowerBound + moved, now.upperBound + moved}, [&](const Collider& c) {
      // Only solid colliders without a body are walls; bodies don't push each other.
      if (c.trigger_ || c.body_) return;
      const b2Vec2 out = WayOut(*c.shape_, circle->points[0] + moved, circle->radius);
      // Only the longest way counts. The sum would push twice out of two walls that lie side by
      // side.
      if (out.LengthSquared() > longest.LengthSquared()) longest = out;
    });
  }
  return longest;
}

// --- Triggers

Space::Meeting::Meeting(Collider& a, Collider& b) : side{&a, &b}, switches(a.switches_ + b.switches_) {
  if (a.Serial() > b.Serial()) std::swap(side[0], side[1]);
}

// Needs both sides, so EndMeetings has to erase cleared meetings before BeginMeetings searches and
// merges. (3, 7) comes before (3, 9), and both before (4, 5).
bool Space::Meeting::operator<(const Meeting& other) const {
  const int differing = side[0] == other.side[0] ? 1 : 0;
  return side[differing]->Serial() < other.side[differing]->Serial();
}

// Ends come first: a collider that was disabled and enabled again leaves and then enters.
void Space::RunTriggers() {
  Refresh();
  for (Meeting& meeting : meetings_) {
    const auto [a, b] = meeting.side;
    if (a && (a->reshaped_ || b->reshaped_) && !IsMeeting(*a, *b)) meeting.apart = true;
  }
  // Taken before any handler runs: what a handler changes goes on the new list and is tested again
  // in the next run.
  const auto reshaped = std::exchange(reshaped_, {});
  for (const Ref<Collider>& c : reshaped)
    if (c) c->reshaped_ = false;

  EndMeetings();
  BeginMeetings(reshaped);
  ContinueMeetings();
}

void Space::EndMeetings() {
  for (Meeting& meeting : meetings_)
    if (meeting.side[0] && meeting.IsOver()) Report(meeting);
  std::erase_if(meetings_, [](const Meeting& meeting) { return !meeting.side[0]; });
}

// Every changed collider looks for new meetings, the oldest first. It marks the younger colliders that it
// already meets, and skips them. An older one that has changed has already found the pair itself; for any
// other, meetings_ is searched for the pair.
void Space::BeginMeetings(const std::vector<Ref<Collider>>& reshaped) {
  Refresh();
  std::vector<Collider*> searching;
  for (const Ref<Collider>& c : reshaped)
    if (c && c->proxy_ >= 0) searching.push_back(c.get());
  std::ranges::sort(searching, {}, &Collider::Serial);
  for (Collider* c : searching) c->searching_ = true;

  fresh_.clear();
  auto known = meetings_.begin();
  for (Collider* c : searching) {
    ++mark_;
    // Both lists are sorted by the older side, so one pass through the meetings serves all
    // searching colliders.
    for (; known != meetings_.end() && known->side[0]->Serial() <= c->Serial(); ++known)
      if (known->side[0] == c) known->side[1]->mark_ = mark_;
    // This finds c itself, too; IsMeeting rejects it as the same thing.
    EachIn(c->shape_->Bounds(), [&](Collider& other) {
      const bool older = other.Serial() < c->Serial();
      if ((older ? other.searching_ : other.mark_ == mark_) || !IsMeeting(*c, other)) return;
      const Meeting meeting(*c, other);
      if (!older || !std::binary_search(meetings_.begin(), meetings_.end(), meeting))
        fresh_.push_back(meeting);
    });
  }
  for (Collider* c : searching) c->searching_ = false;

  if (fresh_.empty()) return;
  // Destroyed stops its search when this count reaches zero, so it has to match the entries in
  // meetings_.
  for (const Meeting& meeting : fresh_)
    for (Collider* c : meeting.side) ++c->meetingCount_;
  std::sort(fresh_.begin(), fresh_.end());
  merged_.clear();
  std::ranges::merge(meetings_, fresh_, std::back_inserter(merged_), std::less<>());
  std::swap(meetings_, merged_);
}

void Space::ContinueMeetings() {
  // BeginMeetings uses the same marks for another purpose. Without a new number, HasStayCallback
  // could take one of them for a cached answer.
  ++mark_;
  for (Meeting& meeting : meetings_) {
    const auto [a, b] = meeting.side;
    if (a && (meeting.IsOver() || !meeting.told[0] || !meeting.told[1] || HasStayCallback(*a) ||
              HasStayCallback(*b))) {
      Report(meeting);
      ++mark_;
    }
  }
}

bool Space::IsMeeting(const Collider& a, const Collider& b) {
  if (a.proxy_ < 0 || b.proxy_ < 0 || !(a.trigger_ || b.trigger_)) return false;
  // Colliders of one body never meet, nor do those of one object without a body.
  const bool sameThing = a.body_ ? a.body_ == b.body_ : !b.body_ && &a.object() == &b.object();
  return !sameThing && a.CanMeet(b) && b.CanMeet(a) && Overlap(*a.shape_, *b.shape_);
}

// Whether any component of the collider handles OnTriggerStay. Cached until the next event is reported.
bool Space::HasStayCallback(Collider& c) const {
  if (std::exchange(c.mark_, mark_) != mark_)
    c.hasStay_ = c.object().HasCallback(detail::kTriggerStay) ||
                 (c.body_ && c.body_->object().HasCallback(detail::kTriggerStay));
  return c.hasStay_;
}

// Sends the events of one meeting. Every handler may end this or any other meeting.
void Space::Report(Meeting& meeting) {
  // Decided once for both sides: if the first handler disables a collider, the second side still
  // counts as entered, and the end is reported in a later run.
  const bool over = meeting.IsOver();
  for (const int i : {0, 1}) {
    if (!meeting.side[0]) return;
    Collider &self = *meeting.side[i], &other = *meeting.side[1 - i];
    if (!self.Alive() || !other.Alive()) return;  // Destroyed tells the survivor
    // Set before the call: if the handler destroys the other collider, Destroyed sees that this
    // side has entered and sends the exit.
    const bool known = std::exchange(meeting.told[i], !over);
    if (!over)
      Tell(self, other, known ? detail::kTriggerStay : detail::kTriggerEnter);
    else if (known)
      Tell(self, other, detail::kTriggerExit);
  }
  if (over) Forget(meeting);
}

void Space::Forget(Meeting& meeting) {
  for (Collider*& c : meeting.side)
    if (c) --std::exchange(c, nullptr)->meetingCount_;
}

// Calls the components of the collider's object and those of its body's object.
void Space::Tell(Collider& self, Collider& other, detail::Callback what) {
  const Ref<Collider> still(&other);
  const bool leaving = !other.Alive();  // its memory stays until Destroyed returns
  const auto call = [&](Component& c) {
    // An earlier component's handler may have destroyed the other collider; the remaining ones are
    // then not called.
    if (!still && !leaving) return;
    if (what == detail::kTriggerEnter) return c.OnTriggerEnter(other);
    if (what == detail::kTriggerStay) return c.OnTriggerStay(other);
    c.OnTriggerExit(other);
  };
  Object &own = self.object(), &carrier = self.body_ ? self.body_->object() : own;
  // Null when both are the same object, so that its components aren't called twice. Otherwise, it
  // notices when a handler on the collider's object destroys the body's object.
  const Ref<Object> above(&carrier == &own ? nullptr : &carrier);
  if (own.active()) own.Tell(std::cref(call), what);
  if (above && above->active()) above->Tell(std::cref(call), what);
}

}  // namespace engine
