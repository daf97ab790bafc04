/*
 * Checks casts, trigger events and the movement of bodies against shapes simple enough to work out
 * by hand. The helpers put named objects into the world; Names() turns hits into text, and Feeler
 * turns events into text, so one comparison covers both content and order. Casts answer at once
 * from the present state of the objects. Trigger events and movement come with Step(), which runs
 * one fixed step, and a Feeler gathers notes until Taken() empties it.
 */
#include "engine/physics/physics.h"

#include "engine/core/random.h"
#include "engine/core/world.h"

using namespace engine;

namespace testphysics {

// Notes the trigger events of its object: "+name" entered, "=name" stays, "-name" left.
struct Feeler : Component {
  std::string notes;
  // Runs inside the event, after the note is written, so a test can change the world in the middle
  // of a step.
  std::function<void(Collider&)> onEnter;
  void OnTriggerEnter(Collider& other) override {
    notes += "+" + other.object().name + " ";
    if (onEnter) onEnter(other);
  }
  void OnTriggerStay(Collider& other) override { notes += "=" + other.object().name + " "; }
  void OnTriggerExit(Collider& other) override { notes += "-" + other.object().name + " "; }
  // Returns the notes and clears them, so the next check sees only what came since.
  std::string Taken() { return std::exchange(notes, {}); }
};
Object* Put(const char* name, Vec2 at, Object* parent = nullptr) {
  Object* object = NewObject(name, parent);
  object->SetPosition(at);
  return object;
}
CircleCollider* Circle(const char* name, Vec2 at, float radius, bool trigger = false) {
  auto* circle = Put(name, at)->Add<CircleCollider>();
  circle->SetRadius(radius);
  circle->SetTrigger(trigger);
  return circle;
}
BoxCollider* Box(const char* name, Vec2 at, Vec2 size) {
  auto* box = Put(name, at)->Add<BoxCollider>();
  box->SetSize(size);
  return box;
}
// A circle that is not a trigger, with a Body on the same object.
Body* Role(const char* name, Vec2 at, float radius = 0.5f) {
  return Circle(name, at, radius)->object().Add<Body>();
}

std::string Names(const std::vector<Hit>& hits) {
  std::string names;
  for (const Hit& hit : hits) names += hit.collider->object().name + " ";
  return names;
}
void ExpectNear(Vec2 a, Vec2 b, float tolerance = 1e-3f) {
  EXPECT_NEAR(a.x, b.x, tolerance);
  EXPECT_NEAR(a.y, b.y, tolerance);
}
void Step() { World::Get().Step(kFixedStep); }

}  // namespace testphysics
using namespace testphysics;

TEST(Casts, ReturnEverythingInOrderOfTravel) {
  Box("far", {6, 0}, {2, 2});
  Circle("near", {3, 0}, 1, true);
  // Its top is at y -0.1, so the circle of radius 0.5 overlaps it from the start: distance 0, and
  // a normal that points up and out of the box.
  Box("here", {0, -0.6f}, {4, 1});
  Box("aside", {3, 5}, {1, 1});
  Box("off", {4, 0}, {1, 1})->SetEnabled(false);
  Box("behind", {-4, 0}, {1, 1});

  auto hits = CastCircle({0, 0}, 0.5f, {8, 0});
  ASSERT_EQ(Names(hits), "here near far ");
  EXPECT_EQ(hits[0].distance, 0);
  ExpectNear(hits[0].point, {0, -0.1f});
  ExpectNear(hits[0].normal, {0, 1});
  // The centres are 3 apart and the radii are 1 and 0.5, which leaves 1.5. Triggers are found like
  // solid colliders.
  EXPECT_NEAR(hits[1].distance, 1.5f, 1e-3f);
  ExpectNear(hits[1].point, {2, 0});
  EXPECT_NEAR(hits[2].distance, 4.5f, 1e-3f);
  ExpectNear(hits[2].normal, {-1, 0});

  hits = CastSegment({0, 0}, {6, 0});
  // A segment has no thickness and passes 0.1 above "here".
  ASSERT_EQ(Names(hits), "near far ");
  EXPECT_NEAR(hits[0].distance, 2, 1e-3f);
  EXPECT_EQ(Names(CastSegment({0, 0}, {1.99f, 0})), "");
  EXPECT_EQ(Names(CastBox({0, 2}, {1, 1}, 45, {0, 5})), "");
  EXPECT_EQ(Names(CastBox({0, 5}, {1, 1}, 45, {5, 0})), "aside ");
  // The side of "aside" is at x 2.5, and the turned box reaches it with a corner, half its
  // diagonal ahead of its centre.
  EXPECT_NEAR(CastBox({0, 5}, {1, 1}, 45, {5, 0})[0].distance, 2.5f - std::sqrt(0.5f), 1e-3f);
}

