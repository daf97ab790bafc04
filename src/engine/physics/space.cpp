#include "engine/physics/space.h"

#include <algorithm>
#include <cmath>

#include "engine/core/world.h"

namespace engine {

Space& Space::Get() {
  static auto* space = new Space;
  return *space;
}

Space::Space() {
  World::Get().Join(Phase::Physics, [this] { MoveBodies(); });
  World::Get().Join(Phase::Triggers, [this] { RunTriggers(); });
}

// --- Who stands where

void Space::Changed(Collider& c) {
  if (!std::exchange(c.stale_, true)) stale_.emplace_back(&c);
}

void Space::Refresh() {
  for (std::size_t i = 0; i < stale_.size(); ++i)
    if (Collider* c = stale_[i].get()) {
      c->stale_ = false;
      if (c->Active()) Place(*c);
    }
  stale_.clear();
}

void Space::Place(Collider& c) {
  Body* body = nullptr;
  for (const Object* o = &c.object(); o && !body; o = o->parent())
    if (const auto found = bodies_.find(o); found != bodies_.end()) body = found->second;
  Assign(c, body);

  *c.shape_ = c.WorldShape();
  if (c.shape_->Empty())
    Remove(c);
  else if (c.proxy_ < 0)
    c.proxy_ = tree_.CreateProxy(c.shape_->Bounds(), &c);
  else
    tree_.MoveProxy(c.proxy_, c.shape_->Bounds(), b2Vec2_zero);
  if (!std::exchange(c.reshaped_, true)) reshaped_.emplace_back(&c);
}

void Space::Remove(Collider& c) {
  if (c.proxy_ >= 0) tree_.DestroyProxy(c.proxy_);
  c.proxy_ = -1;
}

void Space::Disabled(Collider& c) {
  Remove(c);
  for (const Key& key : MeetingsOf(c)) meetings_.at(key).over = true;
}

void Space::Destroyed(Collider& c) {
  Assign(c, nullptr);
  for (const Key& key : MeetingsOf(c)) {
    const auto removed = meetings_.extract(key);
    if (!removed) continue;
    const Meeting& last = removed.mapped();
    const int survivor = last.side[0] == &c ? 1 : 0;
    if (last.told[survivor] && last.side[survivor]->Alive())
      Tell(*last.side[survivor], c, &Component::OnTriggerExit);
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

// How far it gets in one step. Part by part, none longer than half its smallest circle: so it slides along
// walls and never jumps over one.
b2Vec2 Space::Travel(const Body& body) {
  const b2Vec2 wanted = kFixedStep * ToBox2d(body.velocity);
  if (body.kind == BodyKind::Kinematic) return wanted;
  Refresh();
  std::vector<const Shape*> circles;
  float smallest = 1;
  for (const Collider* c : body.colliders_) {
    if (c->trigger_ || c->proxy_ < 0 || !c->shape_->IsCircle() || c->shape_->radius <= 0) continue;
    circles.push_back(c->shape_.get());
    smallest = std::min(smallest, c->shape_->radius);
  }
  if (circles.empty()) return wanted;

  const int parts = static_cast<int>(std::clamp(std::ceil(2 * wanted.Length() / smallest), 1.0f, 1000.0f));
  b2Vec2 moved{0, 0};
  for (int part = 0; part < parts; ++part) {
    moved += 1.0f / parts * wanted;
    for (int corner = 0; corner < 8; ++corner) {  // out of one wall may be into the next
      const b2Vec2 out = WayOutOfWalls(circles, moved);
      if (out == b2Vec2_zero) break;
      moved += out;
    }
  }
  return moved;
}

// Out of the wall that one of the circles stands in deepest.
b2Vec2 Space::WayOutOfWalls(const std::vector<const Shape*>& circles, b2Vec2 moved) {
  b2Vec2 longest{0, 0};
  for (const Shape* circle : circles) {
    const b2AABB now = circle->Bounds();
    EachIn({now.lowerBound + moved, now.upperBound + moved}, [&](const Collider& c) {
      if (c.trigger_ || c.body_) return;
      const b2Vec2 out = WayOut(*c.shape_, circle->points[0] + moved, circle->radius);
      if (out.LengthSquared() > longest.LengthSquared()) longest = out;
    });
  }
  return longest;
}

// --- Triggers

void Space::RunTriggers() {
  Refresh();
  for (auto& [key, meeting] : meetings_) {
    const Collider &a = *meeting.side[0], &b = *meeting.side[1];
    if ((a.reshaped_ || b.reshaped_) && !Meet(a, b)) meeting.over = true;
  }
  const auto reshaped = std::exchange(reshaped_, {});
  for (const Ref<Collider>& c : reshaped)
    if (c) c->reshaped_ = false;

  // Ends first: something switched off and on again leaves and enters.
  EachMeeting([](const Meeting& meeting) { return meeting.over; });
  Refresh();
  for (const Ref<Collider>& c : reshaped) {
    if (!c || c->proxy_ < 0) continue;
    EachIn(c->shape_->Bounds(), [&](Collider& other) {
      if (!Meet(*c, other)) return;
      Collider *first = c.get(), *second = &other;
      if (first->Serial() > second->Serial()) std::swap(first, second);
      meetings_.try_emplace({first->Serial(), second->Serial()}, Meeting{{first, second}});
    });
  }
  EachMeeting([](const Meeting& meeting) {
    return meeting.over || !meeting.told[0] || !meeting.told[1] || HearsOfStay(*meeting.side[0]) ||
           HearsOfStay(*meeting.side[1]);
  });
}

bool Space::Meet(const Collider& a, const Collider& b) {
  if (a.proxy_ < 0 || b.proxy_ < 0 || !(a.trigger_ || b.trigger_)) return false;
  const bool sameThing = a.body_ ? a.body_ == b.body_ : !b.body_ && &a.object() == &b.object();
  return !sameThing && Overlap(*a.shape_, *b.shape_);
}

std::vector<Space::Key> Space::MeetingsOf(const Collider& c) const {
  std::vector<Key> keys;
  for (const auto& [key, meeting] : meetings_)
    if (meeting.side[0] == &c || meeting.side[1] == &c) keys.push_back(key);
  return keys;
}

bool Space::HearsOfStay(const Collider& c) {
  return c.object().Hears(detail::kTriggerStay) || (c.body_ && c.body_->object().Hears(detail::kTriggerStay));
}

// Who hears of one may end any.
void Space::EachMeeting(bool (*due)(const Meeting&)) {
  for (auto next = meetings_.begin(); next != meetings_.end();) {
    if (!due(next->second)) {
      ++next;
      continue;
    }
    const Key key = next->first;
    Report(key);
    next = meetings_.upper_bound(key);
  }
}

void Space::Report(const Key& key) {
  const bool over = meetings_.at(key).over;
  for (const int i : {0, 1}) {
    const auto found = meetings_.find(key);
    if (found == meetings_.end()) return;
    Meeting& meeting = found->second;
    Collider &self = *meeting.side[i], &other = *meeting.side[1 - i];
    if (!self.Alive() || !other.Alive()) return;  // Destroyed tells the survivor
    const bool known = std::exchange(meeting.told[i], !over);
    if (!over)
      Tell(self, other, known ? &Component::OnTriggerStay : &Component::OnTriggerEnter);
    else if (known)
      Tell(self, other, &Component::OnTriggerExit);
  }
  if (over) meetings_.erase(key);
}

// Everybody on the collider's object, and on the one that carries its body.
void Space::Tell(Collider& self, Collider& other, void (Component::*what)(Collider&)) {
  const Ref<Collider> still(&other);
  const bool leaving = !other.Alive();  // its memory stays until Destroyed returns
  const Ref<Object> own(&self.object()), owner(self.body_ ? &self.body_->object() : nullptr);
  for (const Ref<Object>& object : {own, owner == own ? nullptr : owner})
    if (object && object->active())
      object->Tell([&](Component& c) {
        if (still || leaving) (c.*what)(other);
      });
}

}  // namespace engine