TEST(Casts, PassOverWhatIsNotSoughtAndMissCorners) {
  Role("role", {0, 0});
  Circle("zone", {0, 0}, 2, true);
  // Its nearest corner is {0.4, 0.4}, about 0.57 from the origin: beyond a radius of 0.5, within
  // 0.8.
  Box("upright", {1.4f, 1.4f}, {2, 2});
  // The side that faces the origin is about 0.7 away, though its bounding box contains the origin.
  Box("turned", {-1.2f, 1.2f}, {2, 2})->object().SetAngle(45);
  const Sought solid{.test = [](const Collider& c) { return !c.trigger(); }};
  EXPECT_EQ(Names(CastCircle({0, 0}, 0.5f, {}, solid)), "role ");  // only within the others' bounding boxes
  EXPECT_EQ(Names(CastCircle({0, 0}, 0.8f, {}, solid)), "role upright turned ");
  EXPECT_EQ(Names(CastCircle({-1, 0}, 0.5f, {},
                             {.test = [](const Collider& c) { return c.object().name == "role"; }})),
            "role ");  // touching counts
}

TEST(Casts, FindWhatContainsTheStart) {
  auto* ground = Put("ground", {0, 0})->Add<PolygonCollider>();
  ground->SetPoints({{0, 0}, {6, 0}, {6, 6}, {4, 6}, {4, 2}, {0, 2}});  // an L
  // Four ways to ask from the same point, which lies in the upright arm of the L. All must report
  // distance 0 and the start itself as the point.
  for (const auto& hits : {CollidersAt({5, 5}), CastSegment({5, 5}, {9, 5}), CastCircle({5, 5}, 0.1f),
                           CastCircle({5, 5}, 0.1f, {0, 3})}) {
    ASSERT_EQ(Names(hits), "ground ");
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(hits[0].point, (Vec2{5, 5}));
  }
  EXPECT_EQ(Names(CollidersAt({2, 4})), "");  // in the notch
  // Leaves the outline alone, so a point inside no longer touches anything.
  ground->SetFilled(false);
  EXPECT_EQ(Names(CollidersAt({5, 5})), "");
  for (int degrees = 0; degrees < 360; ++degrees)  // nothing slips through a thin line
    EXPECT_EQ(Names(CastSegment({5, 5}, Vec2{5, 5} + Direction(degrees) * 9)), "ground ") << degrees;
}

// No step runs between a change and the cast after it, so each answer has to take up the change by
// itself.
TEST(Casts, SeeWhatCodeChangedJustNow) {
  Object* parent = Put("parent", {0, 0});
  auto* box = Put("box", {1, 0}, parent)->Add<BoxCollider>();
  box->SetOffset({1, 0});
  EXPECT_EQ(Names(CollidersAt({2, 0})), "box ");
  parent->SetPosition({10, 0});
  EXPECT_EQ(Names(CollidersAt({2, 0})), "");
  EXPECT_EQ(Names(CollidersAt({12, 0})), "box ");
  parent->SetLocalScale({-2, 1, 0});  // mirrored
  // The box is 2 from its parent, so its centre is now at 10 - 2 * 2 = 6. It is also twice as wide
  // and reaches from 5 to 7.
  EXPECT_EQ(Names(CollidersAt({6.9f, 0})), "box ");
  EXPECT_EQ(box->Bounds(), (Rect{5, -0.5f, 2, 1}));
  parent->SetLocalScale({0, 0, 0});
  // Scaled to nothing, a collider is not found even by a cast that covers its place.
  EXPECT_EQ(Names(CastCircle({10, 0}, 50)), "");
  parent->SetLocalScale({1, 1, 1});
  box->SetSize({0.1f, 8});
  EXPECT_EQ(Names(CollidersAt({12, 3})), "box ");
  box->object().layer = Layer("Water");
  EXPECT_EQ(Names(CollidersAt({12, 3}, {LayerMask("UI")})), "");
  EXPECT_EQ(Names(CollidersAt({12, 3}, {LayerMask("Water")})), "box ");
  parent->SetActive(false);
  EXPECT_EQ(Names(CollidersAt({12, 3})), "");
  parent->SetActive(true);
  // Counts for casts at once, before any step.
  Destroy(parent);
  EXPECT_EQ(Names(CollidersAt({12, 3})), "");
}

// Compares each answer with a plain loop over all circles while one circle after another changes
// at random. This reaches mixtures of near, far, huge, disabled and lost circles that nobody would
// write down.
TEST(Casts, FindWhoeverOfACrowdIsThere) {
  std::vector<CircleCollider*> crowd;
  for (int i = 0; i < 20; ++i)
    crowd.push_back(Role(std::to_string(i).c_str(), {0, 0})->object().Get<CircleCollider>());
  // A whole number, half of the time times 50, so the circles are both crowded and far apart.
  const auto place = [] { return static_cast<float>(Random(-9, 10) * (Random(0, 2) ? 1 : 50)); };
  for (int change = 0; change < 2000; ++change) {
    CircleCollider& one = *crowd[Random(0, 20)];
    const bool lost = Random(0, 20) == 0;  // as after a division by zero
    // A circle at NAN is nowhere: the comparison below is false for it, and it must not spoil the
    // search for the others.
    one.object().SetPosition({lost ? NAN : place(), 0, 0});
    // Places are whole numbers and radii end in .5, so no point lies exactly on an edge.
    one.SetRadius(static_cast<float>(Random(0, 9) ? Random(0, 4) : 300) + 0.5f);
    one.SetEnabled(Random(0, 4) != 0);

    const float x = place();
    std::string there;
    // Goes in order of creation, and the hits, all at distance 0, must come in that order too.
    for (const CircleCollider* c : crowd)
      if (c->enabled() && std::abs(c->object().position().x - x) < c->radius())
        there += c->object().name + " ";
    ASSERT_EQ(Names(CollidersAt({x, 0})), there) << "after change " << change;
  }
}

// Both colliders get trigger events, without any Body, however they come to overlap.
TEST(Triggers, FollowEveryWayToMeet) {
  auto* zone = Circle("zone", {0, 0}, 1, true);
  auto* stone = Circle("stone", {0.5f, 0}, 0.2f);
  auto* feeler = zone->object().Add<Feeler>();
  auto* stoneFeeler = stone->object().Add<Feeler>();
  Step();
  EXPECT_EQ(feeler->Taken(), "+stone ");
  Step();
  EXPECT_EQ(feeler->Taken(), "=stone ");
  // Not taken after the first step, so the notes of both steps are here.
  EXPECT_EQ(stoneFeeler->Taken(), "+zone =zone ");

  // Pairs of actions, the first of which ends the overlap and the second restores it. Whether
  // something moves, is switched off, shrinks to nothing or stops being a trigger, one exit and
  // one entry must follow.
  const std::pair<std::function<void()>, std::function<void()>> ways[] = {
      {[&] {
         stone->object().SetPosition({5, 0});
       },
       [&] {
         stone->object().SetPosition({0, 0});
       }},
      {[&] { stone->SetEnabled(false); }, [&] { stone->SetEnabled(true); }},
      {[&] { stone->object().SetActive(false); }, [&] { stone->object().SetActive(true); }},
      {[&] {
         stone->object().SetLocalScale({0, 0, 0});
       },
       [&] {
         stone->object().SetLocalScale({1, 1, 1});
       }},
      {[&] {
         zone->SetOffset({3, 0});
       },
       [&] {
         zone->SetOffset({0, 0});
       }},
      {[&] { zone->SetTrigger(false); }, [&] { zone->SetTrigger(true); }},
  };
  for (const auto& [leave, enter] : ways) {
    leave();
    Step();
    EXPECT_EQ(feeler->Taken(), "-stone ");
    enter();
    Step();
    EXPECT_EQ(feeler->Taken(), "+stone ");
  }
  stone->object().SetActive(false);  // disabled and enabled between two steps: leaves and enters again
  stone->object().SetActive(true);
  Step();
  EXPECT_EQ(feeler->Taken(), "-stone +stone ");
  // The zone was a trigger already, so the pair goes on as before.
  stone->SetTrigger(true);  // does not leave and enter again
  Step();
  EXPECT_EQ(feeler->Taken(), "=stone ");
  Destroy(&stone->object());
  // No time passes, and still the exit is told, although the stone is gone.
  World::Get().Step(0);
  EXPECT_EQ(feeler->Taken(), "-stone ");
  Step();
  EXPECT_EQ(feeler->Taken(), "");
}

TEST(Triggers, TellEachMeetingInACrowdOnceWhoeverMoves) {
  std::vector<Object*> crowd;
  for (const char* name : {"a", "b", "c", "d"}) crowd.push_back(&Circle(name, {0, 0}, 1, true)->object());
  crowd[0]->Add<Body>();
  crowd[3]->Add<Body>();
  auto* feeler = crowd[2]->Add<Feeler>();
  Step();
  EXPECT_EQ(feeler->Taken(), "+a +b +d ");
  // The bits of the number say who moves, so all 16 combinations occur. Each circle moves 8 times
  // by 0.1, so they stay within 0.8 of each other and keep overlapping.
  for (unsigned movers = 0; movers < 16; ++movers) {
    // Moves the last one first, and the events must still come in order of creation.
    for (int i = 3; i >= 0; --i)
      if (movers >> i & 1) crowd[i]->SetPosition(crowd[i]->position() + Vec3{0.1f, 0, 0});
    Step();
    EXPECT_EQ(feeler->Taken(), "=a =b =d ") << movers;
  }
}

TEST(Triggers, MayMeetThoseOfOneTagOnly) {
  auto* pickup = Circle("pickup", {0, 0}, 1, true);
  pickup->SetMeets("Player");
  auto* feeler = pickup->object().Add<Feeler>();
  // Overlaps the first pickup, but neither of them has the tag that the other asks for.
  Circle("other pickup", {0, 0}, 1, true)->SetMeets("Player");
  auto* enemy = Role("enemy", {0, 0})->object().Add<Feeler>();
  auto* hero = Role("hero", {0, 0})->object().Add<Feeler>();
  hero->object().tag = "Player";
  Step();
  EXPECT_EQ(feeler->Taken(), "+hero ");
  EXPECT_EQ(hero->Taken(), "+pickup +other pickup ");
  EXPECT_EQ(enemy->Taken(), "");
}

TEST(Triggers, ReachTheObjectThatCarriesTheBody) {
  Object* hero = &Role("hero", {0, 0})->object();
  auto* model = Put("model", {0, 1}, hero)->Add<CircleCollider>();
  model->SetTrigger(true);  // overlaps the hero's own circle: no event
  auto* feeler = hero->Add<Feeler>();
  Step();
  EXPECT_EQ(feeler->Taken(), "");
  // Its lower edge is at y 1.4, out of reach of the hero's own circle. It touches just the model,
  // and the event arrives at the parent with the Body.
  Circle("shot", {0, 1.6f}, 0.2f);
  Step();
  EXPECT_EQ(feeler->Taken(), "+shot ");
  // Added after the shot came in, and it is told of the exit all the same.
  auto* late = hero->Add<Feeler>();
  model->SetEnabled(false);
  Step();
  EXPECT_EQ(late->Taken(), "-shot ");
}

TEST(Triggers, CallbacksMaySwitchAndDestroyAnything) {
  auto* zone = Circle("zone", {0, 0}, 1, true)->object().Add<Feeler>();
  Object* sleeper = &Circle("sleeper", {0, 0}, 1)->object();
  sleeper->SetActive(false);
  auto* shot = Circle("shot", {0, 0}, 0.1f, true)->object().Add<Feeler>();
  auto* victim = Circle("victim", {0, 0}, 0.1f)->object().Add<Feeler>();

  zone->onEnter = [&](Collider& other) {
    // The sleeper wakes in the middle of the step, and the zone meets it in the next one.
    if (other.object().name == "shot") sleeper->SetActive(true);
  };
  // Switched off in its first event, the shot no longer meets the victim, which overlaps it as
  // well.
  shot->onEnter = [&](Collider&) { shot->object().SetActive(false); };  // hits only the first
  Step();
  EXPECT_EQ(zone->Taken(), "+shot +victim ");
  EXPECT_EQ(shot->Taken(), "+zone ");
  EXPECT_EQ(victim->Taken(), "+zone ");
  Step();
  EXPECT_EQ(zone->Taken(), "-shot +sleeper =victim ");

  Circle("doomed", {0, 0}, 1, true);
  // Destroys the other one inside its own enter event. The exit follows at once, in the same step,
  // and the victim does not meet it any more.
  zone->onEnter = [&](Collider& other) { World::Get().DestroyNow(&other.object()); };
  Step();
  EXPECT_EQ(zone->Taken(), "=sleeper =victim +doomed -doomed ");
  EXPECT_EQ(victim->Taken(), "=zone =zone ");
  EXPECT_FALSE(World::Get().Find("doomed"));
}

TEST(Bodies, ArePushedOutOfWallsOnly) {
  Body* hero = Role("hero", {0, 0});
  Role("idle", {0.3f, 0})->kind = BodyKind::Static;
  Circle("trigger", {0, 0}, 1, true);
  Step();
  // Neither another role, though static, nor a trigger pushes the hero away.
  EXPECT_EQ(hero->object().position(), (Vec3{0, 0}));

  auto* wall = Box("wall", {2, 0}, {2, 10});
  hero->object().SetPosition({0.8f, 0, 3});
  Step();
  // The side of the wall is at x 1, so a circle of radius 0.5 ends at 0.5.
  ExpectNear(hero->object().position().XY(), {0.5f, 0});
  EXPECT_EQ(hero->object().position().z, 3);
  // The nearest point of the wall is the centre itself, so the two give no direction to push in;
  // the side has to.
  hero->object().SetPosition({1, 0});  // its centre is exactly on the side
  Step();
  ExpectNear(hero->object().position().XY(), {0.5f, 0});

  wall->SetEnabled(false);
  hero->object().SetPosition({1.2f, 0});
  Step();
  EXPECT_EQ(hero->object().position().x, 1.2f);
  wall->SetEnabled(true);  // the wall becomes solid around a role
  Step();
  ExpectNear(hero->object().position().XY(), {0.5f, 0});

  // Its top is at y -1. In the corner, the hero must come free of both wall and floor within one
  // step.
  Box("floor", {0, -2}, {10, 2});
  hero->object().SetPosition({0.9f, -0.9f});
  Step();
  ExpectNear(hero->object().position().XY(), {0.5f, -0.5f});
}

TEST(Bodies, KnowWhereACircleHasRoomAndHowFarItGets) {
  Box("wall", {2, 0}, {2, 10});
  // Without a way to go, it returns the nearest place with room.
  ExpectNear(MoveCircle({0.8f, 3}, 0.5f), {0.5f, 3});
  // The wall stops the movement in x at 0.5, while the 2 in y are kept in full.
  ExpectNear(MoveCircle({-1, 0}, 0.5f, {9, 2}), {0.5f, 2});  // along the wall, and not through it
  ExpectNear(MoveCircle({-1, 0}, 0.5f, {-2, 1}), {-3, 1});
}

TEST(Bodies, MoveByTheirVelocityAndNeverThroughWalls) {
  auto* wall = Put("wall", {0, 0})->Add<EdgeCollider>();
  wall->SetPoints({{5, -10}, {5, 10}});
  Body* bodies[] = {Role("dynamic", {0, 0}, 0.2f), Role("kinematic", {0, 0}), Role("static", {0, 0})};
  bodies[1]->kind = BodyKind::Kinematic;
  bodies[2]->kind = BodyKind::Static;
  // In a step of 0.02 this is 8 to the right and 0.2 up, far past the thin wall at x 5.
  for (Body* body : bodies) body->velocity = {400, 10};
  Step();
  ExpectNear(bodies[0]->object().position().XY(), {4.8f, 0.2f});  // slides along
  // A kinematic body goes where its velocity takes it, walls or not.
  ExpectNear(bodies[1]->object().position().XY(), {8, 0.2f});
  EXPECT_EQ(bodies[2]->object().position(), (Vec3{0, 0}));
}

TEST(Colliders, AreMadeFromNamesAndSurviveANewWorld) {
  // Created inactive, so the radius can be written straight into the field, without SetRadius(),
  // before the collider comes into use.
  Object* object = World::Get().Create("o", nullptr, false);
  Component* circle = object->Add(*findTypeByShortName("CircleCollider"));
  *static_cast<float*>(circle->type().Find("radius")->In(circle)) = 3;
  object->SetActive(true);
  Body* body = object->Add<Body>();
  body->velocity = {50, 0};
  // Shows that the radius of 3 was taken up on activation.
  EXPECT_EQ(Names(CollidersAt({2.9f, 0})), "o ");
  ResetWorld();
  // Nothing of the old world may be found in the new one.
  EXPECT_EQ(Names(CastCircle({0, 0}, 100)), "");
  body = Role("p", {0, 0});
  body->velocity = {50, 0};
  Step();
  // Bodies move in the new world as well: 50 * 0.02 = 1.
  EXPECT_NEAR(body->object().position().x, 1, 1e-4f);
}
